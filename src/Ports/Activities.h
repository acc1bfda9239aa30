#pragma once

#include "src/Ports/Port.h"

class Node;

/// The hub of all events.
namespace Ports::Activities {

/// Fills the lobby's strip above the themes, a node of the size it may use, with the advert carousel. Returns
/// false when there are no adverts; the themes then take the room. Called again when the screen's shape
/// changes.
inline const Port<bool(Node& strip)> fillLobbyAdverts{};
inline const Port<bool(const std::string& key)> canPlay{};
/// The event with this key may show its sidebar icon and its board in the theme.
inline const Port<bool(const std::string& key)> canShowActBSidebarAndThemeBroad{};
inline const Port<void(bool flag)> setThemeFooterFlag{};
/// False for the package of an event that cannot be played now.
inline const Port<bool(const std::string& package)> isPackageWanted{true};
/// Takes the states in a reply's `activity_data_updated`.
inline const Port<void(const Value& reply)> updateActivityData{};

} // namespace Ports::Activities
