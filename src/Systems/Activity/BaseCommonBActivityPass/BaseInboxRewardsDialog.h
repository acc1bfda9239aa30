#pragma once

#include "src/Systems/Activity/BaseCommonBActivityPass/PassMailDialog.h"

/// Pays the rewards that the player had reached but not collected when a pass ended.
class BaseInboxRewardsDialog : public PassMailDialog {
public:
    /// `data.prizes_data` is the mail. See also BasePassControl::tryPopLastSeasonUnclaimedPrize.
    BaseInboxRewardsDialog(const std::string& activityName, const Value& data);

private:
    /// Shows a badge for each track that the player had.
    void initPass(const Value& purchase_flag);
};
