/*
 * Slides the sidebar open and shut and keeps its column of icons filled, fitted and flagged. A
 * slide enters Locked, moves root_ between close_pos and open_pos and enters Visible or Hidden on
 * arrival; onEntry() and onLeave() do what depends on the state. Content takes another path:
 * updateTipsView() rebuilds the slots from the controller's entries, lays out the column if
 * something changed, then refreshes the red points and tells the room watcher. While the sidebar
 * is highlighted, origin_ holds the parent and state it will return to, and methods that place or
 * open it by themselves leave it alone.
 */
#include "src/Systems/ActivitySidebar/ActivitySidebarNode.h"

#include "engine/core/Log.h"
#include "engine/scene/Screen.h"
#include "engine/widgets/Button.h"
#include "src/Common/CurrentScene.h"
#include "src/Common/ScreenControl.h"
#include "src/Config/ClientRecord.h"
#include "src/Event/EventCenter.h"
#include "src/Model/User.h"
#include "src/Model/libMM.h"
#include "src/Systems/ActivitySidebar/ActivitySidebarController.h"
#include "src/Systems/HeaderFooter/HeaderFooterControl.h"
#include "src/UI/ActionTools.h"
#include "src/UI/CreatorUITools.h"
#include "src/UI/Popup/OnScreen.h"
#include "src/UI/RedPointTools.h"
#include "src/UI/ThemePause.h"

#include <algorithm>
#include <cmath>

namespace {

// Separate tags let a slide, a pending change and the fade run on root_ together and be stopped
// one by one.
enum SidebarTag { kSlideTag = 999, kDelayedChangeTag, kHighlightFadeTag };

ActivitySidebarController& sidebarCtl()
{
    return ActivitySidebarController::getInstance();
}

// Called from the constructor's initialiser list: root_ must exist before the members that are
// looked up in it.
Node& buildSidebarLayout(Node& view)
{
    CreatorUITools::getInstance().createUi("sidebar/ui/lobby_tips_view", view);
    return view.need("root");
}

// The wish to show all wins even in a theme. Elsewhere the configured number counts, 8 by default,
// kept within 1 to 99: 0 becomes 1 and 150 becomes 99.
int displayLimit(bool show_all_icon)
{
    constexpr int kAll = 9, kInTheme = 4, kUsual = 8;
    if (show_all_icon) return kAll;
    if (CurrentScene::inTheme()) return kInTheme;
    return static_cast<int>(
        std::clamp<int64_t>(libMM::getIntegerForKey("sidebar_display_limit", kUsual), 1, 99));
}

} // namespace

ActivitySidebarNode::ActivitySidebarNode()
    : root_(buildSidebarLayout(*this)), change_btn_(root_.need<Button>("change_btn")),
      red_point_node(change_btn_.need("red_point_node")),
      states_([this](SidebarState state) { onEntry(state); }, [this](SidebarState state) { onLeave(state); }),
      slots_(root_.need("icons_node.sport_clip.sport_node")),
      column_(root_.need("icons_node"), slots_,
              {[this] { cancelDelayedChange(); }, [this] { recordTap(); }, [this] { clearBubbleTip(); }}),
      max_count(displayLimit(false))
{
    setName("sidebar");
    // Keeps the root's own actions running while a theme is paused; otherwise a slide could stop
    // halfway and leave the sidebar Locked.
    root_.mark("isThisNodeForbidPause", true);
    change_btn_.setFeedback(Button::Feedback::ZoomAndGrey);
    change_btn_.onClick([this] { on_change_btn_clicked(); });
    Node& frame = root_.need("icons_node.bg");
    // Only touches that begin inside the frame are taken. Letting go counts as a tap and calls off
    // a pending automatic close, since the player is using the sidebar.
    frame.setTouch({.began = [&frame](const Touch& touch) { return frame.containsWorld(touch.position); },
                    .ended =
                        [this](const Touch&) {
                            recordTap();
                            cancelDelayedChange();
                        }});
    listen();

    // A beginner's first sidebar in a theme opens by itself, once no feature lies below it.
    bool isOpen =
        !CurrentScene::inTheme() || (sidebarCtl().isAvailable() && sidebarCtl().getSidebarExpanded());
    // Placed without a slide, so that position and state agree from the start. Outside a theme it
    // starts open; in a theme it needs level 2 and the player's last choice to be open.
    root_.setPosition(isOpen ? open_pos : close_pos, 0);
    states_.changeState(isOpen ? SidebarState::Visible : SidebarState::Hidden);
}

