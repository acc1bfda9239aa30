/*
 * Keeps the spin counter in line with the free games. Before it is shown it gets the look of the
 * free type and its numbers; afterwards each spin's start refreshes the numbers.
 */
#include "src/Themes/Grimvale/Managers/FreeCounterManager.h"

#include "src/Themes/Grimvale/FreeGame.h"
#include "src/Themes/GrimvaleScenery/ThemeHost.h"

namespace grimvale {

BaseThemeModule::EventMap FreeCounterManager::getExtraEventMap()
{
    constexpr int kAfterRequest = 2000; // the request has lowered the spins that are left
    return {on(SlotCommonEvents::START_SPIN, &FreeCounterManager::onStartSpin, kAfterRequest)};
}

void FreeCounterManager::onInit()
{
    counter_ = addScenery<FreeSpinCounter>();
}

void FreeCounterManager::prepare(const Value& freeGame, bool isBeforeEntrance)
{
    int type = typeOf(freeGame);
    Value spins = freeGame["free_spins"];
    // Each number stands in for the other if that is missing: free_spins 8 without a total gives 8
    // of 8, and a total of 10 without free_spins gives 10 of 10.
    auto total = static_cast<int>(freeGame["free_spin_total"].integer(spins.integer()));
    auto left = static_cast<int>(spins.integer(total));
    counter_->updateImageAndFontByFgType(type, isBeforeEntrance);
    counter_->refershFreeLabelsCount(left, total);
    counter_->fitLabels(total, type);
}

void FreeCounterManager::showFreeGames(const Value& freeGame, bool isTransition)
{
    prepare(freeGame, isTransition);
    counter_->setFreeSceneShowState(isTransition);
}

void FreeCounterManager::onStartSpin()
{
    // Paid spins raise the same event, and they must leave the counter alone.
    if (slotDataManager.getFreeGameState())
        counter_->refershFreeLabelsCount(slotDataManager.getFreeSpinLeftTimes(),
                                         slotDataManager.getFreeSpinTotal());
}

} // namespace grimvale
