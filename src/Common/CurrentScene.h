#pragma once

#include "engine/scene/Stage.h"

/// Which scene the player is in, judged by the scene's name.
namespace CurrentScene {

inline constexpr const char* kTheme = "PlayScene";
inline constexpr const char* kLobby = "LobbyScene";
inline constexpr const char* kLogin = "LoginScene";
inline constexpr const char* kCoinPusher = "XmasScene";

inline bool is(std::string_view name)
{
    Scene* scene = Stage::shared().scene();
    return scene && scene->name() == name;
}
/// A slot theme runs.
inline bool inTheme()
{
    return is(kTheme);
}
inline bool isInLobby()
{
    return is(kLobby);
}
/// The running theme's controller, which its scene carries as the mark `theme`; null outside of themes.
template <class T>
std::shared_ptr<T> getThemeCtl()
{
    return inTheme() ? Stage::shared().scene()->marks()["theme"].object<T>() : nullptr;
}

/// The scene's name where it has a header, in the lobby and in themes; else empty.
std::string getCurSceneName();

/// One value about the theme that the player came from, kept across scenes; null when there is none.
void savePrevThemeData(const Value& data);
Value getPrevThemeData();
void clearPrevThemeData();

} // namespace CurrentScene
