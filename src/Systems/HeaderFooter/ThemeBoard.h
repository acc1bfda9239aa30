#pragma once

#include "engine/scene/Node.h"

/// The panel that rises from a theme's footer and shows what spins bring elsewhere in the game.
namespace ThemeBoard {

/// Fills the footer's `board_node` and lets its buttons work.
void bind(Node& board);
void open(Node& board);
void close(Node& board);

} // namespace ThemeBoard