void ActivitySidebarNode::listen()
{
    namespace Event = EVENTNAMES;
    auto on = [this](const char* event, EventCenter::Listener heard) {
        EventCenter::registerObjectEvent(event, std::move(heard), *this);
    };
    on(Event::SYSTEM::DOWNLOAD_SUCCESS, [this](const Value& package) {
        // Other packages are ignored, so the list is rebuilt only for a slot that waits for this
        // one.
        if (slots_.waitsFor(package["down_key"].toText())) updateTipsView(true);
    });
    on(Event::LOBBY::ON_SCENE_ENTER, [this](const Value&) {
        if (sidebarCtl().getSidebarExpanded()) showSidebar();
    });
    on(Event::USER::LEVEL, [this](const Value&) {
        if (!sidebarCtl().isAvailable()) return;
        updateTipsView();
        EventCenter::pushEvent(Event::SIDEBAR::ADD_LEVEL_REFRESH_SIDEBAR);
    });
    on(Event::SIDEBAR::UPDATE_LOBBY_ICON, [this](const Value&) {
        if (sidebarCtl().isAvailable()) updateTipsView();
    });
    on(Event::LOBBY::REFRESH_DAY, [this](const Value&) {
        // The new day's showing waits until the bubble layer is free, so it does not open across
        // something already on the screen.
        if (CurrentScene::inTheme()) OnScreen::await(Layer::Bubble, *this, [this] { onAutoShow(); });
    });
    // Only a sidebar built at level 1 listens for this. One built later has no first opening to
    // show.
    if (User::getInstance().getLevel() == 1)
        on(Event::USER::LEVEL_TWO, [this](const Value&) { onAutoShow(); });
    on(Event::SIDEBAR::UPDATE_RED, [this](const Value&) { refreshRedPoint(); });
    on(Event::THEME::SPIN_OR_FEATURE,
       [this](const Value& data) { isSpinOrFeature_ = data["spin_or_feature"].boolean(); });
    on(Event::THEME::FINISH_ACTIONS, [this](const Value&) {
        // The exchange clears the note, so a sidebar that made room is opened again once, not
        // after every later spin.
        if (std::exchange(hasMadeRoom_, false)) stayOpen();
        onAllReelStop();
    });
    on(Event::SIDEBAR::UPDATE_DISPLAY_LIMIT,
       [this](const Value& data) { onUpdateDisplayLimit(data["show_all_icon"].boolean()); });
    on(Event::SIDEBAR::SIDEBAR_ICON_DISAPPEAR, [this](const Value& data) { sidebarIconDisappear(data); });
    // Put off to the next step of root_'s actions, so that the event has gone round before header
    // and parent are measured.
    on(Event::SYSTEM::SCREEN_RESIZE,
       [this](const Value&) { root_.run(sequence(delay(0), call([this] { adaptToScreen(); }))); });
}

// --- Place and list ---

void ActivitySidebarNode::adaptToScreen()
{
    constexpr float kBelowHeader = 105, kSmallest = 0.75f; // at which countdowns can still be read
    auto header = HeaderFooterControl::getInstance().getCurHeader();
    // A highlighted sidebar stands in a borrowed parent and must not be moved by the rules of its
    // usual place. Without a parent there is nothing to measure.
    if (origin_ || !parent()) return;
    if (!CurrentScene::inTheme()) {
        setPosition(parent()->width(), parent()->height());
    } else if (header) {
        // The scale stops at 0.75 but the distance below the header shrinks on. With a factor of
        // 0.6 the sidebar is drawn at 0.75 and hangs 105 * 0.6 = 63 below the header's reference
        // point.
        float shrink = ScreenControl::SHRINKSCALE_H();
        setScale(std::max(kSmallest, shrink));
        setPosition(parent()->fromWorld(
            {Screen::width(), header->getHeaderReferenceInfo().y - kBelowHeader * shrink}));
        tips_.place();
    }
    updateTipsView();
}

