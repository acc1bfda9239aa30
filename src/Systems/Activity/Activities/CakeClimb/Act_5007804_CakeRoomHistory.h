#pragma once

#include "engine/core/Value.h"

/// What the cake page showed last, kept for the account: the player's {stage, placing, total_token1}. The
/// next visit plays the climb from there.
class Act_5007804_CakeRoomHistory {
public:
    /// Null when there is none for this day of this run, or when it is ahead of `latest`.
    static Value loadCakeRoomHistory(const Value& latest);
    static void saveCakeRoomHistory(const Value& focus);
    static void clearCakeRoomHistory();

    /// Grows with each step of the way up: the stages, then the podium's places.
    static int64_t normalizeRoomStage(const Value& focus);

private:
    static constexpr int VERSION = 1;
};
