/*
 * Builds the same prize dialog from three sources: completed missions, won draws and the mail of
 * an ended raffle. Each factory gathers the waiting entries, returns null when it finds nothing,
 * and passes the constructor a merged sum of rewards with a closure that sends the matching
 * request. collect() knows nothing of the source: it runs the closure and acts on the answer, so a
 * further source needs just another factory.
 */
#include "src/Systems/Activity/Activities/LuckyLumo/LuckyLumoCollectDialog.h"

#include "src/Systems/Activity/Activities/LuckyLumo/LuckyLumoController.h"
#include "src/Systems/CommonRewards/CommonRewardLayout.h"
#include "src/UI/ActionTools.h"
#include "src/UI/UICommonButton.h"

std::shared_ptr<CreatorNode> LuckyLumoCollectDialog::ofMissions(LuckyLumoController& raffle,
                                                                const Value& number)
{
    auto waiting = raffle.getMissions().complete_mission;
    // Without a number nothing is filtered out, so the dialog and the request both cover all
    // completed missions.
    if (number)
        std::erase_if(waiting, [number](const Value& mission) { return mission["number"] != number; });
    if (waiting.empty()) return nullptr;
    return std::make_shared<LuckyLumoCollectDialog>(
        raffle, number ? "MISSION DONE!" : "MISSIONS DONE!", LuckyLumoController::mergeRewardsConfig(waiting),
        [&raffle, number](Once<Prize> answered) { raffle.sendCollectSavedRewards(number, answered); });
}

std::shared_ptr<CreatorNode> LuckyLumoCollectDialog::ofDraws(LuckyLumoController& raffle)
{
    std::vector<Value> won;
    std::string title = "YOU HAVE WON!";
    for (const Value& prize : raffle.state()["raffle_prize"].list()) {
        won.push_back(prize);
        // One grand prize sets the title for the whole sum: minor, grand, minor still gives "GRAND
        // PRIZE!".
        if (prize["prize_type"] == "grand") title = "GRAND PRIZE!";
    }
    if (won.empty()) return nullptr;
    return std::make_shared<LuckyLumoCollectDialog>(
        raffle, title, LuckyLumoController::mergeRewardsConfig(won),
        [&raffle](Once<Prize> answered) { raffle.sendCollectRafflePrize(answered); });
}

std::shared_ptr<CreatorNode> LuckyLumoCollectDialog::ofMail(LuckyLumoController& raffle,
                                                            const std::string& prize_type)
{
    Value mail = raffle.getMailData();
    if (!mail.has(prize_type)) return nullptr;
    return std::make_shared<LuckyLumoCollectDialog>(
        raffle, prize_type == "raffle_prize" ? "YOU HAVE WON!" : "MISSIONS DONE!",
        LuckyLumoController::mergeRewardsConfig2(mail[prize_type]),
        [&raffle, prize_type](Once<Prize> answered) {
            raffle.requestCollectInboxReward(std::move(answered), prize_type);
        },
        Value{{"ignore_left_time", true}});
}

LuckyLumoCollectDialog::LuckyLumoCollectDialog(MiniGameController& raffle, std::string_view title,
                                               const Rewards& rewards, Request request, const Value& data)
    : GameDialog(raffle, "game_boards/ui/prize", data), request_(std::move(request))
{
    setText("title", title);
    CommonRewardLayout::fill(root().need("items"), rewards,
                             {.cell = {.size = 150}, .maxWidth = 560, .maxScale = 1.35f});
    UICommonButton::create(root().need("collect_node"), {"COLLECT", [this] { collect(); }});
    root().need("rays").run(forever(rotateBy(12, 360)));
}

void LuckyLumoCollectDialog::onShow()
{
    BoardKit::playSound("round");
    ActionTools::scaleShow(root().need("items"), 0.2);
}

/// Refused means that the prize is gone: an earlier request has brought it. Without a reply, what is still
/// there can be collected on the raffle's page.
void LuckyLumoCollectDialog::collect()
{
    // The button is not enabled again, so a second tap can't send the request twice. Every answer
    // handled below ends in hiding the dialog.
    root().need<Button>("collect_node.btn").setEnabled(false);
    // The answer may come when the dialog is already gone, so the callbacks hold a handle and test
    // it before they touch a node.
    Handle<LuckyLumoCollectDialog> self(*this);
    request_({[self](const Prize& prize) {
                  if (!self) return;
                  if (prize.isRefused()) return self->hide();
                  // The dialog hides after the flight, not before, because the rewards start from
                  // its own "items" node.
                  prize.flyFrom(self->root().need("items"), [self] {
                      if (self) self->hide();
                  });
              },
              [self] {
                  if (self) self->hide();
              }});
}
