/*
 * Keeps at most one steady light and one short wild light over the reels. Each show call first
 * removes its own predecessor, and the two lights do not touch each other, so hide() leaves a wild
 * light running.
 */
#include "src/Themes/GrimvaleScenery/ReelNotify.h"

namespace grimvale {

ReelNotify::~ReelNotify()
{
    hide();
    endWildReel();
}

Handle<Skeleton> ReelNotify::add(int col, bool isWild) const
{
    // Column 3 is the middle at x = 0, so column 1 lands at -262 and column 5 at 262.
    constexpr double kColumnWidth = 131;
    return host_.art().addSpineAnimation({.key = "reel_notify",
                                          .parent = &host_.part("node_board_root.reel_notify"),
                                          .pos = Vec2(kColumnWidth * (col - 3), 0),
                                          .zOrder = 20,
                                          .animation = "animation",
                                          .isRetain = true,
                                          .isLoop = !isWild,
                                          .timeScale = isWild ? 2 : 1});
}

void ReelNotify::show(int col)
{
    hide();
    light_ = add(col, false);
}

void ReelNotify::hide()
{
    if (light_) light_->removeFromParent();
}

void ReelNotify::showWildReel(int col)
{
    constexpr double kShown = 1.2, kFade = 0.2;
    endWildReel();
    wildReel_ = col;
    wildLight_ = add(col, true);
    // When the light fades by itself, wildReel_ keeps its column; only endWildReel() sets it back
    // to 0.
    if (wildLight_) wildLight_->run(sequence(delay(kShown), fadeTo(kFade, 0), removeSelf()));
}

void ReelNotify::endWildReel(double time)
{
    wildReel_ = 0;
    if (!wildLight_) return;
    // Drops the pending delay and fade, which would otherwise compete with the new one.
    wildLight_->stopAll();
    if (time > 0) return wildLight_->run(sequence(fadeTo(time, 0), removeSelf()));
    wildLight_->removeFromParent();
}

} // namespace grimvale
