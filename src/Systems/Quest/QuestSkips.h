#pragma once

#include "src/Model/DataCenter.h"

/// Keeps the skip cards that the player has won. This product has no quests, so they have nowhere to fly, and
/// their flights take 0 seconds.
namespace QuestSkips {

inline double count()
{
    return DataCenter::get("user.quest.skip_card_num").number();
}
inline double flySkip()
{
    return 0;
}
inline double flyMultipleSkips(double /*count*/)
{
    return 0;
}

} // namespace QuestSkips
