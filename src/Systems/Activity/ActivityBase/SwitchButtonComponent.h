#pragma once

#include "engine/scene/Node.h"

class BaseActController;
class Button;

/// An event's on/off switch, which makes spins cost a tenth more. It is stored for the account, and all
/// switches of one event move together. It takes no touches while it slides or a spin or feature runs.
///
///     root.need("switch").attach(std::make_shared<SwitchButtonComponent>(controller)).initUI();
///
/// The node has `Node_Bg` with `switch_btn_on_bg` and `switch_btn_off_bg`, `Node_Slide` (laid out at the on
/// position) with `switch_btn_on_bar` and `switch_btn_off_bar`, and `Button_Switch`.
class SwitchButtonComponent : public Component {
public:
    /// `isToggled`: the player has touched this very switch.
    using Change = std::function<void(bool isInitialView, bool isOn, bool isToggled)>;

    explicit SwitchButtonComponent(BaseActController& ActCtrl, Change onSwitchButtonChange = {});
    void initUI();

private:
    void onTouchSwitchButton();
    void changeSwitchButtonView(bool isToggled);
    void showState(double seconds);
    void refreshTouch();
    Button& button() const;

    Handle<BaseActController> controller_;
    Change changed_;
    Vec2 onPosition_;
    bool isShownOn_ = false, isSliding_ = false, isSpinning_ = false;
};
