#include "src/Themes/Grimvale/Managers/DiskDataManager.h"

#include "src/Common/DataFile.h"
#include "src/Themes/Grimvale/ThemeEvents.h"
#include "src/Themes/Grimvale/ThemeHost.h"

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
    diskData_ = slotDataManager.getAllDiskData();
    setFreeBonusDisplay();
}

/// A bet that the server has told nothing of leaves the numbers as they are.
void DiskDataManager::setFreeBonusDisplay()
{
    Value counts = diskData_[slotDataManager.getCurBetString()]["fg_spins"];
    if (!panels_ || !counts) return;
    current_ = counts;
    int index = 0;
    for (const Value& count : counts.list()) panels_->setFreeBonusCount(++index, count.number());
}

void DiskDataManager::onSpinResult(const Value& reply)
{
    if (reply["list"][1]["all_disk_data"]) diskData_ = slotDataManager.getAllDiskData();
}

// --- A moon is collected ---

void DiskDataManager::onCollectScatter(const Value& data)
{
    auto key = static_cast<int>(data["key"].integer());
    auto index =
        static_cast<int>(slotDataManager.getCustomConfig("free_config")["jp_key_to_index"][key].integer());
    auto arrived = [self = Handle<DiskDataManager>(*this), index] {
        if (self) self->upFreeBonusCount(index);
    };
    panels_->showCollectSpecialScatter(dataFile::point(data["world_pos"]), key, index, arrived,
                                       [callback = data["callback"]] { callback(); });
}

void DiskDataManager::upFreeBonusCount(int index)
{
    if (!current_[index]) return;
    current_.set(index, current_[index].number() + 1);
    panels_->setFreeBonusCount(index, current_[index].number());
}

void DiskDataManager::onScatterFlyingDimmer(const Value& data)
{
    if (data["state"].text() == "hide") return panels_->hideDimmer();
    panels_->showDimmer(static_cast<int>(data["index"].integer()));
}

// --- Free games are over ---

void DiskDataManager::onTransitionFree2Base()
{
    if (int type = slotDataManager.getFreeType(); type > 1) resetFreeCount(6 - type);
    panels_->setFreeSceneHideState();
}

void DiskDataManager::resetFreeCount(int index)
{
    Value full = slotDataManager.getCustomConfig("fg_spin_count_reset")[index];
    Value record = diskData_[slotDataManager.getCurBetString()];
    if (!full || !record["fg_spins"]) return;
    record["fg_spins"].set(index, full);
    slotDataManager.setCurBetDiskData(record);
    setFreeBonusDisplay();
}

} // namespace grimvale
