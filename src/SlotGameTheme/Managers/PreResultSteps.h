#pragma once

#include "src/Common/Chain.h"

class BaseSlotControl;

/// What the rest of the game does when the reels of a paid spin have stopped, before its win is shown: pays a
/// shared jackpot, lets the events take their points, and flies the challenge's token.
std::vector<Chain::Step> preResultSteps(BaseSlotControl& theme);
