/*
 * Runs the full-screen count of a big win. The constructor finds the highest tier, begin() starts
 * count(), and count() builds one sequence that raises the number tier by tier. Its last step and
 * a skip both go through closeAfter(), which completes the count by endCount(), waits, fades and
 * removes the display. The count and the closing share one action tag, so either can be cut short
 * by the next closeAfter().
 */
#include "src/Systems/HeaderFooter/BigWinDisplay.h"

#include "engine/draw/Particles.h"
#include "engine/draw/Sprite.h"
#include "engine/scene/LateTap.h"
#include "engine/scene/Screen.h"
#include "engine/scene/Stage.h"
#include "engine/text/Label.h"
#include "rules/Slots/WinTiers.h"
#include "src/Common/FONTS.h"
#include "src/Event/EventCenter.h"
#include "src/Event/EventNames.h"
#include "src/HControllers/AudioControl.h"
#include "src/HControllers/Jukebox.h"
#include "src/UI/ActionTools.h"
#include "src/UI/BackKey.h"
#include "src/UI/CreatorUITools.h"
#include "src/UI/Popup/OnScreen.h"

namespace {

const std::string kWinEffects = "commonEffect/winCoinsEffects/default/";

struct WinTier {
    const char* name;
    double coinsPerSecond; // from each emitter of the shower
    Color light;
};
// The order must match WinTiers::kBets, because one index is used for both. The name also picks
// the title picture and the music: "big" leads to title_big.png and bigwin/tier_big.
const WinTier kWinTiers[] = {
    {"big", 14, {90, 170, 255}},
    {"huge", 20, {255, 90, 210}},
    {"massive", 28, {70, 240, 170}},
    {"sensational", 38, {255, 150, 50}},
};

constexpr int kWinFlowTag = 1;

} // namespace

bool BigWinDisplay::isBigWin(double coins, double bet)
{
    // Without the check, a bet of 0 would make any win a big one, even one of 0 coins.
    return bet > 0 && coins >= WinTiers::kBig * bet;
}

BigWinDisplay::BigWinDisplay(Win win) : win_(std::move(win))
{
    setName("big_win");
    setVisible(false);
    OnScreen::on(Layer::Win, *this);
    CreatorUITools::getInstance().createUi(kWinEffects + "ui/big_win", *this);
    // The last threshold that is reached wins, so the thresholds have to rise. A win below them
    // all stays at tier 0.
    for (size_t tier = 0; tier < std::size(kWinTiers); ++tier)
        if (win_.coins >= WinTiers::kBets[tier] * win_.bet) lastTier_ = tier;

    // Used at once and again after each resize. The parent's origin is at the lower edge, so half
    // the height centers the display.
    auto fit = [this](const Value&) {
        setPosition(0, Screen::height() / 2);
        need("root").setScale(std::clamp(Screen::height() / Screen::kDesignHeight, 0.85f, 1.1f));
    };
    fit({});
    EventCenter::registerObjectEvent(EVENTNAMES::SYSTEM::SCREEN_RESIZE, fit, *this);
    setTouch({.began = [](const Touch&) { return true; }, .ended = [this](const Touch&) { skip(); }});
    BackKey::listen(*this, [this] { skip(); });

    // The jackpot's title is set once here; showTier() then leaves it alone.
    if (win_.isGrandJackpot) showTitle("grand_jackpot");
    need("root.light.rays").run(forever(rotateBy(12, 360)));
    need("root.light.inner_rays").run(forever(rotateBy(8, -360)));
    ActionTools::respirationNode(need("root.title.words"));
}

void BigWinDisplay::begin()
{
    AudioControl::getInstance().lowerMusic(true);
    ActionTools::popupSuccessively({&need("root.heap"), &need("root.amount")}, 0, 0.1);
    ActionTools::graduallyShow(*this, 0, 0.2);
    count();
}

