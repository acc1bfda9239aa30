/*
 * Plays back a slot result that is fixed before the dialog opens. onShow sets all reels rolling
 * and stops the first; each landing then calls stopReel for the next, and after the third
 * showResult names the win and closes the dialog. The symbols and the win are read separately from
 * slot_, and nothing here compares them.
 */
#include "src/Systems/Activity/Activities/XmasMiniGame2025/XmasSlotDialog.h"

#include "engine/core/Text.h"
#include "engine/draw/Sprite.h"
#include "rules/XmasMiniGame2025/PusherCoins.h"
#include "src/Common/Counted.h"
#include "src/Systems/Activity/Activities/XmasMiniGame2025/XmasActConfig.h"
#include "src/Systems/Activity/Boards/Dialogs/GameNoticeDialog.h"

namespace {

/// By PusherCoins::Slot.
constexpr const char* kSlotResults[] = {"NO LUCK!",      "2 GIANT COINS!",   "3 LONG PUSHES!",
                                        "A COIN TOWER!", "5 WALLED PUSHES!", "10 MORE COINS!"};

} // namespace

XmasSlotDialog::XmasSlotDialog(MiniGameController& played, const Value& data)
    : GameDialog(played, played.getUiPath("slot"), data), slot_(data["slot"].deepCopy())
{
    auto draw = [this](Node& cell, int symbol) {
        auto& picture =
            cell.add(std::make_shared<Sprite>(game.getPicturePath(format("slot_%d.png", symbol))));
        BoardKit::fitInto(picture, XmasActConfig::kReelCell - 14);
    };
    for (int reel = 1; reel <= 3; ++reel) {
        Size cell{XmasActConfig::kReelCell, XmasActConfig::kReelCell};
        // Only the first symbol of the list differs between the reels: reel 2 gets 2, 1, 4, 2, 5,
        // 3. The stored pointers do not own the reels, which belong to the node tree.
        reels_.push_back(&root()
                              .need(format("reel_%d", reel))
                              .add(std::make_shared<BaseReel>(cell, std::vector{reel, 1, 4, 2, 5, 3}, draw)));
    }
}

std::shared_ptr<CreatorNode> XmasSlotDialog::offerAnother(MiniGameController& played)
{
    std::string text = counted("Roll the reels once more for {} chip(s)?",
                               played.state()["one_more_slot"]["chips"].number());
    return std::make_shared<GameNoticeDialog>(
        played, GameNoticeDialog::Notice{
                    "ONE MORE?", played.getPicturePath("slot_machine.png"), text, {"USE CHIPS", "buy"}});
}

void XmasSlotDialog::onShow()
{
    for (BaseReel* reel : reels_) reel->startSpin();
    stopReel(0);
}

/// The last one keeps the player waiting while a win is possible.
void XmasSlotDialog::stopReel(int reel)
{
    if (reel == std::ssize(reels_)) return showResult();
    if (reel > 0) BoardKit::playSound("pick"); // for the one that has landed
    // reel counts from 0 but the symbols from 1, so this compares the first two symbols before the
    // third reel stops: 4 and 4 make it tense, 4 and 2 do not.
    bool isTense = reel == 2 && slot_["symbols"][1] == slot_["symbols"][2];
    if (isTense) game.createSpine("reelAnti", *reels_[2]);
    reels_[static_cast<size_t>(reel)]->doStopSpin(
        slot_["symbols"][reel + 1].place(PusherCoins::kSlotSymbols).value_or(1),
        reel == 0 ? 0.8
        : isTense ? XmasActConfig::kExtraReelTime
                  : 0.2,
        [this, reel] { stopReel(reel + 1); });
}

void XmasSlotDialog::showResult()
{
    constexpr double kRead = 1.4;
    // The number picks one of the six texts above, 0 to 5, so kSlotSymbols must not grow without a
    // new text there.
    int won = slot_["won"].countUpTo(PusherCoins::kSlotSymbols);
    setText("result", kSlotResults[won]);
    BoardKit::pulse(root().need("result"));
    BoardKit::playSound(won > 0 ? "level" : "miss");
    if (won > 0) {
        constexpr const char* kShown[] = {"", "ultraCoin", "longPush", "coinTower"};
        game.createSpine("congratsEffect", root().need("reel_2"));
        // kShown ends at 3, so the walled pushes and the extra coins, 4 and 5, get only the shared
        // effect.
        if (won <= PusherCoins::CoinTower) game.createSpine(kShown[won], root().need("reel_2"));
    }
    run(sequence(delay(kRead), call([this] { hide(); })));
}
