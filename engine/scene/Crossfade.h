#pragma once

class Canvas;

/// Softens a change of all that is shown: the scene's last picture stays until what takes its place can be
/// drawn whole, then one grows dark and the other light, so that they are never seen at once. Stage::runScene
/// does it by itself.
namespace Crossfade {

/// Call before the change. What comes only later, with a crossfade of its own, has `delay` seconds.
void begin(double delay = 0);
/// For a change after which most looks the same: nothing grows dark.
void cut();
/// True until the last picture has faded.
bool isCovering();

// For the stage.
void frame(double seconds);
void drawScene(Canvas& canvas);
void drop();

} // namespace Crossfade
