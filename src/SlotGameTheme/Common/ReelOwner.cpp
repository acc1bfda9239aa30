/*
 * Detaches the reel layer on destruction, so it keeps no dangling owner.
 */
#include "src/SlotGameTheme/Common/ReelOwner.h"

#include "src/SlotGameTheme/Common/BaseSlotReel.h"

ReelOwner::~ReelOwner()
{
    if (spinLayer) spinLayer->slotBoardManager_ = nullptr;
}
