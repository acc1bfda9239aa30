#pragma once

#include "engine/scene/Node.h"
#include "src/Common/Once.h"

/// Base of the components that roll numbers on their label. A roll is an action of the label: it ends, and
/// its callback is dropped, when the label's actions are stopped or the label leaves the screen.
class NumberRoll : public Component {
public:
    bool isRolling() const;
    /// Ends the roll where it is, without calling its callback.
    void nrStopRoll();
    void onExit() override { nrStopRoll(); }

protected:
    /// Calls `tick` nrSecFrame times a second until it returns false, then `rollEnd`.
    void startRoll(std::function<bool()> tick, Once<> rollEnd);
    /// Sets the label's text, and its scale when there is a width limit.
    void showText(const std::string& text);

    int nrSecFrame = 25;
    float maxWidth_ = 0, maxScale_ = 1; // a width of 0 is no limit

private:
    int rollsStarted_ = 0;
    double untilTick_ = 0;
};
