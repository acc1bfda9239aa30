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
    bool loop = false; // music always does
};

/// At most once a frame for each name. A name of music (AudioConfig.h) takes the place of the music before;
/// any other is an effect.
void playMusic(std::string_view name, const How& how = {});
/// An effect, unless it began within the last seconds.
void playEffectWithInterval(std::string_view name, const How& how = {}, double interval = 0.1);
/// Music by a name that has its folders; looping, and once. Effects are silent here.
void playMusicII(std::string_view name);
void playMusicIII(std::string_view name);
/// The effect last started under the name; for a name of music, and for none, the music.
void stopMusic(std::string_view name = "");

/// When the game starts: what is heard first, and the player's switches.
void loadAllMusic();
/// Lets buttons click.
void install();

} // namespace Jukebox
