#pragma once

#include "engine/scene/Node.h"

/// Panels above the reels of a slot theme: the bet board, the settings, the ladder's list. One is open at a
/// time.
namespace Panel {

/// Call it when one opens, with a node that is visible only while it is open. `close` is called for the back
/// key, when something else opens there, when the player spins, and after so many seconds, if any are given;
/// maybe also when the panel has closed already.
void open(Node& panel, std::function<void()> close, double seconds = 0);

/// For a dialog or scene of the theme, which takes the place: closes the panel that is open, and the sidebar.
void makeRoom();

} // namespace Panel
