/*
 * Shows how the present bet stands against the round's two boost lines, by a bar, a lock, a
 * multiplier and the bananas for each size of win. onThemeBetChange redraws it all, once on
 * construction and again on either bet event. The lines are copied when the row is built and stay
 * the same for its life.
 */
#include "src/Systems/BigGuyClash/BigGuyClashThemeBetBoard.h"

#include "engine/skeleton/Skeleton.h"
#include "engine/text/Label.h"
#include "src/Event/EventCenter.h"
#include "src/Event/EventNames.h"
#include "src/SlotGameTheme/core/SlotDataManager.h"
#include "src/Systems/BigGuyClash/BigGuyClashControl.h"
#include "src/Systems/BigGuyClash/ClashLook.h"
#include "src/UI/CreatorUITools.h"

BigGuyClashThemeBetBoard::BigGuyClashThemeBetBoard(bool bVIPLounge)
    : lines_(BigGuyClashControl::getInstance().getBoostBet())
{
    CreatorUITools::getInstance().createUi("big_guy_clash/ui/theme_board", *this);
    setName("clash_row");
    need(bVIPLounge ? "normal_node" : "super_node").setVisible(false);
    // Has to be set before the first redraw below, which writes through this pointer.
    progress_ = &need(bVIPLounge ? "super_node.progress_node" : "normal_node.progress_node");
    onThemeBetChange();
    for (const char* event : {EVENTNAMES::THEME::CHANGE_BET, EVENTNAMES::THEME::REFRESH_THEME_BET})
        EventCenter::registerObjectEvent(
            event, [this](const Value&) { onThemeBetChange(); }, *this);
}

bool BigGuyClashThemeBetBoard::isDue() const
{
    return BigGuyClashControl::getInstance().isAvailable();
}

void BigGuyClashThemeBetBoard::onThemeBetChange()
{
    double bet = SlotDataManager::getInstance().getCurBet();
    progress_->need("progress_bar").setSize({static_cast<float>(175 * getProgressPercentage(bet)), 48});
    progress_->need<Label>("bet_1").setText(ClashLook::betText(lines_.lower));
    progress_->need<Label>("bet_2").setText(ClashLook::betText(lines_.upper));

    bool isLocked = bet < lines_.lower;
    // A bet under the lower line still counts as 1 here, so the rows keep the plain bananas while
    // the lock and the grey icon show.
    int multiplier = bet >= lines_.upper ? 2 : 1;
    need("icon_node.icon").setColor(isLocked ? Color{130, 130, 130} : Color{255, 255, 255});
    auto& multi = need<Label>("icon_node.multi_lbl");
    multi.setVisible(!isLocked);
    multi.setText(std::to_string(multiplier) + "X");
    for (int row = 1; row <= 3; ++row) // the huge win first
        need<Label>("content_node.banana_lbl_" + std::to_string(row))
            .setText(std::to_string(ClashRules::kWinBanana[3 - row] * multiplier));
    // An event that leaves the bet as it was does not play the lock again. On the first draw there
    // is no earlier bet, so the lock is given the same state twice and has no change to show.
    if (shownBet_ != bet) {
        bool wasLocked = shownBet_ ? *shownBet_ < lines_.lower : isLocked;
        Theme_Board_BaseConfig::showLock(need<Skeleton>("lock_spine"), isLocked, wasLocked);
    }
    shownBet_ = bet;
}

/// Each line marks a third of the bar, and the upper one fills it.
double BigGuyClashThemeBetBoard::getProgressPercentage(double bet) const
{
    // With lines at 100 and 300, a bet of 50 gives 1/6, 100 gives 1/3 and 200 gives 1/2; just
    // under 300 it nears 2/3, then jumps to 1. Testing the upper line first also keeps two equal
    // lines from dividing by zero.
    if (bet >= lines_.upper) return 1;
    if (bet < lines_.lower) return bet / lines_.lower / 3;
    return (1 + (bet - lines_.lower) / (lines_.upper - lines_.lower)) / 3;
}
