#pragma once

#include "engine/text/Label.h"
#include "src/Themes/GrimvaleScenery/SceneryHost.h"

namespace grimvale {

/// Shows during free games how many spins were played, and of how many, in the looks of their type.
class FreeSpinCounter : public SceneryPart {
public:
    explicit FreeSpinCounter(const SceneryHost& host);

    /// The looks of the type; with `prepare` as they are before the counter comes in. Without a type (0)
    /// nothing changes.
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
