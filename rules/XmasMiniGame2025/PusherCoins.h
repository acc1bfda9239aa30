#pragma once

#include "engine/core/Value.h"
#include "rules/MiniGame/GameLevels.h"

#include <algorithm>
#include <string_view>

/// The kinds of coins in the coin pusher, for client and server.
enum E_COIN_TYPE {
    STAR = 1,
    STAR_ROSE,
    STAR_MEGA,
    GAIN_CHIPS,
    GAIN_STAR_MEGA,
    GAIN_STAR_MEGA_MULTI,
    GAIN_COIN_RAIN,
    GAIN_SLOT,
    GAIN_COLLECTION,
    COIN_TOWER
};

struct PusherCoins {
    static constexpr int kTypes = 10;
    static constexpr std::string_view E_COIN_NAME[kTypes + 1] = {
        "",           "star_coin",   "rose_coin",         "mega_coin",
        "gem_coin",   "giants_coin", "ultra_giants_coin", "rainfall_coin",
        "bonus_coin", "badge_coin",  "normal_tower"};
    /// 0 for a name that no kind has.
    static int typeOf(std::string_view name)
    {
        auto found = std::ranges::find(E_COIN_NAME, name);
        return found == std::end(E_COIN_NAME) ? 0 : static_cast<int>(found - E_COIN_NAME);
    }

    /// The kinds that the bank keeps, as it shows them.
    static constexpr E_COIN_TYPE kBankTypes[] = {STAR_ROSE, GAIN_COIN_RAIN, GAIN_STAR_MEGA, GAIN_SLOT, STAR};

    /// Nothing for a number that no kind has.
    static std::optional<int> kindOf(const Value& told) { return told.place(kTypes); }

    /// What the mini-slot shows three times when it wins.
    enum Slot { UltraCoin = 1, LongPush, CoinTower, Wall, Coins };
    static constexpr int kSlotSymbols = 5;

    /// The levels of the challenge whose target is reached, collected or not.
    static int reachedLevels(const Value& state) { return GameLevels::reached(state, "points"); }
    /// How strong a shake would be now: 0 before the first mark.
    static int shakeLevel(const Value& state)
    {
        int level = 0;
        for (const Value& mark : state["machine_progress"].list())
            level += state["power"].number() >= mark.number();
        return level;
    }
    /// The server tells that it is too little for a shake.
    static bool lacksPower(const Value& state)
    {
        return state.has("power") && state["power"].number() < state["machine_progress"][1].number();
    }
};
