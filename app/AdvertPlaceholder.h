#pragma once

#include "platform/sdk/AdvertSimulator.h"

/// Covers the whole game as a rewarded video does. The reward is earned when its countdown has run out;
/// closing it earlier breaks the advert off.
void showAdvertPlaceholder(AdvertSimulator::Ended ended);
