#pragma once

#include "src/Themes/GrimvaleScenery/SceneryHost.h"

namespace grimvale {

/// The light over a reel that may bring a feature, or that is wild by the booster.
class ReelNotify {
public:
    explicit ReelNotify(const SceneryHost& host) : host_(host) {}
    ~ReelNotify();

    void show(int col);
    void hide();

    /// A short one. A new one takes the place of the last.
    void showWildReel(int col);
    /// Ends the short one early, within so many seconds.
    void endWildReel(double time = 0);
    /// 0 when none was shown since the last end.
    int wildReel() const { return wildReel_; }

private:
    Handle<Skeleton> add(int col, bool isWild) const;

    const SceneryHost& host_;
    Handle<Skeleton> light_, wildLight_;
    int wildReel_ = 0;
};

} // namespace grimvale
