#pragma once

#include "engine/scene/Node.h"
#include "src/Ports/Port.h"

/// The panel of event icons beside lobby and theme.
namespace Ports::Sidebar {

/// Fills the lobby's column beside the themes, a node of the size it may use; called again when that changes.
/// `tellRoom` is told whether icons take the column, at once and at each change. If not, the themes do.
inline const Port<void(Node& column, const std::function<void(bool isTaken)>& tellRoom)> fillLobbySidebar{};
inline const Port<Handle<Node>()> getSideBarNode{};
inline const Port<int()> getThemeSidebarState{};
inline const Port<void()> onAllReelStop{};
/// For what needs the whole screen. Notices still come in their turn.
inline const Port<void()> closeSidebar{};
inline const Port<void()> collapseSidebarAndDismissTips{};
inline const Port<void(const std::string& key)> addTips{};
inline const Port<void(const std::string& key)> removeTipWithKey{};

} // namespace Ports::Sidebar
