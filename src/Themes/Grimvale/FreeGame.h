#pragma once

#include "src/SlotGameTheme/core/SlotDataManager.h"
#include "src/Themes/GrimvaleScenery/FreeType.h"

namespace grimvale {

/// The free game that the player came back to: from the event's data, else from the data model.
inline Value resumedFreeGame(const Value& enterData)
{
    Value game = enterData["free_game"];
    return game ? game : SlotDataManager::getInstance().getFreeGameData();
}

/// The kind of free games, 1 to 5; 0 when the record does not say.
inline int typeOf(const Value& freeGame)
{
    return freeTypeOf(freeGame, 0);
}

} // namespace grimvale
