/*
 * Turns sound names into .mp3 paths and sends each sound to AudioControl as music or as an effect,
 * depending on the lists of music names. The names asked for in a frame are kept in one set, which
 * playMusic() and button clicks share, so a name sounds once a frame however many callers want it.
 * playMusic() also keeps the latest effect id of each name, and stopMusic() finds the effect
 * there; effects of playEffectWithInterval() are not entered.
 */
#include "src/HControllers/Jukebox.h"

#include "engine/core/Log.h"
#include "engine/io/Files.h"
#include "engine/scene/Stage.h"
#include "engine/widgets/Button.h"
#include "src/Config/ClientRecord.h"
#include "src/HControllers/AudioConfig.h"
#include "src/HControllers/AudioControl.h"

#include <set>
#include <utility>

namespace {

struct Played {
    std::map<std::string, Sound::Id, std::less<>> effects; // the latest of each name
    std::set<std::string, std::less<>> inFrame;
    int64_t frame = 0;
    Sound::Id click = Sound::kNone; // of a button, in this frame
};

Played& played()
{
    return Singles::get<Played>();
}

/// What was asked for in this frame.
std::set<std::string, std::less<>>& framePlayed()
{
    int64_t frame = Stage::shared().frameNumber();
    // The reset happens at the first request of a new frame, not at its start. Code that uses the
    // click id has to call framePlayed() before, as playMusic() does, or it would find the click
    // of an earlier frame.
    if (std::exchange(played().frame, frame) != frame) {
        played().inFrame.clear();
        played().click = Sound::kNone;
    }
    return played().inFrame;
}

std::string fileOf(std::string_view resPath, std::string_view name)
{
    return std::string(resPath).append(name) + ".mp3";
}

/// A name that only the older list knows as music is logged, and reported when an operation is given.
bool isMusicName(std::string_view name, const char* operation = nullptr)
{
    if (AudioConfig::isMusicFile(name)) return true;
    // Only the part after the last slash is looked up, so "a/b/song" becomes "song". Without a
    // slash rfind() gives npos, and npos + 1 wraps to 0, which keeps the whole name.
    if (!AudioConfig::MIRT_MUSIC.contains(name.substr(name.rfind('/') + 1))) return false;
    logs::debug(std::string(name) + " is music only by the older list");
    if (operation) send_codeInfo_VL(Splunk_Type::LOG, {{"current", operation}, {"music_name", name}});
    return true;
}

void playAsMusic(std::string_view name, bool loop)
{
    std::string file = fileOf("", name);
    if (Files::exists(file) && isMusicName(name, loop ? "playMusicII" : "playMusicIII"))
        AudioControl::getInstance().playMusic(file, loop);
}

/// The click gives way to a sound that the button's handler makes. It is none of AudioControl's effects,
/// which end when the handler leaves a theme.
void click(Button& button)
{
    Value own = button.marks()["sound"];
    std::string name = own.text("common_btn_click_music"), file = fileOf(Jukebox::How().resPath, name);
    if (AudioControl::isSoundMute() || !framePlayed().insert(name).second || !Files::exists(file)) return;
    Sound::Id id = Sound::shared().play(file);
    // Only the default click is remembered and can give way; a sound that the button names itself
    // plays on beside the handler's.
    if (!own.exists()) played().click = id;
}

} // namespace

void Jukebox::install()
{
    Button::clickSound = click;
}

void Jukebox::playMusic(std::string_view name, const How& how)
{
    if (!framePlayed().emplace(name).second) return;
    std::string file = fileOf(how.resPath, name);
    if (!Files::exists(file)) return;
    AudioControl& audio = AudioControl::getInstance();
    // Music returns here, before the bookkeeping of effects, so it neither enters an id nor ends
    // the click.
    if (isMusicName(name)) return audio.playMusic(file);
    audio.setAllSoundVolume(AudioControl::getSoundVolume());
    Sound::Id id = audio.playEffect(file, {.loop = how.loop});
    if (id == Sound::kNone) return;
    // Two that start almost together would be heard as one that is too loud.
    constexpr double kMoment = 0.05;
    Sound::Id& latest = played().effects[std::string(name)];
    // If the earlier effect of this name is at 0.02 s, it is stopped and the new one stays; at 0.2
    // s both are heard.
    if (Sound::shared().place(latest) < kMoment) audio.stopEffectById(latest);
    latest = id;
    // Reached only once an effect has really started, so a failed one leaves the click alone. The
    // exchange empties the id, and a second effect in this frame has no click left to stop.
    audio.stopEffectById(std::exchange(played().click, Sound::kNone));
}

void Jukebox::playEffectWithInterval(std::string_view name, const How& how, double interval)
{
    std::string file = fileOf(how.resPath, name);
    if (!Files::exists(file)) return;
    AudioControl& audio = AudioControl::getInstance();
    audio.setAllSoundVolume(AudioControl::getSoundVolume());
    audio.playEffectWithInterval(file, interval, {.loop = how.loop, .isSingle = how.singleton});
}

void Jukebox::playMusicII(std::string_view name)
{
    playAsMusic(name, true);
}

void Jukebox::playMusicIII(std::string_view name)
{
    playAsMusic(name, false);
}

void Jukebox::stopMusic(std::string_view name)
{
    AudioControl& audio = AudioControl::getInstance();
    if (name.empty() || isMusicName(name, "stopMusic")) return audio.stopMusic();
    auto effect = played().effects.find(name);
    if (effect == played().effects.end()) return;
    audio.stopEffectById(effect->second);
    played().effects.erase(effect);
}

void Jukebox::loadMusic(std::string_view name, const How& how)
{
    AudioControl& audio = AudioControl::getInstance();
    std::string file = fileOf(how.resPath, name);
    if (isMusicName(name, "loadMusic")) return audio.preloadMusic(file);
    audio.preloadEffect(file);
}

void Jukebox::loadAllMusic()
{
    for (const char* name : {"lobby_lobby", "lobby_high_limits", "09_game_loading", "game3"}) loadMusic(name);
    AudioControl::getInstance().refreshMute();
}
