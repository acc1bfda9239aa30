/*
 * Turns an arrived result into stop orders for the reels. onSpinStart saves the fallback symbols,
 * stopWhenFree waits for popups to close, and stop then works out a delay for the columns, hands
 * the symbols to the spin layer and plans the offer of a fast stop. Two things can be pending, the
 * popup wait and that offer, and end cancels both.
 */
#include "src/SlotGameTheme/Managers/BoardStop.h"

#include "engine/core/Clock.h"
#include "engine/core/Log.h"
#include "src/Event/EventCenter.h"
#include "src/Event/EventNames.h"
#include "src/SlotGameTheme/Managers/SlotBoardManager.h"
#include "src/UI/Popup/PopupController.h"

namespace Events = SlotCommonEvents;

namespace {

// Marks the delayed offer, so that end can cancel it by tag.
constexpr int kFastStopTag = 1001;

} // namespace

void BoardStop::onSpinStart()
{
    shownBefore_ = board_.shownItemList();
}

void BoardStop::end()
{
    Scheduler::shared().cancel(popupWait_);
    board_.slotUIManager.cancelDelayCallBack(kFastStopTag);
}

void BoardStop::stopWhenFree()
{
    // Cancelled first, so that repeated calls leave one wait pending and not several.
    Scheduler::shared().cancel(popupWait_);
    if (!PopupController::getInstance().isPopupProcessing()) {
        // Reels that got no stop order would roll for ever.
        if (!errors::guard("stopping the reels", [this] { stop(); }))
            EventCenter::pushEvent(EVENTNAMES::THEME::ALLOW_QUIT_THEME);
        return;
    }
    // Asks again later, until no popup is open. The handle is tested before `this` is used, since
    // the board may be gone by then.
    popupWait_ = Scheduler::shared().after(1, [this, board = Handle<SlotBoardManager>(board_)] {
        if (board) stopWhenFree();
    });
}

void BoardStop::stop()
{
    double elapsed = Clock::now() - board_.slotDataManager.getSpinRequestTime();
    // Guarded by itself: if the hook fails, the reels below still get their stop order.
    errors::guard("onStopBoard", [this] { board_.onStopBoard(); });
    double specialDelay = startSpecialType();
    Value result = board_.slotDataManager.getRetData();
    Value itemList = result["item_list"].isTable() ? result["item_list"] : shownBefore_;
    auto ended = [board = Handle<SlotBoardManager>(board_)] {
        if (board && !board->isDestroyed()) board->onAllReelStop();
    };
    board_.spinLayer->stop(getStopConfig(elapsed, specialDelay), itemList, result["item_list_up"],
                           result["item_list_down"], ended);
    // The offer comes when the least spinning time is over, moved back by the special type's
    // delay.
    offerFastStop(board_.spinConfig_.leastTimeLeft(elapsed) + specialDelay);
}

/// How much longer the reels turn for it.
double BoardStop::startSpecialType()
{
    if (!board_.isSpecialSpin()) return 0;
    Value special = board_.getSpecialTypeData();
    board_.dispatchEvent(Events::SPECIAL_TYPE::START, special);
    return special["delay"].number();
}

std::vector<std::pair<int, ColumnStopConfig>> BoardStop::getStopConfig(double elapsed, double delay)
{
    double speed = ReelSpinConfig::speedFactor();
    bool isTurbo = board_.slotDataManager.getIsTurbo();
    Value theme_info = board_.slotDataManager.getRetData()["theme_info"];
    std::vector<std::pair<int, ColumnStopConfig>> orders;
    for (int col = 1; col <= board_.spinLayer->columnCount(); ++col) {
        // The delay adds up, so a column in suspense also holds back those after it. With a start
        // of 0, speed 1 and 2 each for columns 3 and 4, columns 1 to 5 get 0, 0, 2, 4, 4.
        if (board_.hasReelAnticipation(col)) delay += board_.getReelAnticipationDelay(col) / speed;
        ColumnStopConfig usual = board_.spinConfig_.stop(col, elapsed, delay, speed, isTurbo);
        orders.push_back({col, board_.getSpinColStopAction(usual, theme_info, col)});
    }
    return orders;
}

/// To the player; auto spin takes it by itself.
void BoardStop::offerFastStop(double delay)
{
    bool isAuto = board_.slotDataManager.isAutoSpin();
    // Auto spin goes on even where canFastStop is off; that flag only governs the offer to the
    // player.
    if (!isAuto && !board_.canFastStop) return;
    auto offer = [this, isAuto] { isAuto ? fastStop(false) : board_.dispatchEvent(Events::ALLOW_FAST_STOP); };
    board_.delayCallBack(delay, offer, kFastStopTag);
}

void BoardStop::fastStop(bool is_force)
{
    // Suspense ends first, as its symbols and sounds belong to columns that are about to be
    // hurried.
    board_.anticipation_.clearAnticipation();
    board_.dispatchEvent(Events::ON_FAST_STOP);
    board_.spinLayer->fastStopByEachReel(is_force);
}
