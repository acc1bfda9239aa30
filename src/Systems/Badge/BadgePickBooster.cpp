/*
 * Runs the booster's part of a pick: the progress bar, the change of background and music, and the
 * reel that draws the multiplier. The looks follow isBooster_, which is taken from the
 * controller's progress only in setBoosterPickFlag(), so that call has to come before refreshBg().
 * For a booster pick the steps chain through callbacks: reel spin, stop, jump, flight to the
 * boxes, title, and at last the caller's `drawn`.
 */
#include "src/Systems/Badge/BadgePickBooster.h"

#include "engine/core/Text.h"
#include "engine/text/Label.h"
#include "engine/widgets/Gauge.h"
#include "src/HControllers/AudioControl.h"
#include "src/HControllers/Jukebox.h"
#include "src/Systems/Activity/Boards/BaseReel.h"
#include "src/Systems/Badge/BadgeArt.h"
#include "src/Systems/Badge/BadgeController.h"
#include "src/Systems/Badge/BadgePickBoxes.h"
#include "src/UI/ActionTools.h"
#include "src/UI/AnimationCommon.h"
#include "src/UI/CreatorUITools.h"

#include <algorithm>

namespace {

const char* musicOf(bool isBooster)
{
    return isBooster ? "theme_main_booster_bg" : "theme_main_normal_bg";
}

BadgeController& badges()
{
    return BadgeController::getInstance();
}

} // namespace

BadgePickBooster::BadgePickBooster(Node& root, BadgePickBoxes& boxes) : root_(root), boxes_(boxes)
{
    for (Node* hidden : {&mul_, &light_, &title_}) hidden->setVisible(false);
    configMulNode();
    // Set before refreshBg(), which reads the flag. Without animation the background appears at
    // once and no music starts; that is left to startMusic().
    setBoosterPickFlag();
    refreshBg(false);
    refreshProgressNode();
}

/// The largest multiplier has a label of its own.
void BadgePickBooster::configMulNode()
{
    std::vector<int> factors;
    for (int factor = 1; factor <= badges().getPickProgressLen(); ++factor) factors.push_back(factor);
    auto draw = [most = factors.back()](Node& cell, int factor) {
        Node& item = cell.add(CreatorUITools::getInstance().createUi("badge/ui/pick_reel_item")).need("root");
        for (const char* name : {"label_mul", "label_mul_booster"}) {
            item.need<Label>(name).setText(format("x%d", factor));
            // Exactly one of the two labels is visible: with a length of 5, x1 to x4 use label_mul
            // and x5 uses label_mul_booster.
            item.need(name).setVisible((factor == most) == (std::string_view(name) == "label_mul_booster"));
        }
    };
    mulReel = &mul_.add(std::make_shared<BaseReel>(Size{270, 84}, factors, draw));
    mulReel->motion = {
        .speedUpTime = 1, .maxSpeed = 1260, .speedDownTime = 2.5, .downBounce = 56, .downBounceTime = 0.3};
}

void BadgePickBooster::setBoosterPickFlag()
{
    // With a length of 5, a progress of 4 is still a plain pick and 5 is a booster. The result is
    // stored, so progress that changes during the pick does not change the looks midway.
    isBooster_ = badges().getPickProgress() >= badges().getPickProgressLen();
}

void BadgePickBooster::startMusic() const
{
    if (!AudioControl::isMusicMute()) BadgeArt::playSound(musicOf(isBooster_), true);
}

