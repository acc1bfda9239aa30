#pragma once

#include "engine/core/Singles.h"
#include "engine/scene/Node.h"

#include <optional>
#include <set>
#include <string>
#include <string_view>

class BaseSlotControl;

/// The sounds of the slot theme that is played. A sound is named by its key in the theme's `audio_list`; one
/// that the theme does not have is silent. The list names files of the theme's folder "audio", or whole paths
/// that begin with a slash. Several files for a key are played in turn.
class SlotAudioManager : public Object, public Single<SlotAudioManager> {
public:
    void loadNewTheme(BaseSlotControl& themeCtl);
    void onExit();

    // --- Sounds of the theme. A singleton does not start while it still plays. ---
    /// Plays a sound, at most once a frame.
    void playMusicByName(std::string_view name, bool singleton = false, bool loop = false);
    /// Plays a sound, unless it was played within the interval.
    void playEffectWithInterval(std::string_view name, double interval = 0.1, bool loop = false);
    void stopMusicByName(std::string_view name);
    /// The sound's file, of several the next one; empty when there is none.
    std::string getAudioFile(std::string_view name) const;
    /// All files of the theme that exist.
    std::set<std::string> getAudioFiles() const;

    // --- Sounds that all themes share, by file ---
    void playCommonMusic(std::string_view file, bool singleton = false, bool loop = false);
    void stopCommonMusic(std::string_view file);

    // --- Music ---
    /// Plays at full volume. If the piece is already playing, it continues.
    void playBackgroundMusic(std::string_view name);
    void stopBackgroundMusic();
    /// After the delay, fades from the current volume to the end volume. `beginVolume` is used when no music
    /// plays.
    void dealMusic_FadeLoopMusic(double duration = 1, double beginVolume = 1, double endVolume = 1,
                                 double delay = 0);
    void dealMusic_FadeOutLoopMusic() { dealMusic_FadeLoopMusic(1, 1, 0); }
    /// Sets the volume, ending any fade.
    void dealMusic_SetLoopMusic(double volume);
    void dealMusic_MuteLoopMusic() { dealMusic_SetLoopMusic(0); }
    void dealMusic_OutMuteLoopMusic() { dealMusic_SetLoopMusic(1); }
    void dealMusic_OutLoopMusicFade();

    // --- A win counts up. `mul` is the win in bets: the larger, the grander. ---
    void playRollupSound(double mul);
    void stopRollupSound(double mul);
    /// Plays only the voice of the count-up.
    void playNormalRollUpVoice(double mul);
    void stopNormalRollUpVoice(double mul);

private:
    void playVoice(int level, bool prefersOwn);

    Handle<BaseSlotControl> themeCtl_;
    Handle<Node> fader_; // carries the steps of a fade
    int64_t frame_ = -1;
    std::set<std::string, std::less<>> playedInFrame_;
    int turn_ = 0; // of keys with several files
};