void ActivitySidebarNode::updateTipsView(bool is_download_success)
{
    constexpr float kFrame = 56; // of the column, above and below its window
    bool hasChanged = slots_.rebuild(sidebarCtl().getActivityIconList(), states_.state());
    SidebarGeometry geometry{.max_count = max_count, .inTheme = CurrentScene::inTheme()};
    for (const auto& slot : slots_.activity_list()) geometry.heights.push_back(slot.height);
    // While highlighted, the height of the original parent counts, not that of the dialog.
    const Node* home = origin_ ? origin_->parent.get() : parent();
    // The free height below the sidebar in its own units. A result of 0 means that no bound is
    // known, and then max_count alone limits the column.
    float room = showsAll_          ? toWorld({}).y / worldScale().y
                 : geometry.inTheme ? roomInTheme()
                 : home             ? home->height()
                                    : 0;
    // With max_count 4 and room for 3, the limit becomes 3. Five slots then also get a window cut
    // to the room; two slots fit as they are and need none.
    if (int fitting = geometry.countThatFits(room - kFrame); room > 0 && fitting < max_count) {
        geometry.max_count = fitting;
        if (fitting < geometry.count()) geometry.window = geometry.windowFor(room - kFrame);
    }

    // Set before tellRoom(), which reads this visibility.
    root_.setVisible(slots_.count() > 0 && sidebarCtl().isAvailable());
    // The layout is skipped when neither slots nor geometry changed, so frequent refresh events do
    // not disturb the column.
    if (hasChanged || geometry != column_.geometry()) column_.layOut(geometry, is_download_success);
    refreshRedPoint();
    tellRoom();
}

/// Down to the theme's node `sidebar_end`, if the open column would cover that; else 0.
float ActivitySidebarNode::roomInTheme() const
{
    Node* end = Stage::shared().scene()->findDeep("sidebar_end");
    // Without the node, x is exactly -close_pos and the result is 0. If close_pos were 200, an end
    // at (-150, -400) would give 400, while one at (-250, -400) lies beside the column and gives
    // 0.
    Vec2 place = end ? fromWorld(end->toWorld({})) : Vec2{-close_pos, 0};
    return place.x > -close_pos ? -place.y : 0;
}

void ActivitySidebarNode::onUpdateDisplayLimit(bool show_all_icon)
{
    // Both values are stored even while the sidebar is not available, so the next update uses
    // them.
    showsAll_ = show_all_icon;
    max_count = displayLimit(show_all_icon);
    if (sidebarCtl().isAvailable()) updateTipsView();
}

void ActivitySidebarNode::watchRoom(std::function<void(bool)> tell)
{
    tellRoom_ = std::move(tell);
    // An empty value differs from both true and false, so the new watcher hears the present state
    // even if the former one was told the same.
    isRoomTaken_.reset();
    tellRoom();
}

/// A highlighted sidebar will go back to what it was, and one that slides shut has left its room.
void ActivitySidebarNode::tellRoom()
{
    using enum SidebarState;
    SidebarState state = states_.is(Highlight) && origin_ ? origin_->state : states_.state();
    // Locked serves both directions, and the state before it tells them apart: coming from Hidden
    // the sidebar is opening and takes its room at once, coming from another state it is giving it
    // up.
    bool closes = states_.is(Locked) && states_.last_state() != Hidden;
    bool isTaken = root_.isVisible() && state != Hidden && !closes;
    if (tellRoom_ && std::exchange(isRoomTaken_, isTaken) != isTaken) tellRoom_(isTaken);
}

void ActivitySidebarNode::refreshRedPoint()
{
    bool isFlagged = slots_.isAnyFlagged(1, slots_.count());
    RedPointTools::updateCommonRedCount(red_point_node, isFlagged ? RedPointTools::kExclamation : 0, 1.2f);
    // The point on the button pulses only while the sidebar is shut; when open, the icons show
    // their own.
    if (!isFlagged)
        SidebarColumn::stopPulse(red_point_node, 1);
    else if (states_.is(SidebarState::Hidden))
        SidebarColumn::pulse(red_point_node, 1, 1.3f);
    column_.updateRed();
}

// --- States ---

