#pragma once

#include "src/Systems/Activity/Boards/Dialogs/GameDialog.h"
#include "src/Systems/CommonRewards/Prize.h"

class LuckyLumoController;

/// Shows what the player has won in the raffle, and collects it at a tap. Left alone, the prizes go on
/// waiting.
class LuckyLumoCollectDialog : public GameDialog {
public:
    using Request = std::function<void(Once<Prize> answered)>;

    /// Of the completed mission with this number, or without it of all. Null when no prize waits.
    static std::shared_ptr<CreatorNode> ofMissions(LuckyLumoController& raffle, const Value& number);
    static std::shared_ptr<CreatorNode> ofDraws(LuckyLumoController& raffle);
    /// Of an ended raffle: "mission_prize" or "raffle_prize".
    static std::shared_ptr<CreatorNode> ofMail(LuckyLumoController& raffle, const std::string& prize_type);

    LuckyLumoCollectDialog(MiniGameController& raffle, std::string_view title, const Rewards& rewards,
                           Request request, const Value& data = {});

private:
    void onShow() override;
    void collect();

    Request request_;
};
