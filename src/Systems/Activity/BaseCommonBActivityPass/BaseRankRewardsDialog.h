#pragma once

#include "src/Systems/Activity/BaseCommonBActivityPass/PassMailDialog.h"

/// Pays the prize of the player's final place on a pass's leaderboard.
class BaseRankRewardsDialog : public PassMailDialog {
public:
    BaseRankRewardsDialog(const std::string& activityName, const Value& data);

    /// "3rd place", from the mail's `pass_rank_place`.
    static std::string placeOf(const Value& mail);
};
