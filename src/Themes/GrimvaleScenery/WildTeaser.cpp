/*
 * Counts wild symbols in a row on each reel to time the teaser sound, and runs a looping sound in
 * free spins until the last wild reel stops. In a free spin all reels start disabled, and
 * onWildReels() enables those that are not wild.
 */
#include "src/Themes/GrimvaleScenery/WildTeaser.h"

#include "src/Themes/GrimvaleScenery/SymbolKeys.h"

namespace grimvale {

void WildTeaser::resetReels(bool enabled)
{
    // Sets the run of wild symbols back to 0 as well.
    reels_.fill({enabled});
    lastWildReel_ = 0;
}

void WildTeaser::stopStackSound()
{
    host_.stopSound("Wild_Teaser_FlybyStack");
}

void WildTeaser::onSpinStart(bool isFree)
{
    resetReels(!isFree);
    if (isFree) host_.playSound("Wild_Teaser_FlybyStack", true);
}

void WildTeaser::onSymbol(int col, int key)
{
    constexpr int kTeasing = 4;
    Reel& reel = reels_.at(static_cast<size_t>(col) - 1);
    if (!SymbolKeys::isWild(key)) {
        reel.run = 0;
    } else if (reel.enabled && ++reel.run == kTeasing) {
        host_.playSound("Wild_Teaser_FlybyR" + std::to_string(col));
    }
}

void WildTeaser::onWildReels(const Value& wild_reel_list)
{
    resetReels(true);
    for (const Value& index : wild_reel_list.list()) {
        auto reel = index.whole(0, static_cast<int>(reels_.size()) - 1); // the server counts from 0
        if (!reel) continue;
        reels_[static_cast<size_t>(*reel)] = {};
        // Server indexes 1 and 3 give column 4, whose stop ends the sound.
        lastWildReel_ = std::max(lastWildReel_, *reel + 1);
    }
    if (lastWildReel_ == 0) stopStackSound();
}

void WildTeaser::onReelStop(int col)
{
    if (col >= lastWildReel_) stopStackSound();
}

} // namespace grimvale
