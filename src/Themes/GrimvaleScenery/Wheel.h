#pragma once

#include "engine/widgets/Button.h"
#include "src/Themes/GrimvaleScenery/WheelBonusData.h"
#include "src/Themes/GrimvaleScenery/WheelWin.h"
#include "src/UI/BaseWheelExtend.h"

namespace grimvale {

/// The wheel: small beside the reels, large in its bonus, where the player spins it, and out of the picture
/// in free games.
class Wheel : public SceneryPart {
public:
    /// Callbacks to the theme while a win is shown.
    struct Moments {
        std::function<void()> stopped = {}; // anywhere
        std::function<void()> grandStopped; // on the grand jackpot
        std::function<void()> grandCalled;  // its text may pulse
        std::function<void()> grandShown;   // it may be paid
        std::function<void()> freeShown;    // the free games may begin
    };
    Wheel(const SceneryHost& host, Moments moments);

    /// Comes to the middle and waits for a tap.
    void showWheelScene(const WheelBonusData& result);
    /// Goes back after a grand jackpot; `ended` when it is small again.
    void leaveGrand(std::function<void()> leaving, std::function<void()> ended);

    void setFreeSceneShowState(bool animated);
    void setFreeSceneHideState();

private:
    void after(double seconds, std::function<void()> then);
    Vec2 restingPlace() const;
    float restingScale() const;
    void turnIdly();
    void setSpinButton(bool enabled);
    void playFeather(const char* animation);
    void invite();
    void spin();
    void showSpinGlow(bool shown);
    void onStop();
    void presentFreeGame();
    void presentGrand();
    void clearWheelScene();

    Moments moments_;
    Node &down_, &up_;    // hold the wheel: in the base game, and in the bonus
    Node &back_, &above_; // what is behind and over it in the bonus
    Node &board_, &disc_, &pointer_, &hint_, &glow_;
    Button& button_;
    WheelWin win_;
    BaseWheelExtend& spinner_;
    WheelBonusData result_;
    Handle<Skeleton> feather_;
};

} // namespace grimvale
