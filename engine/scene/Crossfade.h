#pragma once

class Canvas;

/// Softens a change of all that is shown: the scene's last picture covers what takes its place until that can
/// be drawn whole, and then fades. Stage::runScene does it by itself.
namespace Crossfade {

/// Call before the change. What comes only later, with a crossfade of its own, has `delay` seconds.
void begin(double delay = 0);
/// For a change after which most looks the same, so that no words are seen twice: nothing fades.
void cut();
/// True until the last picture has faded.
bool isCovering();

// For the stage.
void frame(double seconds);
void drawScene(Canvas& canvas);
void drop();

} // namespace Crossfade
