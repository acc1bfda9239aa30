/*
 * Slides a small banner of achievement pages in, turns them on timers and takes the banner away
 * again. show() adds the pages and waits for a place on the bubble layer; slideIn() then starts
 * the timers, which turn page by page up to the last and pass to startManualScrollCountdown(),
 * whose end calls hide(). The timers share one action tag and the slides another, so either can be
 * stopped or tested alone. update() moves the banner out when its place is needed and queues it
 * again.
 */
#include "src/Systems/Achievement/Finish/AchievementFinishSmallDialog.h"

#include "engine/draw/Sprite.h"
#include "engine/scene/LateTap.h"
#include "engine/scene/Screen.h"
#include "engine/widgets/ProgressBar.h"
#include "src/Common/ClassRegistry.h"
#include "src/Common/ScreenControl.h"
#include "src/Event/EventCenter.h"
#include "src/Event/EventNames.h"
#include "src/Ports/HeaderFooter.h"
#include "src/Ports/SuspensionHeader.h"
#include "src/Systems/Achievement/AchievementController.h"
#include "src/Systems/Achievement/Base/AchievementItemNode.h"
#include "src/Systems/Achievement/Finish/AnnouncedAchievements.h"
#include "src/Systems/Achievement/Slots/SpecialThemeItemNode.h"
#include "src/UI/CreatorUITools.h"
#include "src/UI/Popup/OnScreen.h"

namespace {

const auto achievementBannerEntry =
    ClassRegistry::entryOf<AchievementFinishSmallDialog>(AchievementBanner::kClass);

constexpr int kBannerSlide = 1, kBannerTimer = 2; // tags of actions
constexpr float kBannerOffScreen = -800;
constexpr double kBannerCountdown = 5;

// A theme's state is looked up by its level, other achievements with level 0. The theme level
// kThemeTasks gets a row type of its own.
std::shared_ptr<Node> createBannerRow(const OpenKey& key)
{
    auto item = AchievementController::getInstance().getState({key.id, key.id.isTheme() ? key.level : 0});
    if (!key.id.isTheme()) return std::make_shared<AchievementItemNode>(*item, true);
    if (key.level == kThemeTasks) return std::make_shared<SpecialThemeItemNode>(*item, true);
    return std::make_shared<ThemeAchievementItemNode>(*item, true);
}

} // namespace

AchievementFinishSmallDialog::AchievementFinishSmallDialog()
{
    setName("finish_small_dialog");
    CreatorUITools::getInstance().createUi(
        "achievement_packs/achievement_achieved_pop/ui/finish_small_dialog", *this);
    ring_ = &need<ProgressBar>("root.progress_bar");
    ring_->setRadial();
    need<Button>("root.close_btn").onClick([this] {
        tell("close_clicked");
        hide();
    });
    need<Button>("root.btn_scroll").onTouch([this](Button::Phase phase, const Touch& touch) {
        if (phase == Button::Phase::Ended || phase == Button::Phase::Cancelled) onTouchEnded(touch.moved());
    });
    setVisible(false);
    setUpdating(true);
    OnScreen::on(Layer::Bubble, *this);
}

// --- Coming and going ---

void AchievementFinishSmallDialog::show(const Value& data)
{
    addPages(data);
    if (pages_.empty()) return removeFromParent();
    for (const char* event :
         {EVENTNAMES::SYSTEM::SCREEN_RESIZE, EVENTNAMES::HEADER::SUSPENSION_HEIGHT_CHANGED})
        EventCenter::registerObjectEvent(
            event, [this](const Value&) { onScreenResize(); }, *this);
    // Set before await(), because slideIn() relies on it: while it is false, onScreenResize() sets
    // no position and startAutoShow() returns.
    isShowing_ = true;
    OnScreen::await(Layer::Bubble, *this, [this] { slideIn(); });
    tell("dialog_shown");
}

void AchievementFinishSmallDialog::tell(std::string_view event, const Value& details) const
{
    if (observer_) observer_(event, details);
}

void AchievementFinishSmallDialog::slideIn()
{
    setVisible(true);
    onScreenResize();
    if (!slidesIn_) return startAutoShow();
    setPosition(kBannerOffScreen, y());
    run(sequence(moveTo(0.2, onScreenPosition()), call([this] {
                     // The slide's goal was fixed at its start; the screen or the header may have
                     // changed since.
                     setPosition(onScreenPosition());
                     startAutoShow();
                 })),
        kBannerSlide);
}

