/*
 * Moves one wheel board between a small holder beside the reels and a large one in the bonus, and
 * runs the bonus as a chain of timed steps. showWheelScene() stores the result, brings the wheel
 * in and leads to invite(), from which a tap or a timeout calls spin(). When the spinner stops,
 * onStop() chooses the ending: the free game path clears up by itself, while the grand path waits
 * until the theme calls leaveGrand(). Both end in clearWheelScene(), which leaves the board small
 * and turning idly.
 */
#include "src/Themes/GrimvaleScenery/Wheel.h"

#include "src/UI/ActionTools.h"
#include "src/UI/Panel.h"
#include "src/UI/Popup/HandsFree.h"
#include "src/UI/Popup/OnScreen.h"

namespace grimvale {

namespace {

constexpr float kSmall = 0.743f;
constexpr Vec2 kWheelInBase(303, 160), kBonusPlace(0, 18), kWheelInFree(0, -1500);
constexpr float kFreeX = 982; // of the small wheel
constexpr float kBackHidden = -1200, kPointerIn = 185, kPointerOut = 1202;
// Flight and dip add up to 45 / 30 = 1.5 seconds, so the pointer settles just as the entrance
// ends.
constexpr double kEntrance = 1.5, kPointerFlight = 41 / 30.0, kPointerDip = 4 / 30.0;

// Sectors 2, 3, 7 and 8 take the default sound.
const char* stopSound(int sector)
{
    switch (sector) {
    case 1:
        return "WheelStopJackpotSFX";
    case 4:
    case 5:
        return "WheelStop1SFX";
    case 6:
    case 9:
    case 10:
        return "WheelStop2SFX";
    default:
        return "WheelStop3SFX";
    }
}

Action moveToY(Node& node, double seconds, float y)
{
    // x is read when the action is built, not when it runs.
    return moveTo(seconds, {node.x(), y});
}

} // namespace

// Members are set up in the order of their declaration, and later ones look up nodes in earlier
// ones: board_ needs down_, disc_ needs board_, and button_ and win_ need above_. Keep that order
// in the header.
Wheel::Wheel(const SceneryHost& host, Moments moments)
    : SceneryPart(host), moments_(std::move(moments)), down_(host.part("wheel_node1")),
      up_(host.part("wheel_node2.wheel_node2")), back_(host.part("wheel_node2.wheel_bg_node")),
      above_(host.part("wheel_node2.wheel_above_node")), board_(down_.need("board")),
      disc_(board_.need("wheel_node.wheel")), pointer_(above_.need("pointer_node")),
      hint_(above_.need("swipe_to_spin")), glow_(back_.need("board.wheel_spin_effect")),
      button_(above_.need<Button>("btn_spin")), win_(host, above_),
      spinner_(disc_.attach(
          std::make_shared<BaseWheelExtend>(host.config("wheel_config")["wheel_data"], [this] { onStop(); })))
{
    button_.onClick([this] { spin(); });
    setSpinButton(false);
    back_.setVisible(false);
    above_.setVisible(false);
    OnScreen::on(Layer::Bubble, back_);
    turnIdly();
}

void Wheel::after(double seconds, std::function<void()> then)
{
    // The wait is an action on up_, beside that node's own moves, so stopping all of its actions
    // would also cancel the steps still to come.
    up_.run(sequence(delay(seconds), call(std::move(then))));
}

/// Place and scale of the small wheel among the nodes of the bonus, which short screens move and shrink.
Vec2 Wheel::restingPlace() const
{
    // Goes through world coordinates because the two holders have different parents.
    return up_.parent()->fromWorld(down_.parent()->toWorld(kWheelInBase));
}

float Wheel::restingScale() const
{
    // Cancels the scale of the parent: if that is 0.5, the board gets 1.486 and still looks 0.743
    // large.
    return kSmall / up_.parent()->scale().x;
}

void Wheel::turnIdly()
{
    // Ends the previous endless turn first, or the rotations would add up.
    disc_.stopAll();
    disc_.run(forever(rotateBy(60, -360)));
}

void Wheel::setSpinButton(bool enabled)
{
    button_.setVisible(enabled);
    button_.setTouchable(enabled);
}

/// The feathers around the large wheel.
void Wheel::playFeather(const char* animation)
{
    // A feather that is already there only changes its animation, blending over half a second by
    // the mixes set below.
    if (feather_) return feather_->play(animation, true);
    feather_ = host_.playLoop("feather", animation, back_.need("board.bg_parts"));
    if (!feather_) return;
    feather_->setMix("idle", "rotate", 0.5);
    feather_->setMix("rotate", "idle", 0.5);
}

// --- The bonus ---

void Wheel::showWheelScene(const WheelBonusData& result)
{
    result_ = result;
    disc_.stopAll();
    Panel::makeRoom();
    host_.playMusic("bonus_background");
    host_.playSound("WheelBonusMusicStart");
    // The board changes holder first and then takes the small wheel's scale and place, so that the
    // growth starts from where the wheel was seen before.
    board_.changeParent(up_, false);
    board_.setScale(restingScale());
    up_.setPosition(restingPlace());
    pointer_.setPosition(pointer_.x(), kPointerOut);
    back_.setPosition(back_.x(), kBackHidden);
    hint_.setOpacity(0);
    for (Node* node : {&pointer_, &back_, &above_, &hint_}) node->setVisible(true);
    playFeather("idle");

    board_.run(scaleTo(kEntrance, 1));
    up_.run(moveTo(kEntrance, kBonusPlace));
    back_.run(moveToY(back_, kEntrance, kBonusPlace.y));
    pointer_.run(sequence(moveToY(pointer_, kPointerFlight, kPointerIn - 8),
                          moveToY(pointer_, kPointerDip, kPointerIn)));
    // The button stays hidden until the entrance is over, since only invite() brings it up.
    after(kEntrance, [this] { invite(); });
}

void Wheel::invite()
{
    host_.playLoop("wheel_click_idle", "idle", hint_);
    double patience = HandsFree::patience(hint_, HandsFree::kForever);
    // The automatic spin waits on the hint itself, so the stopAll() in spin() cancels it after a
    // tap. Without that the wheel would be started a second time.
    hint_.run(sequence(fadeTo(0.3, 255), call([this] { setSpinButton(true); }), delay(patience),
                       call([this] { spin(); })));
}

void Wheel::spin()
{
    // Taken away first, so that a second tap cannot start another spin.
    setSpinButton(false);
    hint_.stopAll();
    hint_.run(sequence(fadeTo(0.2, 0), call([this] { hint_.removeAllChildren(); })));
    showSpinGlow(true);
    playFeather("rotate");
    // The end angle was fixed by the stored result before the player tapped; the tap only decides
    // when the wheel turns.
    spinner_.updateWheelData({{"endAngle", result_.angleValue}, {"rotateTime", 1}});
    spinner_.start();
    host_.playSound("WheelSpinningSFX");
}

void Wheel::showSpinGlow(bool shown)
{
    if (shown) {
        host_.playLoop("bg_spin_idle", "idle", glow_);
        return fade(glow_, 0, 255, 0.2);
    }
    // The looping skeleton is removed only once it has faded, and the next spin adds a new one.
    glow_.run(sequence(fadeTo(0.2, 0), call([this] { glow_.removeAllChildren(); })));
}

void Wheel::onStop()
{
    // Only this callback may be left empty; the other moments are called without a check.
    if (moments_.stopped) moments_.stopped();
    showSpinGlow(false);
    playFeather("idle");
    host_.stopSound("WheelSpinningSFX");
    host_.playSound(stopSound(result_.wheelIndex));
    result_.isGrand ? presentGrand() : presentFreeGame();
}

void Wheel::presentFreeGame()
{
    win_.showField();
    after(2, [this] {
        host_.stopMusic();
        host_.playSound("WheelBonusMusicTerm");
        win_.showCentre(result_.resultValue);
    });
    after(6.5, [this] { win_.leave(1.2f); });
    after(7, [this] {
        host_.playSound("WheelOutSFX");
        moments_.freeShown();
    });
    after(10, [this] { clearWheelScene(); });
}

// Nothing is cleared here: after grandShown() at 6.2 seconds the picture goes on pulsing until
// leaveGrand() is called.
void Wheel::presentGrand()
{
    constexpr double kShaking = 1.8;
    win_.showField();
    win_.showParticles();
    moments_.grandStopped();
    after(2, [this] {
        host_.playSound("retrigger_bell");
        host_.playSound("grand_jp_win");
        win_.showCentre(result_.resultValue);
    });
    after(4.2, [this] {
        for (Node* node : {&back_, &up_, &above_}) ActionTools::shakeScene(*node, kShaking);
        moments_.grandCalled();
        win_.pulse();
    });
    after(6.2, [this] { moments_.grandShown(); });
}

void Wheel::leaveGrand(std::function<void()> leaving, std::function<void()> ended)
{
    for (Node* node : {&back_, &up_, &above_}) ActionTools::stopShakeScene(*node);
    host_.stopMusic();
    host_.playSound("JackpotWInWheelBonusMusicTerm");
    host_.playSound("WheelOutSFX");
    win_.leave(1.1f);
    // The callback is captured by value because it runs after this method has returned.
    after(0.5, [this, leaving] {
        pointer_.run(sequence(moveToY(pointer_, kPointerDip, kPointerIn - 8),
                              moveToY(pointer_, kPointerFlight, kPointerOut)));
        back_.run(moveToY(back_, kEntrance, kBackHidden));
        board_.run(scaleTo(kEntrance, restingScale()));
        up_.run(moveTo(kEntrance, restingPlace()));
        leaving();
    });
    // The moves begun at 0.5 seconds last 1.5, so at 2 the board has arrived where the small wheel
    // belongs and can change holder without a visible jump. stopAll() keeps leftover scaling from
    // overriding kSmall.
    after(2, [this, ended] {
        board_.changeParent(down_, false);
        board_.stopAll();
        board_.setScale(kSmall);
        ended();
    });
    after(3.5, [this] {
        host_.playMusic("base_background");
        clearWheelScene();
    });
}

void Wheel::clearWheelScene()
{
    if (feather_) feather_->removeFromParent();
    win_.clear();
    // After a grand jackpot the board is back already; after a free game win it still hangs under
    // up_.
    if (board_.parent() != &down_) board_.changeParent(down_, false);
    board_.setPosition({});
    board_.setScale(kSmall);
    back_.setVisible(false);
    above_.setVisible(false);
    turnIdly();
}

// --- Free games ---

void Wheel::setFreeSceneShowState(bool animated)
{
    // Without animation everything is put straight into its final place, and the nodes of the
    // bonus are hidden rather than moved.
    if (!animated) {
        for (Node* node : {&back_, &above_}) node->setVisible(false);
        down_.setPosition(kFreeX, down_.y());
        return up_.setPosition(kWheelInFree);
    }
    down_.run(moveTo(1, {kFreeX, down_.y()}));
    up_.run(moveTo(1, kWheelInFree));
    back_.run(moveToY(back_, 1, kWheelInFree.y));
    pointer_.run(moveToY(pointer_, 1, kPointerOut));
}

void Wheel::setFreeSceneHideState()
{
    // The small wheel is back 2.4 + 1 = 3.4 seconds after the call.
    down_.run(sequence(delay(2.4), moveTo(1, {kWheelInBase.x, down_.y()})));
    up_.setPosition({});
}

} // namespace grimvale
