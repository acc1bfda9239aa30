#pragma once

#include "src/Systems/Activity/BaseCommonBActivityPass/PassMailDialog.h"

/// Pays the prize of the player's final place on a pass's leaderboard.
class BaseRankRewardsDialog : public PassMailDialog {
public:
    /// `data.prizes_data` is the mail.
    BaseRankRewardsDialog(const std::string& activityName, const Value& data);

    /// Has the cards of a reply shown when the dialog has closed, after those that were added before.
    void addPackDialog(const Value& data, const Once<>& next_callback);

    /// The cells of the mail's `pass_rank`, in their order.
    static Rewards rewardsOf(const Value& mail);
    /// "3rd place", from the mail's `pass_rank_place`.
    static std::string placeOf(const Value& mail);
};
