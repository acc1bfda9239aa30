#pragma once

#include "engine/audio/Speaker.h"

#include <functional>
#include <string_view>
#include <vector>

/// Plays sound effects and one piece of music, by names below the search paths. Without an audio device,
/// playback is simulated in game time.
class Sound {
public:
    using Id = int;
    static constexpr Id kNone = -1;
    enum class State { Playing, Paused, Gone };

    static Sound& shared();

    /// Returns kNone when there is no such sound or the limit of simultaneous effects is reached.
    Id play(std::string_view file, bool loop = false);
    /// Replaces the current music. It may start in its middle, after so many seconds.
    Id playMusic(std::string_view file, bool loop = true, double from = 0);

    /// These accept the id of a sound that has ended, too. Volumes are 0..1.
    State state(Id id) const;
    void stop(Id id);
    void pause(Id id);
    void resume(Id id);
    double volume(Id id) const;
    void setVolume(Id id, double volume);
    /// How many seconds of it have been played, in a loop since its last start.
    double place(Id id) const;
    /// Called once the sound has come to its end, not when it was stopped.
    void onFinished(Id id, std::function<void()> call);

    /// The files that are heard now, in the order of their start.
    std::vector<std::string> playing() const;

    /// Music and effects.
    void stopAll();
    /// Music and looping effects; others belong to a moment and end by themselves.
    void pauseLoops();
    void resumeAll();
    /// While the player is away. What was paused before stays so afterwards.
    void pauseAll();
    void endPauseAll();
    /// A paused effect counts among the simultaneous ones, so those that nobody will resume have to be
    /// stopped.
    void stopPausedEffects();

    /// The share of its volume that the current and later music has; 0 mutes it.
    void setMusicShare(double share);
    void setMostEffects(int most) { most_ = most; }
    /// Loads an effect so that it starts at once, or unloads it.
    void preload(std::string_view file);
    void uncache(std::string_view file);
    /// Unloads the effects that do not play now.
    void purge() { speaker_.purge(); }
    /// Music is streamed, so this only finds the file and reads its length.
    void preloadMusic(std::string_view file);

    /// Shakes the device, if it can.
    void vibrate(double seconds) { speaker_.vibrate(seconds); }

    /// In virtual time: writes what is heard from now on into a WAV file, until the next recording. False
    /// when it cannot be written.
    bool record(const std::string& path);

    /// Advances playback by one frame.
    void update(double seconds);

private:
    struct Voice {
        Id id = kNone;
        std::string file;
        double length = 0; // seconds
        bool loops = false, isMusic = false;
        double place = 0; // seconds
        bool paused = false, isPausedByAll = false;
        double volume = 1;
        std::function<void()> finished;
    };

    Id start(Voice voice);
    void sendToSpeaker(const Voice& voice);
    Voice* find(Id id);
    double heard(const Voice& voice) const;
    double length(const std::string& path);

    std::vector<Voice> voices_;
    std::unordered_map<std::string, double> lengths_;
    Speaker speaker_;
    Id last_ = 0;
    int most_ = 24;
    double musicShare_ = 1;
};
