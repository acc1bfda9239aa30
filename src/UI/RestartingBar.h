#pragma once

#include "engine/widgets/ProgressBar.h"

/// A progress bar that never runs backwards: given a lower target than the last, it starts again from empty,
/// as an experience bar does at a new level. It is anchored at its lower left corner. Not used yet; see
/// docs/waiting.md.
class RestartingBar : public ProgressBar {
public:
    /// `start` is the percentage of the picture that is shown for no progress, such as a rounded cap.
    explicit RestartingBar(std::string_view picture, double start = 0);

    /// Makes it fill from bottom to top.
    void changeToertical() { setBar({0.5f, 0}, {0, 1}); }
    /// Animates to a progress of 0..100, from the last target even when that was not reached yet.
    void progressToTarget(double target, double seconds = 1);

private:
    double shownFor(double target) const { return start_ + (100 - start_) * target / 100; }

    double start_, lastTarget_ = 0;
};
