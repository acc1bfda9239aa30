/*
 * Takes the wild reels from the spin's result: it swaps in their strips and marks a boosted reel
 * until that reel has landed.
 */
#include "src/Themes/Grimvale/Managers/FreeBoardManager.h"

#include "src/Themes/GrimvaleScenery/FreeStrips.h"

namespace grimvale {

void FreeBoardManager::handleSpinResult(const Value& reply)
{
    // A mark left from the last spin must go before this result can set a new one.
    boosted_.endWildReel();
    MoonBoard::handleSpinResult(reply);
    Value info = slotDataManager.getRetData()["theme_info"];
    if (info["wild_reel_list"]) resetCurrentReels(freeStrips(reelConfig(), info["wild_reel_list"]));
    Value extra = info["gm_special_wild_reel"]; // of games that are played with the booster
    // The reply counts from 0 and the mark from 1, so 0 marks reel 1; a negative number marks
    // none.
    if (extra.isNumber() && extra.number() >= 0) boosted_.showWildReel(static_cast<int>(extra.integer()) + 1);
}

void FreeBoardManager::onReelFallBottomHandler(int col, bool is_fast)
{
    MoonBoard::onReelFallBottomHandler(col, is_fast);
    if (col == boosted_.wildReel()) boosted_.endWildReel(0.1);
}

void FreeBoardManager::onDestroy()
{
    boosted_.endWildReel();
    MoonBoard::onDestroy();
}

} // namespace grimvale
