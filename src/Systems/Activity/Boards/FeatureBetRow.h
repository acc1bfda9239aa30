#pragma once

#include "src/Systems/CommonUI/Theme_Board_BaseConfig.h"

class FeatureBoardController;

/// The row of an event with a reward theme on the bet board: what its switch buys, and the switch.
class FeatureBetRow : public ThemeBoardRow {
public:
    explicit FeatureBetRow(FeatureBoardController& event);
    bool isDue() const override;
    /// Adds the event's switch to a screen. Turned on in a theme, it is followed by a bubble of the sidebar.
    static Node& addSwitch(Node& parent, FeatureBoardController& event);

private:
    const FeatureBoardController& event_;
};