void ActivitySidebarNode::onEntry(SidebarState state)
{
    using enum SidebarState;
    // Coming from Locked means that a slide has just ended, as opposed to a state set directly.
    bool hasSlid = states_.last_state() == Locked;
    if (state == Locked) cancelDelayedChange();
    if (state == Hidden || state == Visible || state == Highlight) updateBtnImage();
    if (state == Hidden) {
        runner_.forgetOpening();
        column_.spot().setVisible(false);
        red_point_node.stopAll();
        red_point_node.setScale(1);
        // The refresh waits for the end of this animation, because the pulse works on the scale of
        // the same node.
        ActionTools::scaleShow(red_point_node, 0, hasSlid ? 1 : 0, [this] { refreshRedPoint(); });
        slots_.tellIcons([](BaseTipItem& icon) { icon.setSidebarShown(false); });
    } else if (state == Visible) {
        column_.spot().setVisible(true);
        if (hasSlid) pauseIcons(false);
        // With this flag the sidebar is seen only while highlighted: Visible hides the view and
        // Highlight shows it again.
        if (bAutoHightLightVisibility) setVisible(false);
        red_point_node.stopAll();
        red_point_node.setVisible(false);
    } else if (state == Highlight) {
        red_point_node.stopAll(); // a paused theme would not let it shrink
        red_point_node.setVisible(false);
        states_.unregisterAllStateCallbacks();
        cancelDelayedChange();
        root_.setOpacity(0);
        root_.run(fadeIn(0.2), kHighlightFadeTag); // on the root, which a paused theme spares
        if (bAutoHightLightVisibility) setVisible(true);
        // The highlight fixes button and column as they are; onLeave() releases both.
        change_btn_.setTouchable(false);
        column_.setLocked(true);
    }
    // Emptied before the call, so it runs once and may itself set a new function for the next
    // slide.
    if (state == Hidden || state == Visible) std::exchange(slide_done_function, {})();
    tellRoom();
}

// Icons learn that they are shown when Hidden is left, at the start of the opening, but that they
// are hidden only on arrival. During a slide in either direction they thus count as shown.
void ActivitySidebarNode::onLeave(SidebarState state)
{
    if (state == SidebarState::Hidden)
        slots_.tellIcons([](BaseTipItem& icon) { icon.setSidebarShown(true); });
    if (state != SidebarState::Highlight) return;
    change_btn_.setTouchable(true);
    column_.setLocked(false);
}

// Not called on entering Locked, so the button keeps its picture until the slide has arrived.
void ActivitySidebarNode::updateBtnImage()
{
    change_btn_.setPictures(states_.is(SidebarState::Hidden)
                                ? "#sidebar/textures/sidebar/lobby_tips_btn_2.png"
                                : "#sidebar/textures/sidebar/lobby_tips_btn_1.png");
}

// --- Open and shut ---

void ActivitySidebarNode::slideTo(float x, std::optional<SidebarState> arrival)
{
    constexpr double kFullSlide = 0.05;
    root_.stop(kSlideTag);
    cancelDelayedChange();
    // The time follows the distance left, so a slide turned round halfway takes about half of the
    // 0.05 seconds.
    root_.run(
        sequence(moveTo(kFullSlide * std::abs(x - root_.x()) / close_pos, {x, 0}), call([this, x, arrival] {
                     // Sets the exact end before the state changes, because showSidebar() and
                     // hideSidebar() compare the position with ==.
                     root_.setPosition(x, 0);
                     if (arrival) states_.changeState(*arrival);
                 })),
        kSlideTag);
}

void ActivitySidebarNode::showSidebar(bool not_change_state)
{
    // Being at the open position is not enough: a closing slide may just have begun there and must
    // still be turned round.
    if (root_.x() == open_pos && !root_.isActing(kSlideTag)) return;
    column_.spot().setVisible(true);
    if (!not_change_state && !states_.is(SidebarState::Locked)) states_.changeState(SidebarState::Locked);
    pauseIcons(false);
    red_point_node.stopAll();
    ActionTools::scaleHide(red_point_node, 0, 1.5);
    slideTo(open_pos, not_change_state ? std::nullopt : std::optional(SidebarState::Visible));
}

void ActivitySidebarNode::hideSidebar()
{
    // Comes before the early return, so the bubble goes even if the sidebar is shut already.
    clearBubbleTip();
    if (root_.x() == close_pos && !root_.isActing(kSlideTag)) return;
    if (!states_.is(SidebarState::Locked)) states_.changeState(SidebarState::Locked);
    pauseIcons(true);
    slideTo(close_pos, SidebarState::Hidden);
}

void ActivitySidebarNode::makeRoom()
{
    if (!states_.is(SidebarState::Visible)) return;
    hasMadeRoom_ = sidebarCtl().getSidebarExpanded(); // else it is open only for what flies in
    hideSidebar();
}

