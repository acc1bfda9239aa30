#pragma once

#include "engine/audio/Mixer.h"

#include <cstdint>
#include <memory>
#include <string>
#include <unordered_map>

struct sf_private_tag;

/// The device that sounds come out of. Opened when first needed; without one, every call does nothing. In
/// virtual time there is none, but what it would play can be recorded.
class Speaker {
public:
    ~Speaker();

    struct How {
        double volume = 1, from = 0; // seconds
        bool loops = false;
        bool isStreamed = false; // read while it plays; others are kept in memory
    };
    void play(int id, const std::string& path, const How& how);
    void stop(int id) { mixer_.stop(id); }
    void setPaused(int id, bool paused) { mixer_.setPaused(id, paused); }
    void setVolume(int id, double volume) { mixer_.setVolume(id, volume); }
    /// Vibrates the device.
    void vibrate(double seconds);

    /// Decodes an effect in a worker, or unloads it.
    void preload(const std::string& path);
    void forget(const std::string& path) { effects_.erase(path); }
    /// Unloads all that do not play.
    void purge();

    /// Opens the device again when it was lost, as when the sound server was restarted. True when it has just
    /// come back, with nothing playing.
    bool recover();

    /// Begins a WAV file, with nothing playing. False when it cannot be written.
    bool record(const std::string& path);
    /// Records so many seconds.
    void pass(double seconds);

private:
    using Effect = std::shared_ptr<const std::vector<int16_t>>; // stereo samples

    bool open();
    void openDevice();
    static Effect decode(const std::string& path);
    static Mixer::Source play(Effect effect, const How& how);

    Mixer mixer_;
    unsigned device_ = 0;
    bool tried_ = false;
    double lastTry_ = 0;
    std::string driver_; // of the device, once there was one
    std::unordered_map<std::string, Effect> effects_;
    std::shared_ptr<void> motor_;
    std::shared_ptr<sf_private_tag> recording_;
    double due_ = 0; // frames of the recording
};
