#pragma once

#include "src/Systems/CommonRewards/Rewards.h"
#include "src/UI/CreatorUI/MRControllerBase.h"

#include <optional>

/// Makes a tap on its node open a tip that explains a reward. A layout names the reward in the controller's
/// settings: `item_name` is a descriptor's key, `item_num` its value.
class CommonItemBtn : public MRControllerBase {
public:
    /// Returns the node's CommonItemBtn, attaching one if needed.
    static CommonItemBtn& on(Node& node);
    static void showTip(const Reward& reward);

    void initUI() override { reload(); }
    void reload() override;
    void setReward(const Reward& reward);

private:
    std::optional<Reward> reward_;
};
