/*
 * Answers the scenery's requests by forwarding them to the slot framework's singletons: nodes, art
 * and screen measures from the UI manager, configuration from the data manager, sound from the
 * audio manager. It keeps no state and asks the managers anew on each call.
 */
#include "src/Themes/GrimvaleScenery/ThemeHost.h"

#include "src/SlotGameTheme/core/SlotAudioManager.h"
#include "src/SlotGameTheme/core/SlotDataManager.h"
#include "src/SlotGameTheme/core/SlotUIManager.h"

namespace grimvale {

Node& ThemeHost::scene() const
{
    // The main view must exist by now, as the pointer is followed without a check; addScenery()
    // depends on this too.
    return SlotUIManager::getInstance().getMainView()->mainThemeScene();
}

const ThemeArt& ThemeHost::art() const
{
    return *SlotUIManager::getInstance().art();
}

double ThemeHost::headroom() const
{
    return SlotUIManager::getInstance().getMainViewAdaptInfo()["theme_top_distance"].number();
}

Value ThemeHost::config(std::string_view key) const
{
    return SlotDataManager::getInstance().getCustomConfig(key);
}

void ThemeHost::playSound(std::string_view name, bool loop) const
{
    SlotAudioManager::getInstance().playMusicByName(name, false, loop);
}

void ThemeHost::stopSound(std::string_view name) const
{
    SlotAudioManager::getInstance().stopMusicByName(name);
}

void ThemeHost::playMusic(std::string_view name) const
{
    SlotAudioManager::getInstance().playBackgroundMusic(name);
}

void ThemeHost::stopMusic() const
{
    SlotAudioManager::getInstance().stopBackgroundMusic();
}

} // namespace grimvale
