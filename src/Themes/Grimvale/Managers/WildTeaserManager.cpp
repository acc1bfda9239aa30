#include "src/Themes/Grimvale/Managers/WildTeaserManager.h"

#include "src/Themes/Grimvale/SymbolKeys.h"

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

void WildTeaserManager::resetReels(bool enabled)
{
    reels_.fill({enabled});
    lastWildReel_ = 0;
}

void WildTeaserManager::stopStackSound()
{
    slotAudioManager.stopMusicByName("Wild_Teaser_FlybyStack");
}

void WildTeaserManager::onStartSpin(const Value& data)
{
    bool isFree = data["board_type"].text() == "free";
    resetReels(!isFree);
    if (isFree) slotAudioManager.playMusicByName("Wild_Teaser_FlybyStack", false, true);
}

void WildTeaserManager::onSymbolRollingUpdate(const Value& data)
{
    constexpr int kTeasing = 4;
    auto col = static_cast<size_t>(data["col"].integer());
    Reel& reel = reels_.at(col - 1);
    if (!SymbolKeys::isWild(static_cast<int>(data["key"].integer()))) {
        reel.run = 0;
    } else if (reel.enabled && ++reel.run == kTeasing) {
        slotAudioManager.playMusicByName("Wild_Teaser_FlybyR" + std::to_string(col));
    }
}

void WildTeaserManager::onSpinResult(const Value& reply)
{
    Value wildReels = reply["list"][1]["theme_info"]["wild_reel_list"]; // the server counts from 0
    if (!slotDataManager.getFreeGameState() || !wildReels) return;
    resetReels(true);
    for (const Value& index : wildReels.list()) {
        reels_.at(static_cast<size_t>(index.integer())) = {};
        lastWildReel_ = std::max(lastWildReel_, static_cast<int>(index.integer()) + 1);
    }
    if (lastWildReel_ == 0) stopStackSound();
}

void WildTeaserManager::onReelStop(const Value& data)
{
    if (data["board_type"].text() == "free" && data["col"].integer() == lastWildReel_) stopStackSound();
}

} // namespace grimvale
