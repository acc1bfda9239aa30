#pragma once

#include "engine/widgets/SpriteBar.h"
#include "src/Systems/CommonRewards/Prize.h"
#include "src/Systems/CommonRewards/RewardCell.h"

#include <map>

/// The bar of the day's adverts, with a prize at three of its ten steps. It is 600 x 190 around its origin.
class AccumulateNode : public Node {
public:
    /// The owner's turn before a step's prize is paid, which `collect` does.
    using BeforeCollect = std::function<void(int step, const Once<>& collect)>;

    explicit AccumulateNode(BeforeCollect before_collect_reward);

    /// Moves the bar to the day's count, pays the prize when that is a step, and calls `ended`.
    void updateProgress(const Prize& stepPrize, const Once<>& ended);
    /// What holds the prize of a step.
    Node& prizeNode(int step) const { return reward_list_.at(step).node->need("prize_node"); }
    /// Makes the step show what the server has paid for it, which the booster has doubled.
    void updateDoubleRewardNumber(int step, const Rewards& paid);

private:
    struct Bubble {
        Node* node = nullptr;
        RewardCell* cell = nullptr; // null when the server names no prize
    };
    void moveBar(int count, double seconds);
    void showAccReward(int step, const Prize& prize, const Once<>& ended);
    void resetSingleReward(int step, double seconds);

    BeforeCollect before_collect_reward_;
    Node& root_;
    std::map<int, Bubble> reward_list_; // by step
    int cur_progress_ = 0;
};
