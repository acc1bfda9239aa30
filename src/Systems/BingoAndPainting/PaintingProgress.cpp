/*
 * Watches server replies and game events, and tells the rest of the game when the board has moved
 * on. noteRun() starts a new run, tellChange() sends CHANGED to the open dialogs, onCheckSpin()
 * puts a tip in the sidebar for new tiles, and onBackInLobby() chooses a popup. told_ holds the
 * progress last accounted for, so that the same tile is not announced twice.
 */
#include "src/Systems/BingoAndPainting/PaintingProgress.h"

#include "engine/core/Text.h"
#include "src/Common/Feature.h"
#include "src/Common/ServerClock.h"
#include "src/Event/EventCenter.h"
#include "src/Event/EventNames.h"
#include "src/Systems/ActivitySidebar/ActivitySidebarController.h"
#include "src/Systems/ActivitySidebar/SidebarEvents.h"
#include "src/UI/Popup/MayOpen.h"
#include "src/UI/Popup/PopupController.h"

const Feature<PaintingProgress> paintingProgressFeature;

PaintingProgress::PaintingProgress()
{
    using namespace EVENTNAMES::BINGO_AND_PAINTING;
    on("login", [this](const Value&) {
        noteRun();
        // Progress from before the login is taken as known; without this the first spin would
        // announce it as new.
        told_ = BingoAndPaintingControl::getInstance().getTaskProgress();
    });
    for (const char* command : {"keepalive", "enter_lobby", "collect_cash_bonus"})
        on(command, [this](const Value& reply) {
            noteRun();
            // noteRun() goes first, so listeners to CHANGED find the new run already set up.
            if (reply.has("bingo_painting")) tellChange();
        });
    for (const char* event : {ON_BATCH_SPIN, ON_COLLECT_COINS})
        onEvent(event, [this](const Value&) { noteRun(); });
    for (const char* event :
         {ON_RESIGN_SUCCESS, ON_COLLECT_INBOX_REWARD, OPEN_GIFT_BOX, EVENTNAMES::USER::BLOCKS_REFRESHED})
        onEvent(event, [this](const Value&) { tellChange(); });
    onEvent(EVENTNAMES::LOBBY::ON_STAGE_READY, [this](const Value& lobby) {
        if (!lobby["is_login"].boolean()) onBackInLobby();
    });
}

void PaintingProgress::noteRun()
{
    auto& board = BingoAndPaintingControl::getInstance();
    // A player who reaches the level later has his first day then.
    if (!board.isAvailable() || !board.isFirstEnter()) return;
    board.updateSystemEndTs();
    // A new run begins at nothing, so its first tile counts as news.
    told_ = {0, 0};
    EventCenter::pushEvent(EVENTNAMES::SIDEBAR::UPDATE_LOBBY_ICON);
}

void PaintingProgress::tellChange() const
{
    EventCenter::pushEvent(CHANGED);
}

void PaintingProgress::onCheckSpin()
{
    auto& board = BingoAndPaintingControl::getInstance();
    // Exchanged before the availability check, so told_ keeps up even when no tip follows.
    auto before = std::exchange(told_, board.getTaskProgress()), shown = board.getShownProgress();
    if (!board.isAvailable()) return;
    tellChange();
    // Tiles that the board has already shown are no news either: with 4 told before and 6 shown, a
    // count of 6 is silent and 7 gives a tip.
    if (told_.cells <= std::max(before.cells, shown.cells)) return;
    std::string line = told_.lines > std::max(before.lines, shown.lines)
                           ? format("Line %d is complete. Collect its prize!", told_.lines)
                           : "You have uncovered a new piece of the picture!";
    ActivitySidebarController::getInstance().addTips(
        BingoAndPaintingConfig::kName,
        {{"line", line}, {"progress", told_.cells}, {"target", board.getMaxProgress().cells}});
}

/// Prizes that wait come first; missed days are offered when no other popup of the board was there lately.
void PaintingProgress::onBackInLobby()
{
    constexpr double kPause = 3600;
    auto& board = BingoAndPaintingControl::getInstance();
    if (board.needShowAd()) {
        board.setPopupTs();
        return board.openMainDialog();
    }
    // The server time is divided by 1000 to match the popup stamp, so kPause is an hour in
    // seconds.
    double quiet = ServerClock::getNewServerTime() / 1000 - board.getPopupTs();
    // mayOpen() stands last and is asked only when the other conditions hold.
    if (!board.isAvailable() || board.getData()["max_resign_day"].number() <= 0 ||
        !board.checkResignAutoPop() || quiet < kPause || !mayOpen(Reason::Offer, "missed day"))
        return;
    // Noted only once the offer is really made, so a refusal above does not use it up.
    board.setResignAutoPop();
    board.setPopupTs();
    PopupController::getInstance().addDialogToPopupTail(
        board.isNearEnding() ? BingoAndPaintingConfig::kSale : BingoAndPaintingConfig::kResign);
}
