#pragma once

#include "src/Systems/Activity/Boards/Dialogs/GameDialog.h"
#include "src/Systems/CommonRewards/Prize.h"

class FishingFrenzyController;

/// Shows prizes that wait for the player, and asks for them when he taps COLLECT. Its result is true once
/// they were paid.
class FishingPrizeDialog : public GameDialog {
public:
    using Request = std::function<void(Once<Prize> answered)>;

    /// The finished levels of the round so far.
    static std::shared_ptr<CreatorNode> collectLevels(FishingFrenzyController& game);
    /// The last level, with all that is left of the round.
    static std::shared_ptr<CreatorNode> finishRound(FishingFrenzyController& game);
    /// The rewards of a descriptor, with the game's own pictures for its charges.
    static Rewards described(const Value& descriptor);

    FishingPrizeDialog(MiniGameController& played, const std::string& title, const Value& descriptor,
                       const char* sound, Request request);

private:
    void collect();

    const char* sound_;
    Request request_;
};