/// What comes at once, such as the theme's dialogs, needs the place.
void AchievementFinishSmallDialog::update(double)
{
    if (!isShowing() || !isVisible() || isActing(kBannerSlide) || OnScreen::isFree(Layer::Bubble, this))
        return;
    cancelTimers();
    isAutoShowing_ = false;
    auto comeBack = [this] { OnScreen::await(Layer::Bubble, *this, [this] { slideIn(); }); };
    // ::hide() is the action that makes the node invisible, which also keeps update() from sending
    // it away again while it waits. The member hide() would end the banner.
    run(sequence(moveTo(0.2, {kBannerOffScreen, y()}), ::hide(), call(comeBack)), kBannerSlide);
}

/// The parent's origin is the middle of the screen.
Vec2 AchievementFinishSmallDialog::onScreenPosition() const
{
    // Height 800, no band, suspension height 60 and shrink 0.5 give top 740 and the point {110,
    // 690}; taking off the screen's centre turns it into the parent's coordinates.
    auto band = Ports::HeaderFooter::getThemeAdaptInfo();
    float top = (band ? band->top : Screen::height()) - Ports::SuspensionHeader::getHeight();
    float shrink = ScreenControl::SHRINKSCALE_H();
    return Vec2{220 * shrink, top - 100 * shrink} - Screen::center();
}

void AchievementFinishSmallDialog::onScreenResize()
{
    setScale(ScreenControl::SHRINKSCALE_H());
    if (isShowing()) setPosition(onScreenPosition());
}

void AchievementFinishSmallDialog::hide()
{
    // The close button, a tap and the countdown can each get here. The first call wins, so the
    // removal is scheduled once.
    if (!std::exchange(isShowing_, false)) return;
    LateTap::onClose(need("root.btn_scroll"));
    isAutoShowing_ = false;
    stopAll();
    mark("isHiding", true); // a dialog that opens now does not pause it
    auto leave = sequence(call([this] { tell("dialog_hidden"); }), removeSelf());
    if (!slidesOut_) return run(leave);
    run(sequence(eased(ease::out(2), moveTo(0.15, onScreenPosition() + Vec2{10, 0})),
                 eased(ease::in(3), moveTo(0.2, {kBannerOffScreen, y()})), leave));
}

// --- Pages ---

void AchievementFinishSmallDialog::addNewAchievement(const Value& data)
{
    int before = pageCount();
    addPages(data);
    if (pageCount() == before) return;
    Value newNodes = Value::table();
    for (int number = before + 1; number <= pageCount(); ++number)
        newNodes.add(Value(page(number).container->children().front()));
    tell("new_achievement_added", {{"newNodes", newNodes}, {"totalCount", pageCount()}});
    // While hidden or sliding, the banner leaves this to slideIn(). If the closing countdown is
    // running, the call cancels it and the pages turn again; if they are turning already, it
    // returns and the timer finds the new pageCount().
    if (isVisible() && !isActing(kBannerSlide)) startAutoShow();
}

void AchievementFinishSmallDialog::addPages(const Value& data)
{
    for (const OpenKey& key : announcedAchievements(data)) {
        bool isFinalTask = key.id.isTheme() && key.level == kThemeTasks;
        if (isFinalTask && data["new_theme_ach"].at(std::to_string(key.id.index))[kThemeTasks] != 1) continue;
        Node& container = need("root.PageView.parent.achieve_parent").add(std::make_shared<Node>());
        container.setVisible(pages_.empty());
        Node& row = container.add(createBannerRow(key));
        row.setAnchor(0, 0);
        // At 0.68 a row 200 high takes 136, so -68 centres it vertically on the container.
        row.setPosition(-196, -68);
        row.setScale(0.68f);
        pages_.push_back({key, &container});
    }
    updateIndicators();
}

