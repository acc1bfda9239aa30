/*
 * Moves a moon between its base and free places, and blends its base and free looks, which lie
 * over each other and differ in opacity. Place and look are separate: entering free games changes
 * both, while setFreeSceneHideState() changes the place and the idle glow, and showBaseMoonState()
 * brings back the look. The rings turn by themselves from the start. The glow of a good result is
 * one skeleton that is hung into the scene when needed.
 */
#include "src/Themes/GrimvaleScenery/Moon.h"

#include "src/UI/ActionTools.h"

namespace grimvale {

namespace {

constexpr Vec2 kBasePlace(303, 160), kFreePlace(0, 340), kSliderOut(-410, -224);
// The scales multiply, as the moon lies within the group: 0.91 * 0.8 = 0.728 in the base game.
constexpr float kBaseScale = 0.91f, kSmallMoon = 0.8f;
constexpr const char* kWinAnimations[] = {"win_blue", "win_cyan", "win_purple", "win_orange", "win_green"};

void turn(Node& ring, float degrees, double seconds)
{
    ring.stopAll();
    ring.run(forever(rotateBy(seconds, degrees)));
}

} // namespace

Moon::Moon(const SceneryHost& host)
    : SceneryPart(host), group_(host.part("moon_node")), idle_(group_.need("idle")),
      moon_(group_.need("moon")), freeMoon_(moon_.need("moon2")),
      slider_(freeMoon_.need("node")), inner_{group_.need("inner.inner1"), group_.need("inner.inner2")},
      outer_{group_.need("outer.outer1"), group_.need("outer.outer2")}, winBase_(host.part("moon_win_base")),
      winFree_(host.part("moon_win_free")), win_(host.makeSkeleton("moon_win"))
{
    for (Node* types : {&inner_.free, &outer_.free, &slider_}) ActionTools::showOnlyChild(*types, "");
    freeMoon_.setVisible(false);
    // The rings turn against each other, the inner one once a minute and the outer one in two and
    // a half.
    turn(group_.need("inner"), -360, 60);
    turn(group_.need("outer"), 360, 150);
    PlayMoonEffectIdle(false);
    showBaseMoonState(false);
}

void Moon::PlayMoonEffectIdle(bool is_free)
{
    const char* animation = is_free ? "idle_fg" : "idle_base";
    // The skeleton is made on the first call; later calls change its animation.
    if (glow_)
        glow_->play(animation, true);
    else
        glow_ = host_.playLoop("moon_idle", animation, idle_);
}

void Moon::setFreeSceneShowState(bool animated, int fg_type)
{
    constexpr double kTime = 2.5;
    PlayMoonEffectIdle(true);
    showFreeMoonState(fg_type, animated);
    if (animated) return group_.run(together(moveTo(kTime, kFreePlace), scaleTo(kTime, 1)));
    group_.setPosition(kFreePlace);
    group_.setScale(1);
}

void Moon::setFreeSceneHideState()
{
    PlayMoonEffectIdle(false);
    group_.run(together(moveTo(3.5, kBasePlace), scaleTo(2.5, kBaseScale)));
}

void Moon::showFreeMoonState(int fg_type, bool animated)
{
    constexpr double kTime = 2.5;
    // Without a type the moon keeps its look, though the caller still moves and enlarges it.
    if (fg_type == 0) return;
    std::string type = std::to_string(fg_type);
    // The copies hold references, so the changes reach the real nodes.
    for (const Ring& ring : {inner_, outer_}) {
        ring.free.setVisible(true);
        ActionTools::showOnlyChild(ring.free, type);
        fade(ring.free, 0, 255, kTime, animated);
        // Starts from the present opacity, so a base ring that is already hidden does not flash
        // up.
        fade(ring.base, ring.base.opacity(), 0, kTime, animated);
    }
    freeMoon_.setVisible(true);
    ActionTools::showOnlyChild(slider_, type);
    fade(freeMoon_, 0, 255, kTime, animated);
    slider_.setPosition(animated ? kSliderOut : Vec2());
    if (!animated) return moon_.setScale(1);
    slider_.run(moveTo(kTime, {}));
    moon_.run(scaleTo(2, 1));
}

void Moon::showBaseMoonState(bool animated)
{
    for (const Ring& ring : {inner_, outer_}) {
        fade(ring.free, 255, 0, 3, animated);
        fade(ring.base, ring.base.opacity(), 255, 3, animated);
    }
    fade(freeMoon_, 255, 0, 2, animated);
    slider_.setPosition(animated ? Vec2() : kSliderOut);
    if (!animated) return moon_.setScale(kSmallMoon);
    slider_.run(moveTo(2, kSliderOut));
    // Ends after 3.5 seconds, as long as the group needs for its way back in
    // setFreeSceneHideState().
    moon_.run(sequence(delay(1.5), scaleTo(2, kSmallMoon)));
}

// --- The glow of a good result ---

void Moon::showWin(bool is_free, int fg_type)
{
    clearWin();
    (is_free ? winFree_ : winBase_).add(win_);
    // Type 3 plays the third animation, win_purple; a type of 0 is raised to 1 and plays win_blue.
    win_->play(is_free ? kWinAnimations[std::clamp(fg_type, 1, 5) - 1] : "win_base", false);
    // Ends a fade-out that hideWin() may have left running, whose last step would take the new
    // glow away.
    win_->stopAll();
    fade(*win_, 0, 255, 0.4);
    isWinShown_ = true;
}

void Moon::hideWin()
{
    // A second call must not start another fade-out.
    if (!isWinShown_) return;
    isWinShown_ = false;
    win_->run(sequence(fadeTo(0.4, 0), call([this] { clearWin(); })));
}

void Moon::clearWin()
{
    if (win_->parent()) win_->removeFromParent();
}

} // namespace grimvale
