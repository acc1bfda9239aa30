#pragma once

#include "engine/core/Text.h"
#include "platform/Device.h"

/// Whether the device is spared what costs much memory.
inline bool hasLittleMemory()
{
    double bytes = 0;
    parseNumber(split(Device::shared().profile().memory, '&').front(), bytes);
    double megabytes = bytes / 1050000;
    return megabytes > 100 && megabytes < 3072;
}
