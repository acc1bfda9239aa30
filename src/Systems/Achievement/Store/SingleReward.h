#pragma once

#include "engine/scene/Node.h"
#include "rules/Achievement/AchievementDefinitions.h"

/// One item of the token store, around the node's origin: its reward, and a price button that opens the
/// redeem dialog. It is named like the reward, with "item_" before it.
class SingleReward : public Node {
public:
    static constexpr float kHeight = 262;

    explicit SingleReward(const MarketItem& item);

    /// Shows the item as sold out, or its price against the player's tokens.
    void updateState(bool collected);
    /// Whether it can be tapped; `clicked` takes the place of the redeem dialog.
    void setClickable(bool isClickable, std::function<void()> clicked = {});

private:
    void onClicked() const;

    MarketItem item_;
};
