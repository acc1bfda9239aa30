#pragma once

#include "engine/scene/Node.h"
#include "rules/Achievement/AchievementDefinitions.h"
#include "src/Systems/CommonRewards/Prize.h"

class CommonRewardLayout;

/// The panel that drops from the main screen's bar: a track of all private levels, and below it the rewards
/// and benefits of one of them. Its origin is the middle of its upper edge.
class LongProgressNode : public Node {
public:
    LongProgressNode();

    /// Reads the player's level again, and shows it without a selection.
    void showCurrentLevel();
    /// Shows the level that a collect has brought, and pays the rewards of all levels above `levelBefore`.
    void updateLongProgress(int levelBefore, const Prize& prize, std::function<void()> paid);

private:
    void initView();
    void updateTrack();
    void scrollToCurrentLevel();
    void onClickLevelBtn(int level);
    void select(int level);
    void updateCurPrivateBenefits(int level, bool hideFinish = false);
    void updateReward(const PrivateLevel& level, bool hideFinish);
    void updateBenefits(const PrivateLevel& level);
    void showRewardCollected(bool open, bool isAni = false);
    /// Returns the seconds until the coins have landed.
    double flyRewards(int levelBefore, const Prize& prize);

    Node& root_;
    Node& details_;
    std::vector<Node*> level_list, barList; // from level 1; a bar leads on from its level
    CommonRewardLayout* rewardLayout = nullptr;
    int cur_index = 1, selected_index = 0;
};
