#pragma once

#include "src/Common/Once.h"
#include "src/SlotGameTheme/OlderBase/ThemeBaseViewControlDelegate.h"
#include "src/Themes/GrimvaleScenery/Moon.h"
#include "src/Themes/GrimvaleScenery/Wheel.h"

namespace grimvale {

class Grimvale_BGControl;
class Grimvale_MainControl;

/// The wheel of Grimvale on the older base, and the moon behind it. The server has decided where the wheel
/// stops.
class Grimvale_WheelControl : public ThemeBaseViewControlDelegate {
public:
    explicit Grimvale_WheelControl(Grimvale_MainControl& theme);

    /// `data` is the server's `bonus_game`.
    void enterBonusGame(Grimvale_BGControl& bonusClass, const Value& data);

    void showFreeScene(bool isAnimation, int fg_type);
    void showBaseScene();

    const Handle<Moon> moon;

private:
    Wheel::Moments moments();
    void finishWheelBonusWithGrand();
    /// `exit` is played after the win has been counted up, and calls back at its end.
    void finishWheelBonus(const std::function<void(const Once<>&)>& exit, const Value& newJackpotWin = {});
    void leaveGrand(const Once<>& left);

    Grimvale_MainControl& theme_;
    Handle<Wheel> wheel_;
    Handle<Grimvale_BGControl> bonus_;
    WheelBonusData result_;
};

} // namespace grimvale
