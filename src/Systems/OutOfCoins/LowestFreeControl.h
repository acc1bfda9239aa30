#pragma once

#include "engine/core/Singles.h"
#include "src/Systems/CommonRewards/Claim.h"

/// Asks the server for the last help of a player without coins: free coins, or a turn of the wheel.
class LowestFreeControl : public Controller, public Single<LowestFreeControl> {
public:
    LowestFreeControl();
    /// Whether the server would give free coins to a player who can still pay the smallest bet.
    bool areFreeCoinsDue() const { return areFreeCoinsDue_; }

    /// Both callbacks are those of Claim::send.
    void collectFreeCoins(Once<Prize> answered);
    /// The player's coins are the stake: they are gone when the reply has a `wheel_res`.
    void spinWheel(Once<Prize> answered);

    /// Lets the running theme play the `spin_res` that the wheel has won.
    void playFreeSpin(const Value& spin);
    /// True from playFreeSpin() until the reels move.
    bool isFreeSpinDue() const { return !freeSpin_.expired(); }

private:
    static void takeStake(const Value& reply);
    static Value readCoins(const Value& reply);
    void noteDue(const Value& reply);

    bool areFreeCoinsDue_ = false;
    Claim request_{*this, "get_lowest_free_spin_coins", takeStake, Refusal::usual, readCoins};
    std::weak_ptr<Balance::Hold> freeSpin_;
};
