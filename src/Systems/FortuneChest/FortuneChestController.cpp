/*
 * Follows the player's chest from the spin that wins it to the prize, and keeps the indicator in
 * the theme up to date. The chest itself lives in the DataCenter block; the controller adds only
 * the last spin's progress and two flags. isOffered_ holds back a chest that the player has
 * already been shown, and isAskedFor_ remembers a tap made during a spin. Both the check after a
 * spin and a direct tap end in offer(), which queues the dialog.
 */
#include "src/Systems/FortuneChest/FortuneChestController.h"

#include "engine/core/Asked.h"
#include "rules/FortuneChest/ChestRules.h"
#include "src/Common/Feature.h"
#include "src/Common/RunningTheme.h"
#include "src/Config/ClientRecord.h"
#include "src/Event/AboveReels.h"
#include "src/Event/EventCenter.h"
#include "src/Event/EventNames.h"
#include "src/Model/DataCenter.h"
#include "src/Network/Keeper.h"
#include "src/Ports/FortuneChest.h"
#include "src/SlotGameTheme/core/PlayScene.h"
#include "src/Systems/FortuneChest/ChestIndicator.h"
#include "src/UI/Popup/MayOpen.h"
#include "src/UI/Popup/PopupController.h"

namespace {

constexpr const char* kChestBlock = "user.fortune_chest";

/// 0 when no chest waits.
int waitingQuality()
{
    int64_t quality = DataCenter::get(kChestBlock)["quality"].integer();
    // The clamp keeps an unexpected number from the data within the qualities that have a picture
    // and a lamp box.
    return static_cast<int>(std::clamp<int64_t>(quality, 0, ChestRules::kBestQuality));
}

} // namespace

const Feature<FortuneChestController> fortuneChestFeature;
const KeptBlock chestBlock{"fortune_chest", {.storing = Keeping::Storing::Whole}};

FortuneChestController::FortuneChestController()
{
    on("batch_spin", &FortuneChestController::onSpin);
    on("enter_theme", [this](const Value&) {
        progress_ = 0;
        package_.downloadResource();
    });
    onEvent(EVENTNAMES::ABOVE_REELS::FURNISH, [this](const Value&) {
        if (package_.hasDownloadEnd()) addIndicator();
    });
    onEvent(EVENTNAMES::FORTUNE_CHEST::ON_CHECK_RECIVE_CHEST, [this](const Value&) {
        if (indicator_) indicator_->turn();
        refreshIndicator();
    });
    onEvent(EVENTNAMES::USER::BLOCKS_REFRESHED, [this](const Value&) { refreshIndicator(); });
    Ports::FortuneChest::showWaitingChest.provide(*this, &FortuneChestController::showWaitingChest);
    Ports::FortuneChest::openChest.provide(*this, &FortuneChestController::openChest);
}

void FortuneChestController::reset()
{
    // With isOffered_ down, a chest that still waits counts as new and is offered again.
    isOffered_ = isAskedFor_ = false;
}

std::string FortuneChestController::picture(int64_t quality)
{
    // Quality 0 gives chest_1.png, so the result always names a chest within the range.
    return "commonpics/commonRewards/chest_" +
           std::to_string(std::clamp<int64_t>(quality, 1, ChestRules::kBestQuality)) + ".png";
}

void FortuneChestController::onSpin(const Value& result)
{
    progress_ = result["fortune_chest_progress"].number();
    // A table here means that this spin won a chest, so it has to be offered even if an earlier
    // one was kept.
    if (result["fortune_chest"].isTable()) isOffered_ = false;
}

Value FortuneChestController::checkDisConnectionData() const
{
    return isOffered_ || waitingQuality() == 0 ? Value::table() : DataCenter::get(kChestBlock);
}

// `next` either runs at once, with the result false, or goes to the dialog as its close callback.
// A tap made during the spin skips the mayOpen() check.
bool FortuneChestController::showWaitingChest(const Once<>& next)
{
    // Who may not open it is asked again after the next spin.
    if (checkDisConnectionData().empty() || !(isAskedFor_ || mayOpen(Reason::Prize))) {
        next();
        return false;
    }
    // This stands before offer(), which clears isAskedFor_, and the object lives until the
    // function returns.
    Asked byPlayer(isAskedFor_);
    send_codeInfo_VL(Splunk_Type::ACTION, {{"pid", PID::fortune_chest}, {"bid", 11}, {"aid", 101}});
    offer(next);
    return true;
}

void FortuneChestController::offer(const Once<>& closed)
{
    isOffered_ = true;
    isAskedFor_ = false;
    // "delay" is set on a deep copy, so the stored block stays as it was.
    Value chest = DataCenter::get(kChestBlock).deepCopy();
    chest.set("delay", 0);
    PopupController::getInstance().addDialogToPopupTail("fortune_chest_collect", chest,
                                                        [closed, indicator = indicator_](const Value&) {
                                                            // A chest that is still in the data when the dialog
                                                            // closes was kept. An opened one has been removed by
                                                            // clearChestPrize(), so no trail is shown.
                                                            if (indicator && hasChest())
                                                                indicator->playKeep();
                                                            closed();
                                                        });
}

void FortuneChestController::clearChestPrize()
{
    DataCenter::set(kChestBlock, Value::table());
    progress_ = 0;
    refreshIndicator();
}

// --- The indicator in a slot theme ---

void FortuneChestController::addIndicator()
{
    constexpr int kBehindSidebar = -2; // whose bubbles reach across the screen
    auto* scene = dynamic_cast<PlayScene*>(Stage::shared().scene());
    // An indicator that is still in a running scene is left alone; one from a scene that has ended
    // is replaced.
    if (!scene || (indicator_ && indicator_->isRunning())) return;
    indicator_ = Handle<ChestIndicator>(
        scene->getLayerNode("theme_top")->add(std::make_shared<ChestIndicator>(), kBehindSidebar));
    indicator_->onClick([this] { openChest(); });
    refreshIndicator();
}

void FortuneChestController::refreshIndicator()
{
    if (indicator_) indicator_->showState(waitingQuality(), progress_);
    // The event goes out even when there is no indicator, so other listeners still learn of the
    // change.
    EventCenter::pushEvent(EVENTNAMES::FORTUNE_CHEST::ON_WAITING);
}

bool FortuneChestController::hasChest()
{
    return waitingQuality() > 0;
}

void FortuneChestController::openChest()
{
    if (!hasChest()) return PopupController::getInstance().popupDialogDirectly("fortune_chest_rules");
    auto theme = RunningTheme::get();
    if (theme && theme->isSpinOrFeatureState()) { // the checks after this spin offer it
        // Clearing isOffered_ lets checkDisConnectionData() return the chest again. Without that,
        // a chest kept earlier would be passed over after this spin.
        isOffered_ = false;
        isAskedFor_ = true;
    } else if (!PopupController::getInstance().checkPopupListHasAct("fortune_chest_collect")) {
        offer({});
    }
}
