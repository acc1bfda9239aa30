/*
 * Plays a lock's animations and lifts the bet to one at which an entry is open.
 */
#include "src/Systems/CommonUI/Theme_Board_BaseConfig.h"

#include "engine/skeleton/Skeleton.h"
#include "src/SlotGameTheme/core/BaseSlotControl.h"

#include <algorithm>

void Theme_Board_BaseConfig::showLock(Skeleton& lock, bool isLocked, bool wasLocked)
{
    lock.setVisible(isLocked || wasLocked);
    if (isLocked == wasLocked) return lock.play("suo_jingzhen", true);
    lock.play(isLocked ? "suo_idle" : "suo_bao", false);
    if (isLocked) lock.queue("suo_jingzhen", true);
}

void Theme_Board_BaseConfig::raiseBet(BaseSlotControl& theme_ctl) const
{
    const SlotBets::List& bets = theme_ctl.getBetList();
    if (bets.empty()) return;
    // The search leaves out the last bet, so with no match it ends on that one, and the
    // dereference is valid.
    double wanted =
        *std::find_if(bets.begin(), bets.end() - 1, [this](double bet) { return getProgress(bet) >= 0; });
    if (theme_ctl.getCurBet() < wanted) theme_ctl.setCurBet(wanted);
}
