#pragma once

#include "src/Systems/CommonRewards/Prize.h"

/// What the server has paid for one advert. What is not flown is credited when it is dropped.
struct AdReward {
    AdReward() = default;
    explicit AdReward(const Prize& paid) : prize(paid), stepPrize(paid.nested("accumulate_reward")) {}

    /// The booster has doubled it; the amounts already say so.
    bool isDoubled() const { return prize.reply()["double_reward"].exists(); }

    Prize prize;
    Prize stepPrize; // of the accumulated-adverts bar; empty unless a step was reached
};
