#pragma once

#include <functional>

class Canvas;
class Node;

/// Lets what opens appear whole. Its pictures, grey looks and letters are made ready while nobody sees it.
namespace Rehearsal {

/// Calls when all of the node can be drawn, whatever its own visibility and opacity: at once where nobody
/// looks, and also when nothing more arrives. The call is dropped when the node leaves before that, or is
/// given anew since more of it opens.
void of(Node& node, std::function<void()> ready);

// For the stage.
void frame(double seconds);
void draw(Canvas& canvas);
void drop();

} // namespace Rehearsal
