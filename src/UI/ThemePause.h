#pragma once

#include <initializer_list>

class Node;

/// Lets the slot theme stand still while a popup covers it.
///
/// Nodes may carry marks. `isForbidPause`: the node and its children keep running, as does a closing dialog
/// (`isHiding`). `isThisNodeForbidPause`: only its children are paused. `isForbidResume`: the node and its
/// children are not resumed.
namespace ThemePause {

/// Pauses the actions and updates of the node and its children. Lists keep scrolling.
void pauseAllActionsOnNode(Node& node);
void resumeAllActionsOnNode(Node& node);

/// Pauses the theme, its sounds and the sidebar. There are two holds: the theme's own, when an id matches its
/// last digits (2 for 12002), and one for all other callers. It resumes when both are released. Holds do not
/// nest.
void pauseTheme(std::initializer_list<int> ids = {});
void resumeTheme(std::initializer_list<int> ids = {});

} // namespace ThemePause