/// It may be open already for what flies in, which would then close it again.
void ActivitySidebarNode::stayOpen()
{
    runner_.forgetOpening();
    // A highlighted sidebar is not slid; only the state it returns to is changed, so that it comes
    // back open.
    if (origin_ && origin_->state == SidebarState::Hidden) origin_->state = SidebarState::Visible;
    if (states_.is(SidebarState::Hidden)) showSidebar();
}

/// Only what lies inside the icons: the actions of an icon itself end its fly-ins.
void ActivitySidebarNode::pauseIcons(bool isPaused)
{
    for (const auto& slot : column_.spot().children())
        for (const auto& part : slot->children())
            (isPaused ? ThemePause::pauseAllActionsOnNode : ThemePause::resumeAllActionsOnNode)(*part);
    // A listener that fails must not keep the slide from starting, or the sidebar would stay locked.
    errors::guard("sidebar slide", [isPaused] {
        EventCenter::pushEvent(isPaused ? EVENTNAMES::SIDEBAR::ON_HIDE_SIDERBAR
                                        : EVENTNAMES::SIDEBAR::ON_SHOW_SIDERBAR);
    });
}

// Unlike showSidebar(), this also leaves a sidebar that is Collecting as it is.
void ActivitySidebarNode::forceShowSidebar()
{
    if (!states_.is(SidebarState::Visible) && !states_.is(SidebarState::Collecting)) showSidebar();
}

void ActivitySidebarNode::forceHideSidebar()
{
    if (!states_.is(SidebarState::Hidden)) hideSidebar();
}

// One change can wait at a time, and a new one replaces it. States other than Visible and Hidden
// let the time pass without effect.
void ActivitySidebarNode::delayChangeSideBar(SidebarState state, double seconds)
{
    cancelDelayedChange();
    root_.run(sequence(delay(seconds), call([this, state] {
                           if (state == SidebarState::Visible) showSidebar();
                           if (state == SidebarState::Hidden) hideSidebar();
                       })),
              kDelayedChangeTag);
}

void ActivitySidebarNode::cancelDelayedChange()
{
    root_.stop(kDelayedChangeTag);
}

void ActivitySidebarNode::onAutoShow()
{
    if (!sidebarCtl().isAvailable() || origin_) return;
    updateTipsView();
    showSidebar();
    // Has to follow showSidebar(), since both entering Locked and starting a slide cancel a
    // pending change. If the sidebar was open already, it still closes after 4 seconds.
    delayChangeSideBar(SidebarState::Hidden, 4);
}

void ActivitySidebarNode::showSidebarAndAutoHide()
{
    // The check spares a sidebar that is already open, which onAutoShow() would set to close.
    if (!states_.is(SidebarState::Visible)) onAutoShow();
}

bool ActivitySidebarNode::isSidebarOpen() const
{
    // Judged by position, so a slide counts as open past its middle: if close_pos were 200, 99 is
    // open and 100 is not.
    return root_.x() < close_pos / 2 || states_.is(SidebarState::Collecting);
}

void ActivitySidebarNode::on_change_btn_clicked()
{
    // Reported before the checks below, so taps that have no effect are recorded too.
    send_codeInfo_VL(Splunk_Type::RECORD,
                     {{"pid", PID::sidebar_common},
                      {"bid", 2},
                      {"aid", 102},
                      {"sidebar_current_state", SidebarStates::nameOf(states_.state())}});
    bool opens = states_.is(SidebarState::Hidden);
    // A tap opens from Hidden and closes from Visible; during a slide, a highlight or a blocked
    // token collection it is ignored.
    if (!opens && (!states_.is(SidebarState::Visible) || _collect_token_hide_btn_disabled)) return;
    opens ? showSidebar() : hideSidebar();
    // The player's own choice replaces the plan to reopen after the feature. The lobby's choice is
    // not remembered for themes.
    hasMadeRoom_ = false;
    if (!CurrentScene::isInLobby()) sidebarCtl().setSidebarExpanded(opens);
}

void ActivitySidebarNode::recordTap() const
{
    send_codeInfo_VL(
        Splunk_Type::RECORD,
        {{"pid", PID::sidebar_common}, {"bid", 1}, {"aid", 101}, {"btn_state", isSpinOrFeature_ ? 2 : 1}});
}

void ActivitySidebarNode::setChangeBtnOpacity(int opacity)
{
    // Not below 50, so that the button stays visible: 0 becomes 50 and 300 becomes 255.
    change_btn_.setOpacity(std::clamp(opacity, 50, 255));
}
