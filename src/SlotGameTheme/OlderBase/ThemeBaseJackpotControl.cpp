/*
 * Holds the jackpot meters still while locked: bet changes are dropped meanwhile, and unlocking
 * replays the current bet so that the meters catch up.
 */
#include "src/SlotGameTheme/OlderBase/ThemeBaseJackpotControl.h"

void ThemeBaseJackpotControl::lockJackpotMeters(bool lock, const Value& values)
{
    isLocked_ = lock;
    if (!lock) return onBetChange({{"bet", slotDataManager.getCurBet()}});
    for (int index = 1; index <= meterCount(); ++index)
        if (values[index].isNumber()) showMeter(index, values[index].number());
}

void ThemeBaseJackpotControl::onBetChange(const Value& data)
{
    if (!isLocked_) SlotJackpotManager::onBetChange(data);
}
