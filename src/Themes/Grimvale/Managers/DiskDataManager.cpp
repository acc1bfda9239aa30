/*
 * Turns game events into changes of the counters. CounterPanels draws them, and FreeCounts keeps
 * the numbers and shows those of the current bet through the panels. Both are made in onInit,
 * which the other handlers rely on.
 */
#include "src/Themes/Grimvale/Managers/DiskDataManager.h"

#include "src/Common/DataFile.h"
#include "src/Themes/Grimvale/ThemeEvents.h"
#include "src/Themes/GrimvaleScenery/ThemeHost.h"

namespace grimvale {

BaseThemeModule::EventMap DiskDataManager::getExtraEventMap()
{
    using Self = DiskDataManager;
    return {
        on(SlotCommonEvents::ON_BET_CHANGE, &Self::setFreeBonusDisplay),
        on(SlotCommonEvents::ON_SPIN_RESULT, &Self::onSpinResult),
        on(SlotCommonEvents::RECONNECT::FREE_SPIN, &Self::onReconnectFree),
        on(ThemeEvents::ON_COLLECT_SCATTER, &Self::onCollectScatter),
        on(ThemeEvents::ON_TRANSITION_BASE2FREE, &Self::onTransitionBase2Free),
        on(ThemeEvents::ON_TRANSITION_FREE2BASE, &Self::onTransitionFree2Base),
        on(ThemeEvents::ON_TRANSITION_BASE2WHEEL, &Self::onTransitionBase2Wheel),
        on(ThemeEvents::ON_SCATTER_FLYING_DIMMER, &Self::onScatterFlyingDimmer),
    };
}

void DiskDataManager::onInit()
{
    panels_ = addScenery<CounterPanels>();
    counts_.emplace(ThemeHost::getInstance(), panels_);
    counts_->take(slotDataManager.getAllDiskData());
    setFreeBonusDisplay();
}

void DiskDataManager::setFreeBonusDisplay()
{
    // A bet change may come before onInit has made the counts; it can be passed over, as onInit
    // shows the current bet itself.
    if (counts_) counts_->show(slotDataManager.getCurBetString());
}

void DiskDataManager::onSpinResult(const Value& reply)
{
    // The reply only tells whether there are new counts; the numbers themselves come from the data
    // manager.
    if (reply["list"][1]["all_disk_data"]) counts_->take(slotDataManager.getAllDiskData());
}

void DiskDataManager::onCollectScatter(const Value& data)
{
    counts_->collect(dataFile::point(data["world_pos"]), static_cast<int>(data["key"].integer()),
                     [callback = data["callback"]] { callback(); });
}

void DiskDataManager::onScatterFlyingDimmer(const Value& data)
{
    // Any state but "hide" shows the dimmer for the given index.
    if (data["state"].text() == "hide") return panels_->hideDimmer();
    panels_->showDimmer(static_cast<int>(data["index"].integer()));
}

void DiskDataManager::onTransitionFree2Base()
{
    // The free type picks the counter to reset, for the current bet alone.
    counts_->reset(slotDataManager.getCurBetString(), slotDataManager.getFreeType());
    panels_->setFreeSceneHideState();
}

} // namespace grimvale
