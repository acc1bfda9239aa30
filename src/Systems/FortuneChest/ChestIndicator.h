#pragma once

#include "engine/widgets/Button.h"

/// The fortune chest's place in a slot theme, below the header's left end: a bar that ends in a chest, and
/// the row of all chests with a light on one of them.
class ChestIndicator : public Button {
public:
    ChestIndicator();

    /// Shows the waiting chest of this quality, with a full bar and the light on it. With quality 0 the bar
    /// shows the percentage.
    void showState(int quality, double percent);
    bool hasChest() const { return quality_ > 0; }
    /// Moves the light on to the next chest, unless one waits.
    void turn();
    /// A trail of sparkles from the middle of the screen shows where a kept chest has gone.
    void playKeep();

private:
    void onEnter() override;
    void place();
    void light(int quality);
    void showChest();

    Node& progress_;
    Node& marquee_;
    int quality_ = 0, lit_ = 1;
};
