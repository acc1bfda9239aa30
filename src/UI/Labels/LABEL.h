#pragma once

#include "engine/text/Label.h"

#include <functional>
#include <vector>

/// Labels that count up frame by frame, as wins and balances do. A label has one count; a new one takes its
/// place. For numbers that roll at an even pace, see LabelNumRoll.
/// Not used yet; see docs/waiting.md..
namespace LABEL {

using Parser = std::function<std::string(double)>;

/// The offsets 1, 2, 3, 5, 8, 13 ... that lie below `off`, and `off` itself.
std::vector<double> acceleratingSteps(double off);

/// Counts from `start` to `start + off` in growing steps, digit by digit of `off`. The duration is not fixed.
void update(Label& label, double start, double off, Parser parser = {});
/// Shows `start` plus each of the steps within `duration` seconds, one a frame at most.
void updateSteps(Label& label, double start, std::vector<double> steps, double duration, Parser parser = {});
/// As updateSteps(), but on time: slow frames skip steps. `callback` is called with the last step. An
/// empty list of steps is reported as an error in the first frame.
void update_strict(Label& label, double start, std::vector<double> steps, double duration, Parser parser = {},
                   std::function<void()> callback = {});
/// A long count with at most so many values a second. Numbers are written in full.
void updateLongTime(Label& label, double start, double off, double maxFrameRate, double duration,
                    Parser coinParse = {});

} // namespace LABEL
