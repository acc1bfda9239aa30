/*
 * Shows a button at the left edge of the screen that opens the manager's dialog and tells whether
 * a boost is on, with its time left. Events slide it in and out or place it anew, while update()
 * polls the boost and the state of the spin. isShown_ and isOn_ hold what is shown now, so that
 * slide() and update() act only on a change.
 */
#include "src/SlotGameTheme/RaroDozuv/RaroDozuvBar.h"

#include "engine/scene/Screen.h"
#include "engine/skeleton/Skeleton.h"
#include "engine/widgets/Button.h"
#include "src/Common/ScreenControl.h"
#include "src/Common/ServerClock.h"
#include "src/Event/EventCenter.h"
#include "src/Event/EventNames.h"
#include "src/Ports/HeaderFooter.h"
#include "src/Ports/SuspensionHeader.h"
#include "src/SlotGameTheme/RaroDozuv/RaroDozuvManager.h"
#include "src/UI/CreatorUITools.h"
#include "src/UI/Labels/CountDownLabel.h"

RaroDozuvBar::RaroDozuvBar(RaroDozuvManager& manager)
    : manager_(manager),
      root_(
          add(CreatorUITools::getInstance().createUi("common_theme/RaroDozuv/ui/sidebar_item")).need("root"))
{
    setName("gmBar");
    auto& button = root_.need<Button>("enter_btn");
    button.setPressedNode(root_);
    button.onClick([this] { manager_.showDialog({}, true); });
    auto on = [this](const char* event, const std::function<void()>& handler) {
        EventCenter::registerObjectEvent(
            event, [handler](const Value&) { handler(); }, *this);
    };
    on(EVENTNAMES::THEME::ON_ENTER_THEME_FINISH, [this] { slide(true); });
    on(EVENTNAMES::THEME::FORCE_SHOW_GM_SIDEBAR, [this] { slide(true); });
    on(EVENTNAMES::THEME::FORCE_HIDE_GM_SIDEBAR, [this] { slide(false); });
    on(EVENTNAMES::SYSTEM::SCREEN_RESIZE, [this] { place(); });
    on(EVENTNAMES::HEADER::SUSPENSION_HEIGHT_CHANGED, [this] { place(); });
    // update() reacts only to a change, so the first state has to be shown here.
    showBooster(manager_.getPlayerBoosterState());
    place();
    setUpdating(true);
}

/// A boost may come with any reward, and no event tells of that. The bar is grey only while auto spin keeps
/// it from being used, since it would blink at each other spin. A boost that is on stays lit.
void RaroDozuvBar::update(double)
{
    if (bool isOn = manager_.getPlayerBoosterState(); isOn != isOn_) showBooster(isOn);
    const SlotDataManager& data = SlotDataManager::getInstance();
    // Untouchable in every spin or feature, though grey only under auto spin: in a single spin by
    // hand the bar keeps its colours but ignores touches.
    root_.need<Button>("enter_btn").setTouchable(isShown_ && !data.isSpinOrFeatureState());
    root_.setGrey(!isOn_ && data.isSpinOrFeatureState() && data.isAutoSpin());
}

void RaroDozuvBar::showBooster(bool isOn)
{
    isOn_ = isOn;
    root_.need<Skeleton>("bg").play(isOn ? "on" : "off", true);
    root_.need("bg2").setVisible(!isOn);
    root_.need("time_node").setVisible(isOn);
    if (!isOn) return;
    // Asks the manager for the end at each call, so a boost that is prolonged counts down to its
    // new end.
    CountDownLabel::start(root_.need<Label>("time_node.time_label"), [this] {
        return ServerClock::getTsLeftTimeNew(manager_.getPlayerBoosterEndTimeStamp());
    });
}

void RaroDozuvBar::slide(bool isShown)
{
    // Showing a bar that is already shown, or hiding a hidden one, must not start the movement
    // again.
    if (std::exchange(isShown_, isShown) == isShown) return;
    stopAll();
    setPosition(restingPlace(!isShown)); // the header may have moved since it was placed
    setVisible(true);
    // The bar stays visible while it slides out and is hidden only on arrival.
    run(sequence(eased(ease::backOut, moveTo(0.35, restingPlace(isShown))),
                 call([this] { setVisible(isShown_); })));
}

void RaroDozuvBar::place()
{
    // A slide still under way would carry the bar to its old place, so it is stopped and its
    // outcome set at once, visibility included.
    stopAll();
    // The scale comes first because restingPlace() reckons with it.
    setScale(std::max(0.85f, ScreenControl::SHRINKSCALE_H()));
    setPosition(restingPlace(isShown_));
    setVisible(isShown_);
}

/// The origin of a theme's layers is the middle of the screen.
Vec2 RaroDozuvBar::restingPlace(bool isShown) const
{
    // At scale 1 the bar rests at x = 60, or at -120 when hidden; at 0.85 that is 51 and -102.
    // With the band's top at 1000 and a suspension header of 100, y is 900 - 166 = 734 at scale 1.
    // The screen's centre is then taken off both.
    constexpr float kFromEdge = 60, kBelowHeader = 166;
    auto band = Ports::HeaderFooter::getThemeAdaptInfo();
    float top = (band ? band->top : Screen::height()) - Ports::SuspensionHeader::getHeight(),
          scale = this->scale().x;
    return Vec2{(isShown ? kFromEdge : -2 * kFromEdge) * scale, top - kBelowHeader * scale} -
           Screen::center();
}
