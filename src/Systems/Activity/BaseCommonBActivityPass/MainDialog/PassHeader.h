#pragma once

#include "engine/text/Label.h"
#include "engine/widgets/Gauge.h"
#include "src/Systems/Activity/BaseCommonBActivityPass/MainDialog/PassProgress.h"

/// The bar of tokens in the pass's main dialog, with the level or the coins that it leads to.
class PassHeader {
public:
    /// `state` is the dialog's copy of the pass's state.
    PassHeader(Node& mp_node, const Value& state);

    /// Also ends a growth that is playing.
    void refreshTokenProgress(const PassProgress& shown);
    /// Fills the bar once for each level and each level of the box gained, and then up to the state's tokens.
    void grow(const PassProgress& shown, std::function<void()> boxLevelGained, std::function<void()> done);

    const Node& rewardMarker() const { return r_reward; }

private:
    void showLevel(int level, double token);
    void showTokens(double token, double target);
    void showTotalIfFull(double piggy);
    void fill(int level, double from, double to);
    void playProgressUpAni();

    const Value& state_;
    Node &progress_node, &count_node, &r_reward;
    Gauge& bar;
    Label& lbl;
};
