#pragma once

#include <initializer_list>

class Node;

/// Lets the slot theme stand still while a popup covers it.
///
/// Nodes may carry marks: `isForbidPause` and everything in it moves on, as does a dialog that closes
/// (`isHiding`); of `isThisNodeForbidPause` only what is in it stands still. `isForbidResume` and everything
/// in it is left as it is.
namespace ThemePause {

/// The actions and updates of the node and everything in it. Lists go on scrolling.
void pauseAllActionsOnNode(Node& node);
void resumeAllActionsOnNode(Node& node);

/// The theme, its sounds and the sidebar. The theme is held by itself when one of the ids is its own, by its
/// last digits (2 for 12002), else by others; it goes on when neither holds it. Holding twice counts once.
void pauseTheme(std::initializer_list<int> ids = {});
void resumeTheme(std::initializer_list<int> ids = {});

} // namespace ThemePause
