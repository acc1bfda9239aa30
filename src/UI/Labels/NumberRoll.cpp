/*
 * Counts frame time down to evenly spaced ticks, run as a tagged action of the label, so that the
 * tag tells whether a roll is on.
 */
#include "src/UI/Labels/NumberRoll.h"

#include "src/UI/Labels/LabelTools.h"

namespace {

constexpr int kRollTag = 10101010;

} // namespace

bool NumberRoll::isRolling() const
{
    return node().isActing(kRollTag);
}

void NumberRoll::nrStopRoll()
{
    node().stop(kRollTag);
}

void NumberRoll::startRoll(std::function<bool()> tick, Once<> rollEnd)
{
    // At 25 ticks a second this is 0.04. A frame of 0.1 seconds then runs two ticks and leaves
    // 0.02.
    untilTick_ = 1.0 / nrSecFrame;
    auto frame = [this, tick, rollEnd, roll = ++rollsStarted_](double seconds) {
        untilTick_ -= seconds;
        // A slow frame has several ticks, and an observer may stop or replace the roll between them.
        while (untilTick_ < 1e-9 && roll == rollsStarted_ && isRolling()) {
            untilTick_ += 1.0 / nrSecFrame;
            if (tick()) continue;
            // Stopped first, since rollEnd may start a new roll under the same tag.
            nrStopRoll();
            rollEnd();
        }
    };
    node().run(eachFrame(frame), kRollTag);
}

void NumberRoll::showText(const std::string& text)
{
    auto& label = static_cast<Label&>(node());
    label.setText(text);
    if (maxWidth_ > 0) LabelTools::shrinkLabel(label, maxWidth_, maxScale_);
}
