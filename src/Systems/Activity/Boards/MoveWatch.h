#pragma once

#include "engine/scene/Node.h"

/// Frees a board or a dialog that an error has left busy with a move.
///
/// Whatever plays an accepted move holds its prize, and so the Balance. When nobody does any more and the
/// move is still not over, its play has failed.
namespace MoveWatch {

/// Call before the play starts; `rescue` runs when it has failed.
void start(Node& board, std::function<bool()> isUnderWay, std::function<void()> rescue);

} // namespace MoveWatch
