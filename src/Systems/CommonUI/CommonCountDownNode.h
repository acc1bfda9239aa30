#pragma once

#include "engine/draw/Sprite.h"
#include "engine/text/Label.h"
#include "src/Common/Once.h"
#include "src/Systems/CommonUI/ClockNode.h"

/// A pill with a clock and the time that is left. Its parts may be moved, scaled and faded.
class CommonCountDownNode : public Node {
public:
    CommonCountDownNode();

    /// `ended` is called once, when no time is left.
    void updateWithTime(std::function<double()> secondsLeft, Once<> ended = {});
    /// Replaces the background picture; "#name" is a frame of a sheet.
    void updateBg(std::string_view picture, Vec2 offset = {});

    Label& time_label() const { return need<Label>("time_label"); }
    ClockNode& clock() const { return need<ClockNode>("clock_node.common_clock_node"); }
    Sprite& bg() const { return need<Sprite>("bg"); }
};
