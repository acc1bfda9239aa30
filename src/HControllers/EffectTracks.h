#pragma once

#include "engine/audio/Sound.h"

#include <vector>

/// Tracks the playing sound effects, to keep their number within what an ear can tell apart.
class EffectTracks {
public:
    /// An exempt effect is stopped to make room only when all effects are exempt.
    void addActiveTrack(Sound::Id id, bool isExempt);
    void removeActiveTrack(Sound::Id id);
    void clear() { tracks_.clear(); }
    int getActiveTrackCount() const { return static_cast<int>(tracks_.size()); }

    /// Forgets what does not play now, and loops that nobody counts any more after half a minute.
    void cleanupExpiredTracks();
    bool shouldReleaseTrackBeforePlay() const;
    /// Stops the oldest effect. Returns false when there is none.
    bool releaseOneTrackForCapacity();

private:
    struct Track {
        Sound::Id id;
        double startTime;
        bool isExempt;
    };
    std::vector<Track> tracks_; // in the order of their start
};
