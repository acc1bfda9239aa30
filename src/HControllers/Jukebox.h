#pragma once

#include <string>
#include <string_view>

/// Plays the game's sounds by name. One that has no file is silent.
///
///     Jukebox::playMusic("common_popups_open");
///     Jukebox::playMusic("flip", {.resPath = "collection/sounds/"});
///
/// A button clicks by itself. One with a sound of its own names it: `button.mark("sound", "click_close")`.
namespace Jukebox {

struct How {
    std::string_view resPath = "sounds/";
    bool loop = false;      // music always does
    bool singleton = false; // with an interval: not again until the effect was stopped
};

/// At most once a frame for each name. A name of music (AudioConfig.h) takes the place of the music before;
/// any other is an effect.
void playMusic(std::string_view name, const How& how = {});
/// Plays an effect unless it was started within the last `interval` seconds.
void playEffectWithInterval(std::string_view name, const How& how = {}, double interval = 0.1);
/// Plays music by a name that includes its folders, looping or once. Names of effects are ignored.
void playMusicII(std::string_view name);
void playMusicIII(std::string_view name);
/// Stops the effect last started under the name; a music name or an empty one stops the music.
void stopMusic(std::string_view name = "");

/// Prepares a sound, so that it starts at once.
void loadMusic(std::string_view name, const How& how = {});
/// Called at startup: prepares the first sounds and the player's sound switches.
void loadAllMusic();
/// Installs the click sound of buttons.
void install();

} // namespace Jukebox
