#pragma once

#include <cstddef>
#include <memory>
#include <string>

struct _SDL_AudioStream;
struct sf_private_tag;

/// Reads a sound file, whatever its extension, as stereo samples at the one rate that everything is mixed at.
class SoundFile {
public:
    static constexpr int kRate = 44100;

    explicit SoundFile(const std::string& path, bool loops = false);

    /// 0 when it is not a sound file.
    double seconds() const { return seconds_; }
    void seek(double seconds);
    /// Writes so many frames and returns their number, which is smaller at the end.
    size_t read(float* samples, size_t frames);

private:
    std::shared_ptr<sf_private_tag> file_;
    std::shared_ptr<_SDL_AudioStream> converter_;
    int channels_ = 0, rate_ = 0;
    double seconds_ = 0;
    bool loops_, isAtEnd_ = false;
};
