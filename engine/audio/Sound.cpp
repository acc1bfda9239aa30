/*
 * Keeps a list of all voices with their place, volume and pauses, and passes every change on to
 * the speaker. The list decides what plays: update() counts the places in game time and removes
 * what has ended, without asking the speaker. So the speaker can be given all voices again at any
 * moment, as happens after a recovery or when a recording starts. Lengths are read once per path
 * and kept, since the end of a voice depends on them.
 */
#include "engine/audio/Sound.h"

#include "engine/audio/SoundFile.h"
#include "engine/core/Log.h"
#include "engine/io/ContentList.h"
#include "engine/io/Files.h"

#include <algorithm>
#include <cmath>

namespace {

constexpr double kLongestKept = 20; // seconds; longer effects are streamed, as music is

} // namespace

Sound& Sound::shared()
{
    static Sound sound;
    return sound;
}

Sound::Id Sound::play(std::string_view file, bool loop)
{
    auto effects = std::ranges::count(voices_, false, &Voice::isMusic);
    return effects < most_ ? start({.file = std::string(file), .loops = loop}) : kNone;
}

Sound::Id Sound::playMusic(std::string_view file, bool loop, double from)
{
    auto old = std::ranges::find(voices_, true, &Voice::isMusic);
    // The old music stops before the new file is looked for, so a missing file leaves silence.
    if (old != voices_.end()) stop(old->id);
    return start({.file = std::string(file), .loops = loop, .isMusic = true, .place = from});
}

Sound::Id Sound::start(Voice voice)
{
    voice.length = length(Files::find(voice.file));
    // From here on a voice has a length above 0, which fmod() in update() needs.
    if (voice.length <= 0) {
        logs::warn("sound " + voice.file + ": there is no such sound");
        ContentList::doubt(voice.file);
        return kNone;
    }
    voice.id = ++last_;
    voices_.push_back(std::move(voice));
    sendToSpeaker(voices_.back());
    return last_;
}

// Sends the present place and pause as well, so a voice that is sent again goes on where it was.
void Sound::sendToSpeaker(const Voice& voice)
{
    speaker_.play(voice.id, Files::find(voice.file),
                  {.volume = heard(voice),
                   .from = voice.place,
                   .loops = voice.loops,
                   .isStreamed = voice.isMusic || voice.length > kLongestKept});
    if (voice.paused) speaker_.setPaused(voice.id, true);
}

double Sound::length(const std::string& path)
{
    // A new entry begins at 0. That also stays for a file that cannot be read, which is not opened
    // again until uncache().
    auto [known, isNew] = lengths_.try_emplace(path);
    if (isNew && !path.empty()) known->second = SoundFile(path).seconds();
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
    speaker_.stop(id);
    std::erase_if(voices_, [id](const Voice& voice) { return voice.id == id; });
}

void Sound::pause(Id id)
{
    speaker_.setPaused(id, true);
    if (Voice* voice = find(id)) {
        voice->paused = true;
        // A pause of its own takes the voice out of endPauseAll(), so it stays paused when the
        // player returns.
        voice->isPausedByAll = false;
    }
}

void Sound::resume(Id id)
{
    speaker_.setPaused(id, false);
    if (Voice* voice = find(id)) voice->paused = voice->isPausedByAll = false;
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
    speaker_.setVolume(id, heard(*voice));
}

double Sound::heard(const Voice& voice) const
{
    // The share is applied on the way out only: music at 0.8 with a share of 0.5 is heard at 0.4,
    // while volume() still returns 0.8.
    return voice.isMusic ? voice.volume * musicShare_ : voice.volume;
}

double Sound::place(Id id) const
{
    const Voice* voice = const_cast<Sound*>(this)->find(id);
    return voice ? voice->place : 0;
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
    for (Voice& voice : voices_) {
        if (voice.paused) continue;
        pause(voice.id);
        // Set after pause(), which clears it.
        voice.isPausedByAll = true;
    }
}

void Sound::endPauseAll()
{
    for (const Voice& voice : voices_)
        if (voice.isPausedByAll) resume(voice.id);
}

void Sound::pauseLoops()
{
    for (const Voice& voice : voices_)
        if (voice.loops || voice.isMusic) pause(voice.id);
}

void Sound::resumeAll()
{
    // Resumes single pauses too, unlike endPauseAll().
    for (const Voice& voice : voices_) resume(voice.id);
}

void Sound::stopPausedEffects()
{
    // Goes through a copy, since stop() erases from the list.
    for (const Voice& voice : std::vector(voices_))
        if (voice.paused && !voice.isMusic) stop(voice.id);
}

void Sound::setMusicShare(double share)
{
    musicShare_ = share;
    for (const Voice& voice : voices_) speaker_.setVolume(voice.id, heard(voice));
}

void Sound::preload(std::string_view file)
{
    std::string path = Files::find(file);
    double seconds = length(path);
    // Longer files are streamed, so for them only the length is kept.
    if (seconds > 0 && seconds <= kLongestKept) speaker_.preload(path);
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

bool Sound::record(const std::string& path)
{
    if (!speaker_.record(path)) return false;
    for (const Voice& voice : voices_) sendToSpeaker(voice);
    return true;
}

void Sound::update(double seconds)
{
    if (speaker_.recover())
        for (const Voice& voice : voices_) sendToSpeaker(voice);
    speaker_.pass(seconds);
    std::vector<std::function<void()>> calls;
    std::erase_if(voices_, [&](Voice& voice) {
        // The place of a paused voice does not advance, because the sum comes second in the
        // condition.
        if (voice.paused || (voice.place += seconds) < voice.length) return false;
        // A loop of 4 seconds that gets to 4.2 goes on at 0.2, so no time is lost between rounds.
        voice.place = std::fmod(voice.place, voice.length);
        if (voice.loops) return false;
        if (voice.finished) calls.push_back(std::move(voice.finished));
        return true;
    });
    // Called after the list is settled, so they may start or stop sounds, and the ended voice is
    // already gone for them.
    for (const auto& call : calls) errors::guard("end of a sound", call);
}
