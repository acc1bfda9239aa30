/*
 * Adds the voices into one stereo buffer and then turns down what is too loud. The other calls set
 * flags and volumes under the lock, and mix() moves each voice towards them frame by frame. The
 * lock is held while the sources run, so a source must not call the mixer.
 */
#include "engine/audio/Mixer.h"

#include "engine/audio/SoundFile.h"

#include <algorithm>
#include <utility>

namespace {

/// Leaves room for many sounds at once below full scale.
constexpr float kShare = 0.6f;
// Seconds from full volume to silence, of what ends or pauses and of a new volume.
constexpr float kCut = 0.012f, kGlide = 0.25f;
// The most that is played, and the seconds until a sum that was turned down is at its full volume again.
constexpr float kCeiling = 0.98f, kRecovery = 0.5f;

} // namespace

void Mixer::start(int id, Source source, double volume, bool fadesIn)
{
    std::lock_guard lock(mutex_);
    auto loudness = static_cast<float>(volume);
    voices_.push_back({id, std::move(source), loudness, fadesIn ? 0 : loudness});
}

void Mixer::stop(int id)
{
    std::lock_guard lock(mutex_);
    Voice* voice = find(id);
    // Nothing of it was heard yet, so it can go without a fade.
    if (voice && voice->isNew)
        voices_.erase(voices_.begin() + (voice - voices_.data()));
    else if (voice)
        voice->isStopped = true;
}

void Mixer::setPaused(int id, bool paused)
{
    std::lock_guard lock(mutex_);
    if (Voice* voice = find(id)) voice->isPaused = paused;
}

void Mixer::setVolume(int id, double volume)
{
    std::lock_guard lock(mutex_);
    Voice* voice = find(id);
    if (!voice) return;
    voice->volume = static_cast<float>(volume);
    // A lower volume applies from the first frame, while a higher one is reached by a glide.
    if (voice->isNew) voice->heard = std::min(voice->heard, voice->volume);
}

void Mixer::clear()
{
    std::lock_guard lock(mutex_);
    voices_.clear();
}

Mixer::Voice* Mixer::find(int id)
{
    auto voice = std::ranges::find(voices_, id, &Voice::id);
    return voice == voices_.end() ? nullptr : &*voice;
}

void Mixer::mix(float* samples, size_t frames)
{
    std::lock_guard lock(mutex_);
    std::fill_n(samples, 2 * frames, 0.f);
    part_.resize(2 * frames);
    std::erase_if(voices_, [&](Voice& voice) {
        bool isSilent = voice.isPaused || voice.isStopped;
        // A paused voice stays without its source being read, so it goes on where it was. A
        // stopped one is removed here, once its fade has reached 0.
        if (isSilent && (voice.isNew || voice.heard == 0)) return voice.isStopped;
        float target = isSilent ? 0 : voice.volume;
        // Per frame: a cut from 1 to 0 takes 530 frames, a glide 11,025.
        float step = 1 / ((isSilent ? kCut : kGlide) * SoundFile::kRate);
        voice.isNew = false;
        size_t got = voice.source(part_.data(), frames);
        for (size_t i = 0; i < got; ++i) {
            voice.heard += std::clamp(target - voice.heard, -step, step);
            samples[2 * i] += part_[2 * i] * voice.heard * kShare;
            samples[2 * i + 1] += part_[2 * i + 1] * voice.heard * kShare;
        }
        return got < frames;
    });
    limit(samples, frames);
}

void Mixer::limit(float* samples, size_t frames)
{
    constexpr float kStep = 1 / (kRecovery * SoundFile::kRate);
    for (size_t i = 0; i < 2 * frames; i += 2) {
        float peak = std::max(std::abs(samples[i]), std::abs(samples[i + 1]));
        gain_ = std::min(gain_ + kStep, 1.f);
        // A peak of 1.96 sets the gain to 0.5 at once, and the way back to 1 takes 11,025 frames.
        // Both channels share the gain, which keeps their balance.
        if (peak * gain_ > kCeiling) gain_ = kCeiling / peak;
        samples[i] *= gain_;
        samples[i + 1] *= gain_;
    }
}
