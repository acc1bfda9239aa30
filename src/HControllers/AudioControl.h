#pragma once

#include "engine/core/Singles.h"
#include "engine/core/Value.h"
#include "src/HControllers/EffectTracks.h"

#include <map>
#include <optional>
#include <string>
#include <vector>

/// While one exists, no music is heard, also none that begins meanwhile: for what has sounds of its own.
class MusicSilence {
public:
    MusicSilence();
    ~MusicSilence();
    MusicSilence(const MusicSilence&) = delete;
    MusicSilence& operator=(const MusicSilence&) = delete;
};

/// Starts and stops all sounds of the game, by file: one piece of music, and effects beside it. Most features
/// play by name instead (Jukebox.h).
class AudioControl : public Object, public Single<AudioControl> {
public:
    // --- The player's switches, kept on the device as "sound" and "music" ---
    static bool isSoundMute();
    static bool isMusicMute();
    /// Applies the switches to the playing sounds. Call it after changing one.
    void refreshMute();
    /// The stored percentages "musicValue" and "soundValue" as 0..1; 0 while the switch is off.
    static double getMusicVolume();
    static double getSoundVolume();
    /// For a settings screen; each does nothing when the volume equals its switch (0 or 1). Effects have no
    /// common volume: 0 stops them. The last one sets both, and compares with the switch "sound".
    void setAllMusicVolume(double volume);
    void setAllSoundVolume(double volume);
    void setAllAudioVolume(double volume);

    // --- Music ---
    struct MusicParams {
        std::string audioFile;
        bool isLoop = true;
        double from = 0; // seconds
    };
    /// Replaces the current music, at full volume. The same piece restarts.
    void playMusic(const MusicParams& music);
    void playMusic(const std::string& audioFile, bool isLoop = true)
    {
        playMusic(MusicParams{audioFile, isLoop});
    }
    void stopMusic();
    /// The current music and its place, so that a caller can let it go on later.
    std::optional<MusicParams> getCurMusicParams() const;
    /// Lowers the music, whatever its volume, below something that has to be heard.
    void lowerMusic(bool isLow);
    /// The music's volume, 0..1; empty without music.
    std::optional<double> getVolume() const;
    /// Sets the music's volume until other music starts. With the sound switched off, the music is either
    /// loud or silent.
    void volumeGroupAudio(double volume);
    /// Plays the file of an address, once it is on the device; the first call fetches it. True when it plays.
    bool playWebMusic(const std::string& address);

    // --- Effects ---
    struct Effect {
        bool loop = false;
        bool isSingle = false; // not again until the file or all effects were stopped
        bool exempt = false;   // the last to go when too many play
    };
    /// Returns Sound::kNone when the effect does not play.
    Sound::Id playEffect(const std::string& audioFile, const Effect& effect);
    Sound::Id playEffect(const std::string& audioFile) { return playEffect(audioFile, Effect()); }
    /// Plays the effect unless it was started within the last `interval` seconds.
    void playEffectWithInterval(const std::string& audioFile, double interval, const Effect& effect);
    /// Stops the latest effect of this file.
    void stopEffect(const std::string& audioFile);
    void stopEffectById(Sound::Id id);
    void stopAllEffects();
    /// The group "music" is stopMusic(). Any other stops every sound, but the music stays the current one.
    void stopGroupAudio(std::string_view group = "music");
    /// Forgets all effects without stopping them, so that single ones can play again.
    void cleanAllSingleTag();
    void setSoundVolumeById(Sound::Id id, double volume) { Sound::shared().setVolume(id, volume); }

    /// Pauses the music and looping effects.
    void pauseAllEffects() { Sound::shared().pauseLoops(); }
    void resumeAllEffects() { Sound::shared().resumeAll(); }

    // --- Preloading ---
    void preloadMusic(const std::string& audioFile) { Sound::shared().preloadMusic(audioFile); }
    void preloadEffect(const std::string& audioFile) { Sound::shared().preload(audioFile); }
    void unloadEffect(const std::string& audioFile) { Sound::shared().uncache(audioFile); }
    /// Loads one file every 0.05 s while the scene stays, and returns their paths. After each file the
    /// callback gets `file_path`, `isLast`, and the server's clock at the start and now, `time_start` and
    /// `time_end`; for an empty list it is called once with null.
    std::vector<std::string> preloadAudio(const std::string& prefix, std::vector<std::string> names,
                                          std::function<void(const Value&)> endCallback = {});

private:
    friend class MusicSilence;
    void applyMusicShare() const;

    std::optional<MusicParams> curMusic_;
    Sound::Id musicId_ = Sound::kNone;
    bool wasMusicMute_ = false; // at the last refreshMute()
    bool isMusicLow_ = false;
    std::map<std::string, Sound::Id> latest_; // of each file
    std::map<std::string, double> intervals_; // when a file was last started
    EffectTracks tracks_;
};