void AchievementFinishSmallDialog::updateIndicators()
{
    const std::string sheet = "#achievement_packs/achievement_achieved_pop/textures/small_finish/";
    Node& holder = need("root.page_number");
    holder.removeAllChildren();
    for (int number = 1; number <= pageCount(); ++number) {
        Node& dot = holder.add(std::make_shared<Sprite>(
            sheet + (number == current_ ? "small_finish_4.png" : "small_finish_5.png")));
        dot.setScale(0.8f);
        // Dots stand 20 points apart around the holder's origin: 3 pages give -20, 0 and 20.
        dot.setPosition(static_cast<float>(2 * number - pageCount() - 1) * 10, 0);
    }
}

// The target must exist and differ from current_, or leaving and coming would be the same node. A
// lower number comes in from the left while the old page goes out to the right.
void AchievementFinishSmallDialog::scrollToAchievement(int target)
{
    float side = target < current_ ? -452 : 452;
    Node &leaving = *page(current_).container, &coming = *page(target).container;
    current_ = target;
    leaving.run(sequence(eased(ease::out(2), moveTo(0.3, {-side, 0})), ::hide()));
    coming.setPosition(side, 0);
    coming.setVisible(true);
    coming.run(eased(ease::out(2), moveTo(0.3, {0, 0})));
    updateIndicators();
    tell("achievement_scrolled",
         {{"currentIndex", target}, {"achievementNode", Value(coming.children().front())}});
}

// --- Timers ---

void AchievementFinishSmallDialog::cancelTimers()
{
    stop(kBannerTimer);
    ring_->stopAll();
    ring_->setPercentage(0);
}

void AchievementFinishSmallDialog::startAutoShow()
{
    if (!isShowing() || std::exchange(isAutoShowing_, true)) return;
    scheduleNextAutoShow();
}

// isAutoShowing_ stays true through a pause, which is how resumeAutoShow() knows to go on; the
// page then gets its whole time again. The closing countdown is not paused, as the flag is false
// by then.
void AchievementFinishSmallDialog::pauseAutoShow()
{
    if (isAutoShowing_) cancelTimers();
}

void AchievementFinishSmallDialog::resumeAutoShow()
{
    if (isAutoShowing_) scheduleNextAutoShow();
}

// The extra time covers the 0.3 second page turn. With 2 pages and the default of 5 seconds, the
// page turns at 5, the countdown starts at 5.5 and the banner closes at 10.5.
void AchievementFinishSmallDialog::scheduleNextAutoShow(double extra)
{
    constexpr double kAfterTurn = 0.5;
    cancelTimers();
    auto turn = [this] {
        if (current_ < pageCount()) scrollToAchievement(current_ + 1);
        scheduleNextAutoShow(kAfterTurn);
    };
    auto countDown = [this] {
        if (current_ < pageCount()) return scheduleNextAutoShow(); // a page has come meanwhile
        startManualScrollCountdown();
    };
    if (current_ < pageCount())
        run(sequence(delay(extra + autoShowDuration_), call(turn)), kBannerTimer);
    else if (extra > 0)
        run(sequence(delay(extra), call(countDown)), kBannerTimer);
    else
        startManualScrollCountdown();
}

void AchievementFinishSmallDialog::startManualScrollCountdown()
{
    // Clearing the flag lets startAutoShow() take over again when pages are added. After a swipe
    // the countdown may run on a page that is not the last.
    isAutoShowing_ = false;
    cancelTimers();
    ring_->progressTo(kBannerCountdown, 100);
    run(sequence(delay(kBannerCountdown), call([this] { hide(); })), kBannerTimer);
}

// --- Tap and swipe ---

void AchievementFinishSmallDialog::onTouchEnded(Vec2 moved)
{
    constexpr float kSwipe = 30;
    if (!isShowing() || pages_.empty()) return;
    if (moved.length() < kSwipe) {
        AchievementController::getInstance().onEnterMain(page(current_).key);
        return hide();
    }
    // A move to the right goes back a page. {50, 20} turns, as 50 is above max(30, 20); {35, 60}
    // does not, being more vertical than horizontal. A move that turns nothing leaves the timers
    // as they were.
    int target = current_ + (moved.x > 0 ? -1 : 1);
    bool isSliding = page(current_).container->isActing();
    if (std::abs(moved.x) <= std::max(kSwipe, std::abs(moved.y)) || isSliding || target < 1 ||
        target > pageCount())
        return;
    scrollToAchievement(target);
    isAutoShowing_ ? scheduleNextAutoShow() : startManualScrollCountdown();
}
