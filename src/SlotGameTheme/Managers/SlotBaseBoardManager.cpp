/*
 * Puts the paid board back as it was when the player returns to an unfinished feature. The symbols
 * come from the item list saved with the free or bonus game; before the first free spin, the steps
 * are also set back to where the free games begin.
 */
#include "src/SlotGameTheme/Managers/SlotBaseBoardManager.h"

namespace Reconnect = SlotCommonEvents::RECONNECT;

BaseThemeModule::EventMap SlotBaseBoardManager::getExtraEventMap()
{
    return {
        on(Reconnect::FREE_SPIN, &SlotBaseBoardManager::onRecoverFreeSpin),
        on(Reconnect::BONUS_GAME, &SlotBaseBoardManager::onRecoverBonusGame),
    };
}

BaseThemeModule::EventMap SlotBaseBoardManager::getExtraActiveEventMap()
{
    return {on(Reconnect::FIRST_FREE_SPIN, &SlotBaseBoardManager::onRecoverFirstFreeSpin)};
}

void SlotBaseBoardManager::onRecoverFreeSpin(const Value& data)
{
    resetBoardCellsByItemList(data["free_game"]["item_list"]);
}

void SlotBaseBoardManager::onRecoverBonusGame(const Value& data)
{
    resetBoardCellsByItemList(data["bonus_game"]["item_list"]);
}

void SlotBaseBoardManager::onRecoverFirstFreeSpin(const Value& data)
{
    onRecoverFreeSpin(data);
    if (!steps()) return;
    // Paused before the switch, so that the step is only noted and runs when the list is resumed.
    steps()->pauseBehaviorTree();
    steps()->switchProcessTo(getFirstFreeSpinBehaviorTree());
}
