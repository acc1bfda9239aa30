#pragma once

#include "engine/draw/Sprite.h"
#include "engine/text/Label.h"
#include "src/Systems/CommonRewards/Rewards.h"

/// Shows one reward of any kind: its picture, and the amount below. It is named like the reward.
class RewardCell : public Node {
public:
    struct Style {
        float size = 148; // of its square box
        float icon_scale = 1, num_scale = 1;
        Color outline_color = {40, 14, 70};
        bool isPlus = false;          // "+20"
        bool common_item_btn = false; // a tap on the picture explains the reward
        /// Builds what lies behind the reward, around the node's origin: a package's own frame.
        std::function<void(Node& behind)> decorate = {};
    };

    RewardCell(const Reward& reward, const Style& style);

    const Reward& reward() const { return reward_; }
    void setData(double amount);

    Sprite& icon;
    Label& num;

private:
    Reward reward_;
    bool isPlus_;
};
