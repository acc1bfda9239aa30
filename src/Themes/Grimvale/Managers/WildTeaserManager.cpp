/*
 * Passes the bus events of a spin on to the teaser: its start with the board type, the symbols
 * rolling by, the wild reels from the reply, and the stops of free-game reels.
 */
#include "src/Themes/Grimvale/Managers/WildTeaserManager.h"

namespace grimvale {

BaseThemeModule::EventMap WildTeaserManager::getExtraEventMap()
{
    using Self = WildTeaserManager;
    return {
        on(SlotCommonEvents::START_SPIN, &Self::onStartSpin),
        on(SlotCommonEvents::ON_SYMBOL_ROLLING_UPDATE, &Self::onSymbolRollingUpdate),
        on(SlotCommonEvents::ON_SPIN_RESULT, &Self::onSpinResult),
        on(SlotCommonEvents::ON_REEL_STOP, &Self::onReelStop),
    };
}

void WildTeaserManager::onStartSpin(const Value& data)
{
    teaser_.onSpinStart(data["board_type"].text() == "free");
}

void WildTeaserManager::onSymbolRollingUpdate(const Value& data)
{
    teaser_.onSymbol(static_cast<int>(data["col"].integer()), static_cast<int>(data["key"].integer()));
}

void WildTeaserManager::onSpinResult(const Value& reply)
{
    Value wildReels = reply["list"][1]["theme_info"]["wild_reel_list"];
    // Both conditions must hold: a base-game reply, or one without the list, leaves the teaser as
    // it is.
    if (slotDataManager.getFreeGameState() && wildReels) teaser_.onWildReels(wildReels);
}

void WildTeaserManager::onReelStop(const Value& data)
{
    if (data["board_type"].text() == "free") teaser_.onReelStop(static_cast<int>(data["col"].integer()));
}

} // namespace grimvale
