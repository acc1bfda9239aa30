/*
 * Announces entering and leaving the free games' board, then starts the step list at the fitting
 * step after a delay. SlotFooterManager listens to both announcements to change its layout.
 */
#include "src/SlotGameTheme/Managers/SlotFreeBoardManager.h"

#include "src/Event/EventCenter.h"
#include "src/Event/EventNames.h"

namespace Events = SlotCommonEvents;

BaseThemeModule::EventMap SlotFreeBoardManager::getExtraEventMap()
{
    return {on(Events::RECONNECT::FREE_SPIN, &SlotFreeBoardManager::setWelcomeItemList)};
}

void SlotFreeBoardManager::onEnterBoard(const std::string& from_board, const Value& link_board_config,
                                        bool is_recover)
{
    dispatchEvent(Events::ENTER_FREESPIN_BOARD, {{"to_board", getBoardType()}, {"from_board", from_board}});
    // A recovered board skips what marks a fresh start: laying out the initial symbols and pushing
    // START_FEATURE.
    if (is_recover) return reconnectFreeSpin();
    resetBoardCellsByItemList(slotDataManager.getFreeInitItemList());
    playOnAfter(link_board_config["freespin_delay"].number(0.5));
    EventCenter::pushEvent(EVENTNAMES::THEME::START_FEATURE);
}

void SlotFreeBoardManager::onExitBoard(const std::string& to_board, bool /*is_recover*/)
{
    dispatchEvent(Events::EXIT_FREESPIN_BOARD, {{"to_board", to_board}, {"from_board", getBoardType()}});
}

/// The entrance still goes on: the first spin waits for its end.
void SlotFreeBoardManager::reconnectFreeSpin()
{
    if (steps()) steps()->pauseBehaviorTree();
    playOnAfter(1);
}

void SlotFreeBoardManager::playOnAfter(double delay)
{
    // A reconnect can come after the last free spin. With 0 left, free_finish_selector leads to
    // the collect popup instead of another spin.
    const char* step =
        slotDataManager.getFreeSpinLeftTimes() > 0 ? "enable_free_auto_spin" : "free_finish_selector";
    delayCallBack(delay, [this, step] {
        // Looked up again because the steps may be gone when the delay ends.
        if (steps()) steps()->switchProcessTo(step);
    });
}
