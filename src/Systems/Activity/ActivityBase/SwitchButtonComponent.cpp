/*
 * Shows an event's switch and stores what the player chooses. A touch writes the new value, slides
 * the view and then pushes REFRESH_THEME_BET, by which other switches of the event follow. The
 * view is drawn from what the controller reads back from storage, never from the touch itself.
 * initUI() has to run once the component is attached, since it looks up the node's children.
 */
#include "src/Systems/Activity/ActivityBase/SwitchButtonComponent.h"

#include "engine/widgets/Button.h"
#include "src/Common/RunningTheme.h"
#include "src/Event/EventCenter.h"
#include "src/Event/EventNames.h"
#include "src/Model/libMM.h"
#include "src/Systems/Activity/ActivityBase/BaseActController.h"

SwitchButtonComponent::SwitchButtonComponent(BaseActController& ActCtrl, Change onSwitchButtonChange)
    : controller_(ActCtrl), changed_(std::move(onSwitchButtonChange))
{
}

Button& SwitchButtonComponent::button() const
{
    return node().need<Button>("Button_Switch");
}

void SwitchButtonComponent::initUI()
{
    // Taken before showState() can move the slider. The off position is its mirror image: 40
    // becomes -40.
    onPosition_ = node().need("Node_Slide").position();
    button().setFeedback(Button::Feedback::ZoomAndGrey);
    button().onClick([this] { onTouchSwitchButton(); });
    auto theme = RunningTheme::get();
    // The event below tells only of later changes, so the state at the start is asked for here.
    isSpinning_ = theme && theme->isSpinOrFeatureState();
    refreshTouch();
    showState(0);
    if (changed_) changed_(true, isShownOn_, false);

    auto onSpin = [this](const Value& state) {
        isSpinning_ = static_cast<bool>(state["spin_or_feature"]);
        refreshTouch();
    };
    EventCenter::registerObjectEvent(EVENTNAMES::THEME::SPIN_OR_FEATURE, onSpin, *this);
    // Pushed by every switch that is toggled, and by an event that ends.
    auto follow = [this](const Value&) {
        // After a touch on this very switch, isShownOn_ already has the new value when the event
        // arrives, so it does not slide twice.
        if (controller_->isSwitchOn() != isShownOn_) changeSwitchButtonView(false);
    };
    EventCenter::registerObjectEvent(EVENTNAMES::THEME::REFRESH_THEME_BET, follow, *this);
}

void SwitchButtonComponent::onTouchSwitchButton()
{
    // Stored before the view changes, because showState() reads the value back through the
    // controller.
    libMM::setIntegerForKey(controller_->getSwitchCacheTag(), controller_->isSwitchOn() ? 0 : 1);
    changeSwitchButtonView(true);
    EventCenter::pushEvent(EVENTNAMES::THEME::REFRESH_THEME_BET);
}

void SwitchButtonComponent::changeSwitchButtonView(bool isToggled)
{
    constexpr double kSlide = 0.2;
    isSliding_ = true;
    refreshTouch();
    showState(kSlide);
    // This has to come after showState(), whose stopAll() on the slider would cancel it. That same
    // stopAll() drops the wait of an earlier slide, which would otherwise free the button too
    // soon.
    node().need("Node_Slide").run(sequence(delay(kSlide), call([this] {
                                               isSliding_ = false;
                                               refreshTouch();
                                           })));
    if (changed_) changed_(false, isShownOn_, isToggled);
}

void SwitchButtonComponent::showState(double seconds)
{
    constexpr std::pair<const char*, bool> kFaces[] = {{"Node_Bg.switch_btn_on_bg", true},
                                                       {"Node_Bg.switch_btn_off_bg", false},
                                                       {"Node_Slide.switch_btn_on_bar", true},
                                                       {"Node_Slide.switch_btn_off_bar", false}};
    isShownOn_ = controller_->isSwitchOn();
    for (const auto& [path, isOnFace] : kFaces) {
        Node& face = node().need(path);
        int opacity = isOnFace == isShownOn_ ? 255 : 0;
        face.stopAll();
        // Zero seconds sets the face at once, for the first view; otherwise the on and off faces
        // fade across each other.
        seconds > 0 ? face.run(fadeTo(seconds, opacity)) : face.setOpacity(opacity);
    }
    Node& slider = node().need("Node_Slide");
    Vec2 place{isShownOn_ ? onPosition_.x : -onPosition_.x, onPosition_.y};
    slider.stopAll();
    seconds > 0 ? slider.run(eased(ease::sineInOut, moveTo(seconds, place))) : slider.setPosition(place);
}

/// The switch is dim only during auto spin, since it would blink at each other spin.
void SwitchButtonComponent::refreshTouch()
{
    constexpr int kDim = 140;
    // Either flag is enough to block touches, so a spin that ends in the middle of a slide does
    // not free the button.
    button().setTouchable(!isSliding_ && !isSpinning_);
    auto theme = RunningTheme::get();
    node().setOpacity(isSpinning_ && theme && theme->isAutoSpin() ? kDim : 255);
}
