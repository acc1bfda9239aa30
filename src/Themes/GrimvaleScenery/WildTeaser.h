#pragma once

#include "src/Themes/GrimvaleScenery/SceneryHost.h"

#include <array>

namespace grimvale {

/// Sounds when four wild symbols in a row fly by on a reel, and while wild reels turn in free games.
class WildTeaser {
public:
    explicit WildTeaser(const SceneryHost& host) : host_(host) {}

    void onSpinStart(bool isFree);
    void onSymbol(int col, int key);
    /// The reels of a free spin that the server made wild; it counts them from 0.
    void onWildReels(const Value& wild_reel_list);
    void onReelStop(int col);
    void stopStackSound();

private:
    void resetReels(bool enabled);

    const SceneryHost& host_;
    struct Reel {
        bool enabled = false;
        int run = 0; // of wild symbols
    };
    std::array<Reel, 5> reels_;
    int lastWildReel_ = 0; // a column; 0: none
};

} // namespace grimvale