void BigWinDisplay::onExit()
{
    // The music comes back here and not in closeAfter(), so it also does when the display is
    // removed from outside.
    AudioControl::getInstance().lowerMusic(false);
}

/// Each tier has the same time, so the number runs faster and faster.
void BigWinDisplay::count()
{
    constexpr double kTierSeconds = 2, kAdmire = 1.6;
    std::vector<Action> steps;
    double from = 0;
    for (size_t tier = 0; tier <= lastTier_; ++tier) {
        // With thresholds of 10 and 20 bets, a bet of 100 and a win of 2500, tier 0 would count
        // from 0 to 2000 and tier 1 from 2000 to 2500.
        double to = tier == lastTier_ ? win_.coins : WinTiers::kBets[tier + 1] * win_.bet;
        steps.push_back(call([this, tier] { showTier(tier); }));
        // A win that lies exactly on its tier's threshold leaves nothing to count in the last
        // step.
        if (to > from)
            steps.push_back(progress(kTierSeconds, from, to, [this](double at) { showCoins(at); }));
        from = to;
    }
    steps.push_back(call([this] { closeAfter(kAdmire); }));
    // The first tier shows without waiting for the sequence, whose own call for tier 0 then finds
    // it shown and does nothing.
    showTier(0);
    run(sequenceOf(std::move(steps)), kWinFlowTag);
}

void BigWinDisplay::showTier(size_t index)
{
    // shownTier_ starts empty, so even tier 0 counts as a change the first time.
    if (std::exchange(shownTier_, index) == index) return;
    const WinTier& tier = kWinTiers[index];
    if (!win_.isGrandJackpot) showTitle(tier.name);
    need("root.light.glow").run(tintTo(0.3, tier.light));
    need<Particles>("root.burst").restart();
    for (const char* emitter : {"rain", "left", "right"})
        need("root.shower").need<Particles>(emitter).setEmissionRate(tier.coinsPerSecond);
    Jukebox::playMusic("bigwin/tier_" + std::string(tier.name));
}

void BigWinDisplay::showTitle(const std::string& name)
{
    need<Sprite>("root.title.words").setPicture(kWinEffects + "nopack/title_" + name + ".png");
    Node& title = need("root.title");
    title.stopAll();
    title.setScale(0.2f);
    title.run(eased(ease::backOut, scaleTo(0.35, 1)));
}

// counted and countEnded are called without a check, so a Win must set both; closed may stay
// empty.
void BigWinDisplay::showCoins(double coins)
{
    need<Label>("root.amount.number").setText(FONTS::format(coins, true));
    win_.counted(coins);
}

void BigWinDisplay::endCount()
{
    // Runs once, whether the count ends by itself or by a skip. A skip goes straight to the last
    // tier and the full amount, passing over the tiers between.
    if (!std::exchange(isCounting_, false)) return;
    showTier(lastTier_);
    showCoins(win_.coins);
    need("root.amount").run(sequence(scaleTo(0.1, 1.12f), eased(ease::backOut, scaleTo(0.3, 1))));
    win_.countEnded();
}

void BigWinDisplay::skip()
{
    constexpr double kGlance = 0.7;
    // isClosing_ is set only when the fade begins, so a second tap during the 0.7 seconds closes
    // the display at once. Before begin() it is invisible and taps do nothing.
    if (isVisible() && !isClosing_) closeAfter(isCounting_ ? kGlance : 0);
}

void BigWinDisplay::closeAfter(double seconds)
{
    endCount();
    stop(kWinFlowTag);
    auto leave = [this] {
        // The callback is moved out first, since removal may destroy this object and win_ with it.
        auto closed = std::move(win_.closed);
        removeFromParent();
        Stage::shared().touches().onChange();
        LateTap::onClose();
        if (closed) closed();
    };
    run(sequence(delay(seconds), call([this] { isClosing_ = true; }), fadeOut(0.25), call(leave)),
        kWinFlowTag);
}
