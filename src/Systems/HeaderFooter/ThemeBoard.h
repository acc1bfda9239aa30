#pragma once

#include "engine/scene/Node.h"

/// The panel that rises from a theme's footer and shows what spins bring elsewhere in the game.
namespace ThemeBoard {

/// False while none of its features is present. The footer then has no tab to open it.
bool hasEntries();
/// Fills the footer's `board_node` and lets its buttons work.
void bind(Node& board);
void open(Node& board);
void close(Node& board);

} // namespace ThemeBoard
