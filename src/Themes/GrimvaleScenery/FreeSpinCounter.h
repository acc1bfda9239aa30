#pragma once

#include "engine/text/Label.h"
#include "src/Themes/GrimvaleScenery/SceneryHost.h"

namespace grimvale {

/// Shows during free games how many spins were played, and of how many, in the looks of their type.
class FreeSpinCounter : public SceneryPart {
public:
    explicit FreeSpinCounter(const SceneryHost& host);

    /// Applies the type's pictures and font; with `prepare`, as they are before the counter appears. Does
    /// nothing when `fg_type` is 0.
    void updateImageAndFontByFgType(int fg_type, bool prepare);
    /// `count` spins are left of `total`.
    void refershFreeLabelsCount(int count, int total);
    /// Numbers that are too wide are drawn smaller.
    void fitLabels(int total, int fg_type);

    void setFreeSceneShowState(bool animated);
    void setFreeSceneHideState();

private:
    void arrange(bool prepare);
    void playFreeCounterAnimation();

    Node &root_, &current_, &total_;
    Label &currentLabel_, &totalLabel_;
    Node& of_;
    Sprite &text1_, &text2_;
};

} // namespace grimvale
