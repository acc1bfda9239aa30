#pragma once

#include "src/Themes/GrimvaleScenery/SceneryHost.h"

namespace grimvale {

/// The moment before a big win is shown: a bell and a howl. The reels tremble meanwhile.
class BigWinHowl {
public:
    static constexpr double kTime = 2; // seconds

    explicit BigWinHowl(const SceneryHost& host) : host_(host) {}
    void play();
    void shakeReels() const;

private:
    const SceneryHost& host_;
    int howl_ = 1; // the next of four
};

} // namespace grimvale