/// The booster's background comes and goes on top of the other, so that nothing behind them shows through.
void BadgePickBooster::refreshBg(bool animate)
{
    Node& ground = root_.need("booster_bg");
    if (!animate) return ground.setVisible(isBooster_);
    // When the kind of pick stays the same, the music plays on without a restart.
    if (ground.isVisible() == isBooster_) return;
    title_.setVisible(false);
    BadgeArt::playSound("pick_change_bg");
    // The flag already stands for the next pick, so its opposite names the music that is still
    // playing.
    Jukebox::stopMusic(musicOf(!isBooster_));
    startMusic();
    // On the way into the booster the bar stays; playMultiNodeSpine() hides it when the reel
    // comes.
    if (isBooster_) return ActionTools::graduallyShow(ground, 0, 0.5);
    // The bar was hidden during the booster, so it gets the new count before it fades in.
    refreshProgressNode();
    for (Node* going : {&ground, &mul_, &light_}) ActionTools::graduallyHide(*going, 0, 0.5);
    ActionTools::graduallyShow(bar_, 0, 0.5);
}

void BadgePickBooster::refreshProgressNode()
{
    int current = badges().getPickProgress(), length = badges().getPickProgressLen();
    bar_.need<Gauge>("progress").setPercentage(100.0 * current / length);
    bar_.need<Label>("label_progress").setText(format("%d/%d PICKS", current, length));
}

void BadgePickBooster::playPickProgressSpine()
{
    // The server's count already includes this pick, so the bar starts one step back: 3 of 5 moves
    // from 40 to 60 percent. The minimum of 1 keeps the start from falling below zero.
    double length = badges().getPickProgressLen(), current = std::max(badges().getPickProgress(), 1);
    if (current > length) return;
    auto& bar = bar_.need<Gauge>("progress");
    bar.setPercentage(100 * (current - 1) / length);
    // The label changes only now, when the bar has arrived.
    bar.progressTo(1, 100 * current / length, [this] { refreshProgressNode(); });
}

void BadgePickBooster::playProgressSpine()
{
    BadgeArt::playSpine(bar_.need("spine_progress"), "pick_progress", "animation", false);
}

/// The reel takes the bar's place and stops at the server's multiplier.
void BadgePickBooster::playMultiNodeSpine(const std::function<void()>& drawn)
{
    constexpr double kAtFullSpeed = 1;
    ActionTools::graduallyHide(bar_, 0, 0.5);
    ActionTools::graduallyShow(light_, 0.5, 0.2);
    // refreshBg() fades this node out after a booster pick. Whatever still runs on it is stopped
    // and its opacity restored, or the reel could stay invisible or vanish again.
    mul_.stopAll();
    mul_.setOpacity(255);
    mul_.setScale(0);
    mul_.run(sequence(
        delay(0.5), ::show(), scaleTo(0.2, 1.5f), scaleTo(0.1, 0.95f), scaleTo(0.1, 1), call([this, drawn] {
            BadgeArt::playSound("pick_mul_spine");
            mulReel->startSpin();
            // The stop is timed at 1 + 1 = 2: the speed-up and then one at full speed. The lambdas
            // hold copies of `drawn`, since they run long after this call has returned.
            mulReel->doStopSpin(badges().getPickMulti(), mulReel->motion.speedUpTime + kAtFullSpeed,
                                [this, drawn] { onReelStop(drawn); });
        })));
}

void BadgePickBooster::onReelStop(const std::function<void()>& drawn)
{
    BadgeArt::playSound("pick_reel_stop");
    Build::createAnimSequence(mul_, {Build::createAnimDelayTime(mul_, 0.5), Build::createAnimJump(mul_, 1),
                                     Build::createAnimDelayTime(mul_, 0.5),
                                     Build::createAnimCallFunc(mul_, [this, drawn] { playMulitFly(drawn); })})
        ->runAnim();
}

void BadgePickBooster::playMulitFly(const std::function<void()>& drawn)
{
    // The flight starts at once, and the delay of 1 leaves it time before the title appears and
    // `drawn` lets the caller go on.
    boxes_.flyMultiplier(mul_.position(), badges().getPickMulti());
    mul_.run(sequence(delay(1), call([this, drawn] {
                          title_.setVisible(true);
                          title_.setScale(0);
                          Build::createAnimBreakingDown(title_, 1)->runAnim();
                          drawn();
                      })));
}
