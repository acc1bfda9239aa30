/*
 * Remembers for each owner which music played before its own, and goes back to it when the owner
 * is done. playBgMusic() turns the present music down, records it and starts the new one;
 * recover() takes the record out and either passes it on to the next later owner or plays it.
 * Music of a theme comes back silent and waits in the shared state until resumeThemeMusic()
 * releases it, normally from ThemePause::resumeTheme().
 */
#include "src/UI/PopupMusic.h"

#include "src/Common/RunningTheme.h"
#include "src/Common/TimerCallFunc.h"
#include "src/Event/EventCenter.h"
#include "src/Event/EventNames.h"
#include "src/HControllers/AudioControl.h"
#include "src/HControllers/Jukebox.h"
#include "src/Ports/Lobby.h"

#include <algorithm>

namespace {

using Music = std::optional<AudioControl::MusicParams>;

struct State {
    struct Last {
        Handle<const Object> owner;
        Music music;
    };
    std::vector<Last> lastMusic; // what played before each owner's, the latest last
    std::string popupMusic;      // whose popup is open
    Music themeMusic;            // held back until the theme goes on
};

State& state()
{
    return Singles::get<State>();
}

// Adds the newest record at the end, after dropping the owner's former one and those of owners
// that are gone. An owner that ended during a delay has an empty handle and gets no record.
void remember(const Handle<Object>& owner)
{
    std::erase_if(state().lastMusic,
                  [&](const State::Last& last) { return !last.owner || last.owner.get() == owner.get(); });
    if (owner) state().lastMusic.push_back({*owner, AudioControl::getInstance().getCurMusicParams()});
}

void playLobbyMusic()
{
    Ports::Lobby::playLobbyMusic();
}

bool isPlaying(const std::string& file)
{
    auto playing = AudioControl::getInstance().getCurMusicParams();
    return playing && playing->audioFile == file;
}

/// True when a popup's own music ended that had taken the place of none.
bool recoverFromPopupBgMusic(const Music& last)
{
    // Emptied whatever follows, which also calls off a start still waiting in playBgMusic(), as
    // that compares the name before it plays.
    bool wasPopups = !std::exchange(state().popupMusic, "").empty();
    if (!wasPopups || last) return false;
    if (CurrentScene::inTheme())
        Jukebox::stopMusic();
    else
        playLobbyMusic();
    return true;
}

/// True when there was music to go back to, or it is clear what follows.
bool recover(const Object& owner)
{
    auto& records = state().lastMusic;
    std::erase_if(records, [](const State::Last& last) { return !last.owner; });
    auto own =
        std::ranges::find_if(records, [&](const State::Last& last) { return last.owner.get() == &owner; });
    Music last;
    if (own != records.end()) {
        last = own->music;
        auto later = records.erase(own);
        // Owners may end out of order. Say A opened over music T, and B over A's music: when A
        // ends first, B's record changes from A's music to T, and B plays on. When B ends, T comes
        // back.
        if (later != records.end()) { // that music plays on, and then goes back to where this one would
            later->music = last;
            return true;
        }
    }
    if (recoverFromPopupBgMusic(last)) return true;
    if (!last) return false;
    AudioControl& audio = AudioControl::getInstance();
    // A file that still plays only needs its volume back.
    isPlaying(last->audioFile) ? audio.volumeGroupAudio(1) : audio.playMusic(*last);
    if (!last->audioFile.starts_with("theme_resource/")) return true;
    audio.volumeGroupAudio(0);
    auto theme = RunningTheme::get();
    if (!theme) return true;
    state().themeMusic = last;
    // With both flags clear, resumeTheme() may already have run and found nothing held, so the
    // music is released here.
    if (!theme->pauseFromOther && !theme->pauseFromTheme) // the theme goes on before a dialog has left
        PopupMusic::resumeThemeMusic(theme->isSpinOrFeatureState());
    return true;
}

class MusicInTheme : public Component {
    void onEnter() override
    {
        isPlaying_ = CurrentScene::inTheme();
        if (isPlaying_) PopupMusic::playBgMusic(node(), "sounds/lobby_lobby");
    }
    void onExit() override
    {
        bool isStillThere = CurrentScene::inTheme(); // else the next scene has begun its own
        // Only a dialog that began music on entering gives it back, and just once per entry; one
        // opened outside a theme leaves the records alone.
        if (std::exchange(isPlaying_, false) && isStillThere) PopupMusic::recoverLastMusic(node());
    }

    bool isPlaying_ = false;
};

} // namespace

void PopupMusic::playInTheme(Node& dialog)
{
    dialog.attach(std::make_shared<MusicInTheme>());
}

void PopupMusic::playBgMusic(Object& owner, const std::string& music, double seconds)
{
    AudioControl::getInstance().volumeGroupAudio(0);
    // Set before the delay, not when the music starts: closing the popup empties the name and
    // another popup replaces it, so a waiting start can tell that it is out of date.
    state().popupMusic = music;
    auto start = [owner = Handle<Object>(owner), music] {
        if (state().popupMusic != music) return; // its popup has closed meanwhile
        remember(owner);
        // The name comes without its extension, but the playing file is compared with it:
        // "sounds/lobby_lobby" against "sounds/lobby_lobby.mp3".
        isPlaying(music + ".mp3") ? AudioControl::getInstance().volumeGroupAudio(1)
                                  : Jukebox::playMusicII(music);
    };
    if (seconds <= 0) return start();
    if (auto* node = dynamic_cast<Node*>(&owner))
        node->run(sequence(delay(seconds), call(start)));
    else
        TimerCallFunc::addCallFunc(start, seconds);
}

void PopupMusic::recoverLastMusic(const Object& owner)
{
    // False means that no earlier music was recorded and no popup music was named, so nothing says
    // what to play next.
    if (recover(owner)) return;
    Jukebox::stopMusic();
    AudioControl::getInstance().stopAllEffects();
}

void PopupMusic::newRecoverLastMusic(const Object& owner)
{
    if (!recover(owner)) playLobbyMusic();
}

void PopupMusic::recoverBgm()
{
    if (CurrentScene::inTheme())
        EventCenter::pushEvent(EVENTNAMES::THEME::PLAY_BACKGROUND);
    else
        playLobbyMusic();
}

void PopupMusic::resumeThemeMusic(bool isSpinning)
{
    // Taken out as it is read, so that a second resume does not play it again.
    Music held = std::exchange(state().themeMusic, {});
    if (!held) return;
    AudioControl& audio = AudioControl::getInstance();
    audio.playMusic(*held);
    if (!isSpinning) audio.volumeGroupAudio(0);
}

void PopupMusic::clearLastThemeMusic()
{
    state().themeMusic.reset();
}
