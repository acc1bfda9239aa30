#pragma once

#include <memory>
#include <string>
#include <unordered_map>
#include <vector>

struct Mix_Chunk;

/// The device that sounds come out of: numbered channels for effects, and one for music. Opened when first
/// needed; without one, and in virtual time, every call does nothing.
class Speaker {
public:
    static constexpr int kMusic = -1;

    void play(int channel, const std::string& path, bool loop, double volume);
    void stop(int channel);
    void pause(int channel);
    void resume(int channel);
    void setVolume(int channel, double volume);
    /// Vibrates the device.
    void vibrate(double seconds);

    /// Decodes an effect in a worker, or unloads it.
    void preload(const std::string& path);
    void forget(const std::string& path) { effects_.erase(path); }

    /// The length of a sound file in seconds, whatever its extension; 0 when it is not a sound file.
    static double length(const std::string& path);

private:
    using Effect = std::shared_ptr<Mix_Chunk>;

    bool open();
    bool has(int channel) const { return opened_ && channel < static_cast<int>(channels_.size()); }
    void playMusic(const std::string& path, bool loop);

    bool tried_ = false, opened_ = false;
    std::unordered_map<std::string, Effect> effects_;
    std::vector<Effect> channels_; // keeps playing effects alive
    std::shared_ptr<void> music_, motor_;
};
