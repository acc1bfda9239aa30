/*
 * Shows a won prize and pays it when the player collects. The constructor unwraps the parcel into
 * prize_ and lists its rewards, onShow() adds the effects and the sound, and collect() lets the
 * prize fly and hides the dialog afterwards.
 */
#include "src/Systems/Activity/Boards/Dialogs/GamePrizeDialog.h"

#include "engine/core/Text.h"
#include "src/Systems/CommonRewards/CommonRewardLayout.h"
#include "src/Systems/CommonRewards/PrizeParcel.h"
#include "src/UI/ActionTools.h"
#include "src/UI/BackKey.h"
#include "src/UI/UICommonButton.h"

GamePrizeDialog::GamePrizeDialog(MiniGameController& played, const Value& data)
    : GameDialog(played, "game_boards/ui/prize", {{"ignore_left_time", true}}),
      prize_(PrizeParcel::unwrap(data["prize"])), level_(static_cast<int>(data["level"].integer(1)))
{
    setText("title", data["title"].text(level_ == 0 ? "GRAND PRIZE!" : format("LEVEL %d DONE!", level_)));
    Rewards won = prize_.rewards();
    // Added to the displayed copy only; prize_, which collect() pays out, stays as it was.
    if (Reward more = game.wonBesides(); more.amount > 0) won.add(more);
    CommonRewardLayout::fill(root().need("items"), won,
                             {.cell = {.size = 150}, .maxWidth = 560, .maxScale = 1.35f});
    // The back key is tied to this button, since closesOnBack() is false here.
    BackKey::taps(UICommonButton::create(root().need("collect_node"), {"COLLECT", [this] { collect(); }}));
    root().need("rays").run(forever(rotateBy(12, 360)));
}

/// A game may have skeletons for its prizes: one for the round's, one for each four levels, and ribbons for
/// all.
void GamePrizeDialog::onShow()
{
    bool isRound = level_ == 0;
    // Levels 1 to 4 give 1, and level 5 gives (5 + 3) / 4 = 2.
    std::string light = isRound ? "collectRound" : format("collectLevel_%d", (level_ + 3) / 4);
    game.createSpine(light, root(), root().need("hero").position());
    game.createSpine("caidai", root(), root().need("hero").position());
    BoardKit::playSound(isRound ? "round" : "level");
    ActionTools::scaleShow(root().need("items"), 0.2);
}

void GamePrizeDialog::collect()
{
    // Off before the flight starts, so a second tap cannot collect again.
    root().need<Button>("collect_node.btn").setEnabled(false);
    prize_.flyFrom(root().need("items"), [this] { hide(); },
                   {.chain = {.from = "act_" + std::to_string(activityID)}});
}
