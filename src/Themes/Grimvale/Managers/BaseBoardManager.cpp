/*
 * Picks the step at which free games begin and replays the moons that brought them, each drawn in
 * the shared win layer at its own place on the reels.
 */
#include "src/Themes/Grimvale/Managers/BaseBoardManager.h"

namespace grimvale {

/// Free games of the first type come without a celebration of their own.
std::string BaseBoardManager::getFirstFreeSpinBehaviorTree()
{
    return slotDataManager.getFreeType() == 1 ? "transition_base2free"
                                              : MoonBoard::getFirstFreeSpinBehaviorTree();
}

void BaseBoardManager::resetScatterAnimation()
{
    Node& layer = *bonusWinNode;
    for (const SymbolCell& place : slotDataManager.getFeatureItemPosList(SYMBOL_TYPE::SCATTER)) {
        BaseSlotSymbol* cell = getRetCell(place.col, place.row);
        if (!cell) continue;
        // The last argument tells the places apart: column 3, row 2 gives 32, which stays unique
        // while rows are below 10.
        cell->playSymbolWinAnimate(layer.fromWorld(cell->worldCenter()), layer, place.col * 10 + place.row);
        cell->setNextAnimationState(SYMBOL_STATE_CONFIG::IDLE);
    }
}

} // namespace grimvale
