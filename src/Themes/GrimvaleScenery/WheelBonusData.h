#pragma once

#include "engine/core/Value.h"

namespace grimvale {

/// What the server decided about the wheel.
struct WheelBonusData {
    int wheelIndex = 1; // the sector, 1 to 10; the first is the grand jackpot
    bool isGrand = false;
    double wheelTotalWin = 0;
    Value broadcast_jp;
    int resultValue = 0; // the picture of what was won
    double angleValue = 0;

    /// Reads the server's `bonus_game` record with the theme's `wheel_config`.
    static WheelBonusData parse(const Value& bonus_game, const Value& wheel_config);
    /// What the Jackpot Boost asks for; `slot_broadcast_jp` serves when the record lacks the list.
    Value buildJpWinData(const Value& slot_broadcast_jp) const;
};

} // namespace grimvale
