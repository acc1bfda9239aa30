#pragma once

#include "src/Ports/Port.h"

/// The lobby and its list of themes.
namespace Ports::Lobby {

/// Asks the server for the lobby. The request says where the player comes `from`.
inline const Port<void(const Value& request)> sendEnterLobby{};
/// Asks the server for the balances and all blocks, once no spin or prize is under way.
inline const Port<void()> refreshBalance{};
/// The same when the latest spin has told of other coins than the player has, and no prize is under way.
inline const Port<void()> compareBalance{};
/// Opens the lobby. `stopMusic` is false when the lobby's music plays already.
inline const Port<void(const std::string& fromSceneName, bool stopMusic)> initScene{};
/// The lobby's packages are on the device.
inline const Port<bool()> canOpen{true};
/// The lobby has been open since the latest login.
inline const Port<bool()> isEnteredLobby{};
inline const Port<void()> playLobbyMusic{};

inline const Port<bool()> hasLobbyThemeData{true};
/// The server's record of each theme.
inline const Port<Value()> themeInfo{};
inline const Port<void(int themeId)> setCurrentThemeId{}; // -1 in the lobby
inline const Port<void()> loadPlayedThemes{};
inline const Port<void(int themeId)> downloadTheme{};

} // namespace Ports::Lobby
