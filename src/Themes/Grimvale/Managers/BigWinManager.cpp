/*
 * Plays the howl for a big win and lets the waiting step go on once it has ended.
 */
#include "src/Themes/Grimvale/Managers/BigWinManager.h"

namespace grimvale {

namespace {

constexpr int kFinishTag = 1200203;

} // namespace

BaseThemeModule::EventMap BigWinManager::getExtraEventMap()
{
    return {on(SlotCommonEvents::BEHAVIOR_STEP::BIG_WIN_EFFECT, &BigWinManager::onBigWinEffect)};
}

void BigWinManager::onBigWinEffect(const Value& data)
{
    double wait = data["delay"].number();
    // Drops a finish still pending from an earlier event, so that its callback can't come during
    // this one.
    slotUIManager.cancelDelayCallBack(kFinishTag);
    delayCallBack(wait, [this] {
        howl_.play();
        howl_.shakeReels();
    });
    delayCallBack(
        wait + BigWinHowl::kTime, [callback = data["callback"]] { callback(); }, kFinishTag);
}

void BigWinManager::onDestroy()
{
    // No finish may fire after the module is gone.
    slotUIManager.cancelDelayCallBack(kFinishTag);
}

} // namespace grimvale
