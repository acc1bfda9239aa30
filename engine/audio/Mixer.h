#pragma once

#include <cstddef>
#include <functional>
#include <mutex>
#include <vector>

/// Adds up all that plays, and turns it down for a moment where the sum is more than a device can play.
/// Pauses, cuts and changes of volume fade within a moment, since a jump is heard as a tick. The device's
/// thread may mix while another calls the rest.
class Mixer {
public:
    /// Writes so many frames of stereo samples and returns their number, which is smaller at the end.
    using Source = std::function<size_t(float* samples, size_t frames)>;

    /// A sound that starts in its middle fades in.
    void start(int id, Source source, double volume, bool fadesIn);
    /// These ignore the ids of sounds that have ended. One that is stopped or paused at once is not heard.
    void stop(int id);
    void setPaused(int id, bool paused);
    void setVolume(int id, double volume);
    void clear();

    void mix(float* samples, size_t frames);

private:
    struct Voice {
        int id;
        Source source;
        float volume, heard; // heard follows the volume
        bool isNew = true, isPaused = false, isStopped = false;
    };
    Voice* find(int id);
    void limit(float* samples, size_t frames);

    std::mutex mutex_;
    std::vector<Voice> voices_;
    std::vector<float> part_; // of one voice
    float gain_ = 1;          // below 1 after a moment that was too loud
};
