#pragma once

#include "engine/scene/Node.h"
#include "src/Ports/Port.h"

#include <optional>

/// The panel of event icons beside lobby and theme.
namespace Ports::Sidebar {

/// Fills the lobby's column beside the themes, a node of the size it may use. Returns false when there are no
/// icons; the themes then take the room. Called again when the screen's shape changes.
inline const Port<bool(Node& column)> fillLobbySidebar{};
inline const Port<Handle<Node>()> getSideBarNode{};
inline const Port<int()> getThemeSidebarState{};
inline const Port<void()> onAllReelStop{};
inline const Port<void()> collapseSidebarAndDismissTips{};
/// Shows the bubble of the icon with this key.
inline const Port<void(const std::string& key)> addTips{};
/// The world position of an event's icon; empty while it has none.
inline const Port<std::optional<Vec2>(int activityId)> getIconPosition{};
inline const Port<void(const std::string& key)> removeTipWithKey{};

} // namespace Ports::Sidebar
