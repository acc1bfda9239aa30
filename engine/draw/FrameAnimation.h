#pragma once

#include "engine/draw/Texture.h"
#include "engine/scene/Actions.h"

#include <string_view>
#include <vector>

/// Pictures of loaded sheets that a Sprite shows one after the other:
///
///     coin.run(frameAnimation(framesOf("pack/coin_%02d.png", 1), 1 / 36.0, 0));

/// All frames from the number `first` on whose names follow each other. "%d" stands for the number, "%02d"
/// for one of at least two digits.
std::vector<Frame> framesOf(std::string_view pattern, int first);

/// Shows them `loops` times, 0 for ever. With `restoreFirst` it ends on the first one.
Action frameAnimation(std::vector<Frame> frames, double secondsPerFrame, int loops = 1,
                      bool restoreFirst = false);
