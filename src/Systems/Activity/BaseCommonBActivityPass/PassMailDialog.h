#pragma once

#include "src/Systems/Activity/BaseCommonBActivityPass/PassCollectDialog.h"

/// Base of the dialogs that pay one prize of an ended pass's mail. A new day closes them, and so
/// does the news that the prize has been paid, after a reply that never came.
class PassMailDialog : public PassCollectDialog {
protected:
    /// `rewards` are what it shows of the prize that the mail has under `prizeType`.
    PassMailDialog(std::string_view layout, const std::string& activityName, const Rewards& rewards,
                   std::string prizeType, const char* from);

private:
    void sendCollect(Once<Prize> answered) override;

    const int act_id;
    const std::string prize_type;
};
