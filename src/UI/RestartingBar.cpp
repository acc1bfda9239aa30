/*
 * Starts each animation from the last target, or from empty when the new one is lower.
 */
#include "src/UI/RestartingBar.h"

RestartingBar::RestartingBar(std::string_view picture, double start) : ProgressBar(picture), start_(start)
{
    setAnchor(0, 0);
}

void RestartingBar::progressToTarget(double target, double seconds)
{
    stopAll();
    // With start 10, last target 80 and new target 30, the bar jumps to 10 and runs to 37.
    setPercentage(shownFor(target < lastTarget_ ? 0 : lastTarget_));
    progressTo(seconds, shownFor(target));
    lastTarget_ = target;
}
