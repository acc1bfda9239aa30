#include "engine/audio/Sound.h"

#include "engine/core/Log.h"
#include "engine/io/Files.h"

Sound& Sound::shared()
{
    static Sound sound;
    return sound;
}

Sound::Id Sound::play(std::string_view file, bool loop)
{
    int channel = freeChannel();
    return channel < most_ ? start(channel, file, loop) : kNone;
}

Sound::Id Sound::playMusic(std::string_view file, bool loop)
{
    for (const Voice& voice : voices_)
        if (voice.channel == Speaker::kMusic) {
            stop(voice.id);
            break;
        }
    return start(Speaker::kMusic, file, loop);
}

Sound::Id Sound::start(int channel, std::string_view file, bool loop)
{
    std::string path = Files::find(file);
    double seconds = length(path);
    if (seconds <= 0) {
        logs::warn("sound " + std::string(file) + ": there is no such sound");
        return kNone;
    }
    voices_.push_back({++last_, channel, seconds, loop, std::string(file)});
    speaker_.play(channel, path, loop, heard(voices_.back()));
    return last_;
}

int Sound::freeChannel() const
{
    int channel = 0;
    auto isTaken = [&](const Voice& voice) { return voice.channel == channel; };
    while (std::any_of(voices_.begin(), voices_.end(), isTaken)) ++channel;
    return channel;
}

double Sound::length(const std::string& path)
{
    auto [known, isNew] = lengths_.try_emplace(path);
    if (isNew && !path.empty()) known->second = Speaker::length(path);
    return known->second;
}

Sound::Voice* Sound::find(Id id)
{
    for (Voice& voice : voices_)
        if (voice.id == id) return &voice;
    return nullptr;
}

Sound::State Sound::state(Id id) const
{
    const Voice* voice = const_cast<Sound*>(this)->find(id);
    if (!voice) return State::Gone;
    return voice->paused ? State::Paused : State::Playing;
}

void Sound::stop(Id id)
{
    Voice* voice = find(id);
    if (!voice) return;
    speaker_.stop(voice->channel);
    voices_.erase(voices_.begin() + (voice - voices_.data()));
}

void Sound::pause(Id id)
{
    Voice* voice = find(id);
    if (!voice) return;
    voice->paused = true;
    speaker_.pause(voice->channel);
}

void Sound::resume(Id id)
{
    Voice* voice = find(id);
    if (!voice) return;
    voice->paused = false;
    speaker_.resume(voice->channel);
}

double Sound::volume(Id id) const
{
    const Voice* voice = const_cast<Sound*>(this)->find(id);
    return voice ? voice->volume : 0;
}

void Sound::setVolume(Id id, double volume)
{
    Voice* voice = find(id);
    if (!voice) return;
    voice->volume = std::clamp(volume, 0.0, 1.0);
    speaker_.setVolume(voice->channel, heard(*voice));
}

double Sound::heard(const Voice& voice) const
{
    return voice.channel == Speaker::kMusic && musicMuted_ ? 0 : voice.volume;
}

void Sound::onFinished(Id id, std::function<void()> call)
{
    if (Voice* voice = find(id)) voice->finished = std::move(call);
}

std::vector<std::string> Sound::playing() const
{
    std::vector<std::string> files;
    for (const Voice& voice : voices_)
        if (!voice.paused && heard(voice) > 0) files.push_back(voice.file);
    return files;
}

void Sound::stopAll()
{
    while (!voices_.empty()) stop(voices_.back().id);
}

void Sound::pauseAll()
{
    for (const Voice& voice : voices_) pause(voice.id);
}

void Sound::resumeAll()
{
    for (const Voice& voice : voices_) resume(voice.id);
}

void Sound::stopPausedEffects()
{
    for (const Voice& voice : std::vector(voices_))
        if (voice.paused && voice.channel != Speaker::kMusic) stop(voice.id);
}

void Sound::setMusicMuted(bool muted)
{
    musicMuted_ = muted;
    for (const Voice& voice : voices_) speaker_.setVolume(voice.channel, heard(voice));
}

void Sound::preload(std::string_view file)
{
    std::string path = Files::find(file);
    if (length(path) > 0) speaker_.preload(path);
}

void Sound::preloadMusic(std::string_view file)
{
    length(Files::find(file));
}

void Sound::uncache(std::string_view file)
{
    std::string path = Files::find(file);
    lengths_.erase(path);
    speaker_.forget(path);
}

void Sound::update(double seconds)
{
    std::vector<std::function<void()>> calls;
    std::erase_if(voices_, [&](Voice& voice) {
        if (voice.paused || voice.loops || (voice.left -= seconds) > 0) return false;
        if (voice.finished) calls.push_back(std::move(voice.finished));
        return true;
    });
    for (const auto& call : calls) errors::guard("end of a sound", call);
}
