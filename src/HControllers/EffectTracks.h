#pragma once

#include "engine/audio/Sound.h"

#include <vector>

/// The sound effects that play, so that never more do than the device can mix.
class EffectTracks {
public:
    /// An exempt one is only stopped for others when all are.
    void addActiveTrack(Sound::Id id, bool isExempt);
    void removeActiveTrack(Sound::Id id);
    void clear() { tracks_.clear(); }
    int getActiveTrackCount() const { return static_cast<int>(tracks_.size()); }

    /// Forgets what does not play now, and loops that nobody counts any more after half a minute.
    void cleanupExpiredTracks();
    bool shouldReleaseTrackBeforePlay() const;
    /// Stops the one that began first. False when there is none.
    bool releaseOneTrackForCapacity();

private:
    struct Track {
        Sound::Id id;
        double startTime;
        bool isExempt;
    };
    std::vector<Track> tracks_; // in the order of their start
};
