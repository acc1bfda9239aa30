/*
 * Builds one dialog for two occasions that differ in title, rewards, sound and request. COLLECT
 * sends the stored request; an accepted answer sets the result, plays the sound and lets the
 * prizes fly, after which the dialog hides. The rewards on show come from the descriptor given
 * beforehand, while those that fly come from the reply.
 */
#include "src/Systems/Activity/Activities/FishingFrenzy/FishingPrizeDialog.h"

#include "src/Systems/Activity/Activities/FishingFrenzy/FishingFrenzyController.h"
#include "src/Systems/CommonRewards/CommonRewardLayout.h"
#include "src/UI/UICommonButton.h"

std::shared_ptr<CreatorNode> FishingPrizeDialog::collectLevels(FishingFrenzyController& game)
{
    return std::make_shared<FishingPrizeDialog>(
        game, "TODAY'S CATCH", game.getPassCollectAll(), "level",
        [&game](Once<Prize> answered) { game.sendPassCollectAll(std::move(answered)); });
}

std::shared_ptr<CreatorNode> FishingPrizeDialog::finishRound(FishingFrenzyController& game)
{
    return std::make_shared<FishingPrizeDialog>(
        game, "GRAND PRIZE!", game.getRoundReward(), "round",
        [&game](Once<Prize> answered) { game.sendResetGame(std::move(answered)); });
}

Rewards FishingPrizeDialog::described(const Value& descriptor)
{
    Rewards rewards = Rewards::described(descriptor);
    for (Reward& reward : rewards) // "act_wild_2" is "5003802_wild_2"
        if (reward.kind == RewardKind::GameItem)
            reward.variant =
                std::to_string(FishingFrenzyController::ACTIVITY_TYPE) + reward.variant.substr(3);
    return rewards;
}

// The sound is kept as a bare pointer until the answer comes, so it must outlive the dialog, as
// the string literals passed above do.
FishingPrizeDialog::FishingPrizeDialog(MiniGameController& played, const std::string& title,
                                       const Value& descriptor, const char* sound, Request request)
    : GameDialog(played, "game_boards/ui/prize", {}), sound_(sound), request_(std::move(request))
{
    setText("title", title);
    CommonRewardLayout::fill(root().need("items"), described(descriptor),
                             {.cell = {.size = 150}, .maxWidth = 560, .maxScale = 1.35f});
    UICommonButton::create(root().need("collect_node"), {"COLLECT", [this] { collect(); }});
    root().need("rays").run(forever(rotateBy(12, 360)));
}

void FishingPrizeDialog::collect()
{
    root().need<Button>("collect_node.btn").setEnabled(false);
    // The answer may come when the dialog is gone or already closing, and then it must not touch
    // the nodes. A refusal hides the dialog without setting the result.
    auto ended = [self = Handle<Node>(*this), this](const Prize& prize) {
        if (!self || isHiding()) return;
        if (prize.isRefused()) return hide();
        setResult(true);
        BoardKit::playSound(sound_);
        prize.flyFrom(root().need("items"), [this] { hide(); },
                      {.chain = {.from = "act_" + std::to_string(activityID)}});
    };
    request_({ended, [ended] { ended({}); }});
}
