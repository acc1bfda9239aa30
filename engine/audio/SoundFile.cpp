/*
 * Decodes with libsndfile and lets an SDL audio stream convert to stereo at the common rate. If
 * the file does not open, the length stays 0 and read() returns 0.
 */
#include "engine/audio/SoundFile.h"

#include <SDL.h>
#include <algorithm>
#include <array>
#include <sndfile.h>
#include <utility>

namespace {

constexpr size_t kFrameBytes = 2 * sizeof(float);

} // namespace

SoundFile::SoundFile(const std::string& path, bool loops) : loops_(loops)
{
    SF_INFO info{};
    SNDFILE* file = sf_open(path.c_str(), SFM_READ, &info);
    if (!file) return;
    file_.reset(file, sf_close);
    channels_ = info.channels;
    rate_ = info.samplerate;
    seconds_ = static_cast<double>(info.frames) / info.samplerate;
    converter_.reset(SDL_NewAudioStream(AUDIO_F32SYS, static_cast<Uint8>(info.channels), info.samplerate,
                                        AUDIO_F32SYS, 2, kRate),
                     SDL_FreeAudioStream);
}

void SoundFile::seek(double seconds)
{
    // Counted in the file's own rate: 2.5 seconds at 48,000 are frame 120,000.
    if (file_) sf_seek(file_.get(), static_cast<sf_count_t>(seconds * rate_), SF_SEEK_SET);
}

size_t SoundFile::read(float* samples, size_t frames)
{
    if (!converter_) return 0;
    auto wanted = static_cast<int>(frames * kFrameBytes);
    // Set by a rewind and cleared by data. A looping file that gives nothing right after a rewind
    // therefore ends, where it would otherwise rewind forever.
    bool hasRewound = false;
    while (!isAtEnd_ && SDL_AudioStreamAvailable(converter_.get()) < wanted) {
        std::array<float, 4096> raw;
        // Whole frames only: 2048 in stereo, 682 with six channels.
        sf_count_t got =
            sf_readf_float(file_.get(), raw.data(), static_cast<sf_count_t>(raw.size()) / channels_);
        if (got > 0) {
            SDL_AudioStreamPut(converter_.get(), raw.data(),
                               static_cast<int>(got * channels_ * static_cast<sf_count_t>(sizeof(float))));
            hasRewound = false;
        } else if (loops_ && !std::exchange(hasRewound, true)) {
            sf_seek(file_.get(), 0, SF_SEEK_SET);
        } else {
            isAtEnd_ = true;
            // Releases the last samples, which the converter holds back while it waits for more.
            SDL_AudioStreamFlush(converter_.get());
        }
    }
    int got = SDL_AudioStreamGet(converter_.get(), samples, wanted);
    return static_cast<size_t>(std::max(0, got)) / kFrameBytes;
}
