#pragma once

#include "engine/core/Singles.h"
#include "src/Common/Once.h"
#include "src/Network/Controller.h"

#include <optional>
#include <set>
#include <vector>

/// Leads a player who cannot pay the bet through a chain of popups, one after the other: a sale, what brings
/// free coins, and at the end free coins for nothing, or their wheel. A purchase ends it.
class DialogControl : public Controller, public Single<DialogControl> {
public:
    DialogControl();
    /// A running chain then ends with its open popup.
    void reset() override;

    /// Starts the chain unless one runs. Without the theme's `minBet` it has no wheel.
    void outOfCoins(std::optional<double> minBet = {});
    bool isInProcess() const { return inProcess_; }
    /// Lets the popup "lowest_free" follow the wheel, with these fields in its data.
    void setLowestFreeSpinCoins(const Value& marker);
    /// Whether the player is in the group that sees the starter pack and the advert booster first.
    bool isABTest() const;

private:
    enum class Step {
        // The sales
        StarterPack,
        DoubleAdRewards,
        OutOfCoins,
        HotDeal,
        Store,
        // The help
        CommunityPop,
        AdFreeCoins,
        LowestFreeWheel,
        LowestFree
    };

    using Steps = std::vector<std::pair<Step, void (DialogControl::*)()>>;
    Steps stepsInTurn() const;
    void keepOneSale();
    void handleOutOfCoins();
    void goOnPlaying();
    void stop();
    /// A popup's close callback, which does nothing once its chain has ended. A dropped one ends the chain.
    Once<Value> whenClosed(std::function<void(const Value& result)> closed);
    Once<Value> continuation();

    void starter_pack();
    void double_ad_rewards();
    void out_of_coins();
    void hot_deal();
    void store();
    void community_pop();
    void goOnWhenPaid(const Once<Value>& next);
    void ad_free_coins();
    void lowest_free_wheel();
    void lowest_free();

    std::set<Step> rets_; // the pending steps
    Value lowestFreeMarker_;
    std::optional<double> minBet_;
    bool inProcess_ = false;
    int chainNumber_ = 0;
};
