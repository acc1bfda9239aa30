/*
 * Leads into free games and out of them again, with a popup at each turn. playWon() waits for the
 * theme's announcement and then shows either the start or the popup for additional games;
 * playCollect() pauses, shows the total and returns to the base board. Each path ends by passing
 * control to `next`, which lets the list of steps go on.
 */
#include "src/SlotGameTheme/OlderBase/ThemeBaseFreeControl.h"

#include "engine/scene/Crossfade.h"
#include "src/SlotGameTheme/OlderBase/ThemeBaseViewControl.h"

void ThemeBaseFreeControl::playWon(const Once<>& next)
{
    // Both are read before the wait and captured, so the announcement and the popup go by the same
    // state.
    bool isResume = needStartFreePop(), isMore = theme().checkIsShowFreeSpinBoard();
    const char* enterType = isResume ? "" : isMore ? "more_free_spin" : "free_spin";
    theme().laterCallBack(theme().playFreeSpinItemAnimation(enterType), [this, next, isResume, isMore] {
        isMore ? showMore(next) : showStart(next, isResume);
    });
}

/// In the theme of a prize the games begin at once.
void ThemeBaseFreeControl::showStart(const Once<>& next, bool isResume)
{
    // Only this enters the free games, so the theme's start popup has to call changeLayer_event.
    auto begin = [this, isResume] {
        Crossfade::cut();
        theme().enterFreeSpin(isResume);
    };
    if (data().isRewardTheme()) {
        begin();
        return next();
    }
    playStartFreeSpinDialog({.enter_event = [this] { dealMusic_PlayFSEnterMusic(); },
                             .click_event = [this] { dealMusic_PlayFSEnterClickMusic(); },
                             .changeLayer_event = begin,
                             .end_event = next,
                             .numbers = {{"win_spins", data().getFreeSpinTotal()}}});
}

void ThemeBaseFreeControl::showMore(const Once<>& next)
{
    playMoreFreeSpinDialog({.enter_event = [this] { dealMusic_PlayFSMoreMusic(); },
                            .end_event = next,
                            .numbers = {{"win_spins", data().getFreeGameData()["free_spins"]}}});
}

void ThemeBaseFreeControl::playCollect(const Once<>& next)
{
    constexpr double kPause = 1;
    // The base board is back before `next` runs, so the following steps no longer see the free
    // one.
    auto over = theme().whilePlayed([this, next] {
        Crossfade::cut();
        theme().hideFreeSpinNode();
        next();
    });
    theme().laterCallBack(kPause, [this, end = Once<>(over, over)] {
        playCollectFreeSpinDialog({.enter_event = [this] { dealMusic_PlayFSCollectMusic(); },
                                   .click_event = [this] { dealMusic_PlayFSCollectClickMusic(); },
                                   .end_event = end,
                                   .numbers = {{"win_coins", data().getTotalWin()}}});
    });
}
