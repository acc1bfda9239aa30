/*
 * Keeps started effects in a list and chooses which one to stop when it is full. The limit looks
 * only at the list's length, so effects that have ended still count until cleanupExpiredTracks()
 * or removeActiveTrack() drops them.
 */
#include "src/HControllers/EffectTracks.h"

#include "engine/core/Clock.h"

#include <algorithm>

namespace {

constexpr double kLongestCounted = 30; // seconds
constexpr int kMaxAudioTracks = 20;

} // namespace

void EffectTracks::addActiveTrack(Sound::Id id, bool isExempt)
{
    tracks_.push_back({id, Clock::now(), isExempt});
}

void EffectTracks::removeActiveTrack(Sound::Id id)
{
    std::erase_if(tracks_, [id](const Track& track) { return track.id == id; });
}

void EffectTracks::cleanupExpiredTracks()
{
    std::erase_if(tracks_, [now = Clock::now()](const Track& track) {
        return Sound::shared().state(track.id) != Sound::State::Playing ||
               now - track.startTime > kLongestCounted;
    });
}

bool EffectTracks::shouldReleaseTrackBeforePlay() const
{
    return getActiveTrackCount() >= kMaxAudioTracks;
}

bool EffectTracks::releaseOneTrackForCapacity()
{
    if (tracks_.empty()) return false;
    auto oldest = std::find_if(tracks_.begin(), tracks_.end(), [](const Track& t) { return !t.isExempt; });
    if (oldest == tracks_.end()) oldest = tracks_.begin();
    // The id is read through the iterator, which erase() makes invalid, so the stop comes first.
    Sound::shared().stop(oldest->id);
    tracks_.erase(oldest);
    return true;
}
