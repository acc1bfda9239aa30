/*
 * Scrolls the list by moving spot_ behind a clipping window. Its y runs from top_y(), the start of
 * the list, up to bottom_y(), so a larger y shows later slots. Arrows, wheel and requests go
 * through slideToPos(), which runs one scroll at a time, while a drag moves the node directly and
 * then slides to a resting place. Scrolls and layouts end in arrive(), which refreshes slots,
 * arrows and badges and then calls those waiting in arrivals_. The positions all come from the
 * geometry that layOut() sets.
 */
#include "src/Systems/ActivitySidebar/SidebarColumn.h"

#include "engine/scene/Stage.h"
#include "engine/skeleton/Skeleton.h"
#include "engine/widgets/Button.h"
#include "engine/widgets/MouseWheel.h"
#include "src/Event/EventCenter.h"
#include "src/Systems/ActivitySidebar/SidebarEvents.h"
#include "src/UI/ActionTools.h"
#include "src/UI/RedPointTools.h"

#include <algorithm>
#include <cmath>

namespace {

constexpr float kBorderPadding = 28, kWindowWidth = 180, kDragWidth = 134, kDragThreshold = 10;
constexpr float kArrowBadge = 0.9f;
constexpr double kScrollTime = 0.2;
constexpr int kPulseTag = 120;

} // namespace

// --- Arrows ---

void SidebarColumn::pulse(Node& badge, float rest, float peak)
{
    // updateRed() asks for the pulse again and again; the tag lets a running one continue instead
    // of starting over.
    if (badge.isActing(kPulseTag)) return;
    // One round takes 15 + 15 + 3 + 10 + 187 = 230 sixtieths of a second, a little under four
    // seconds.
    badge.run(forever(sequence(delay(15 / 60.0), scaleTo(15 / 60.0, peak), delay(3 / 60.0),
                               scaleTo(10 / 60.0, rest), delay(187 / 60.0))),
              kPulseTag);
}

void SidebarColumn::stopPulse(Node& badge, float rest)
{
    badge.stop(kPulseTag);
    // The pulse may be stopped halfway through a swell, so the size is put back by hand.
    badge.setScale(rest);
}

void SidebarColumn::Arrow::setActivate(bool isActive)
{
    button.setTouchable(isActive);
    button.need("red_node").setVisible(isActive);
    // Touch and badge are set on each call, but the arrow's own animation runs only when the state
    // changes.
    if (std::exchange(is_activate, isActive) == isActive) return;
    (isActive ? ActionTools::scaleShow : ActionTools::scaleHide)(button.need("arrow"), 0, 0.4, {});
}

void SidebarColumn::Arrow::updateRed(bool isFlagged)
{
    Node& badge = button.need("red_node");
    RedPointTools::updateCommonRedCount(badge, isFlagged ? RedPointTools::kExclamation : 0, kArrowBadge);
    isFlagged ? pulse(badge, kArrowBadge, 1.25f) : stopPulse(badge, kArrowBadge);
    std::string wanted = isFlagged ? animation : animation + "_jingzhen";
    auto& arrow = button.need<Skeleton>("arrow");
    // The mark remembers what is playing, so that frequent updates don't restart the same
    // animation.
    if (arrow.marks()["playing"] == wanted) return;
    arrow.mark("playing", wanted);
    arrow.play(wanted, true);
}

// --- Layout ---

SidebarColumn::SidebarColumn(Node& frame, const SidebarSlots& slots, Hooks hooks)
    : frame_(frame), spot_(frame.need("sport_clip.sport_node")), slide_btn(frame.need("slide_btn")),
      slots_(slots),
      hooks_(std::move(hooks)), top_{frame.need<Button>("top_btn"), "animation1"}, bottom_{frame.need<Button>(
                                                                                               "bottom_btn"),
                                                                                           "animation2"}
{
    spot_.mark("isForbidPause", true);
    top_.button.onClick([this] { slideByIcon(false); });
    bottom_.button.onClick([this] { slideByIcon(true); });
    for (Arrow* arrow : {&top_, &bottom_}) {
        arrow->button.setFeedback(Button::Feedback::Grey);
        arrow->button.need("arrow").setVisible(false);
        arrow->button.mark("isForbidPause", true); // it may appear while the sidebar is above a dialog
        // Matches the arrow hidden above. With the field's default of true, the first activation
        // would count as no change and the arrow would stay hidden.
        arrow->is_activate = false;
    }
    listenToDrags();
}

void SidebarColumn::layOut(SidebarGeometry geometry, bool keepsPlace)
{
    // Kept as a distance from the top, because top_y() itself may differ in the new geometry.
    float scrolled = keepsPlace ? spot_.y() - geometry_.top_y() : 0;
    geometry_ = std::move(geometry);
    for (int index = 1; const auto& slot : slots_.activity_list()) {
        // The node is placed by its middle: a top edge at -100 and a height of 80 give -140.
        slot.node->setPosition(0, geometry_.topY(index) - slot.height / 2);
        slot.node->setZ(index);
        // A slot may have no icon, yet it still uses up an index.
        if (slot.icon) slot.icon->setSidebarIndex(index);
        ++index;
    }

    float window = geometry_.top_y();
    frame_.need("sport_clip").setSize({kWindowWidth, window});
    slide_btn.setSize({kDragWidth, window});
    bottom_.button.setPosition(0, -kBorderPadding - window);
    Node& background = frame_.need("bg");
    background.setSize({background.width(), window + 2 * kBorderPadding});
    // With a window of 400, a bottom_y() of 900 and 600 scrolled, 1000 is cut to 900. The outer
    // max() keeps a list shorter than the window at its top.
    slideRightToPos(std::max(window, std::min(window + scrolled, geometry_.bottom_y())));
}

void SidebarColumn::updateRed()
{
    // With slots 3 to 7 of 10 in view, the top arrow answers for 1 and 2 and the bottom one for 8
    // to 10. At the start of the list the upper range is 1 to 0, which is empty.
    top_.updateRed(slots_.isAnyFlagged(1, getTopIndex() - 1));
    bottom_.updateRed(slots_.isAnyFlagged(getBottomIndex() + 1, slots_.count()));
}

void SidebarColumn::activateArrows()
{
    top_.setActivate(geometry_.scrolls() && spot_.y() > geometry_.top_y());
    bottom_.setActivate(geometry_.scrolls() && spot_.y() < geometry_.bottom_y());
    // setActivate() may just have made an arrow touchable, so a lock has to be applied again.
    if (isLocked_) setLocked(true);
}

void SidebarColumn::hideBelowWindow(float y)
{
    const auto& slots = slots_.activity_list();
    // The slot list can change before the next layOut(), so the loop stays within both counts.
    // Opacity is used here because hideCutSlots() controls visibility, and neither must undo the
    // other.
    for (int slot = 1; slot <= std::min(static_cast<int>(slots.size()), geometry_.count()); ++slot)
        slots[slot - 1].node->setOpacity(geometry_.isBelowWindow(geometry_.topY(slot), y) ? 0 : 255);
}

/// Where the column rests, it shows whole slots. While it moves, all are seen.
void SidebarColumn::hideCutSlots(bool isResting)
{
    const auto& slots = slots_.activity_list();
    for (int slot = 1; slot <= std::min(static_cast<int>(slots.size()), geometry_.count()); ++slot)
        slots[slot - 1].node->setVisible(!isResting || !geometry_.isCut(slot, spot_.y()));
}

void SidebarColumn::setLocked(bool isLocked)
{
    isLocked_ = isLocked;
    slide_btn.setVisible(isLocked);
    for (Arrow* arrow : {&top_, &bottom_}) arrow->button.setTouchable(!isLocked);
}

// --- Scrolling ---

void SidebarColumn::afterScroll(Once<> done)
{
    isMoving_ ? arrivals_.push_back(std::move(done)) : done();
}

void SidebarColumn::slideToPos(float y, Once<> done, bool ignore_event)
{
    arrivals_.push_back(std::move(done));
    // A request during a scroll doesn't change its target; its callback just waits for that scroll
    // to end. Callers who need a certain slot must look again afterwards.
    if (std::exchange(isMoving_, true)) return;
    Vec2 target{spot_.x(), std::max(geometry_.top_y(), std::min(y, geometry_.bottom_y()))};
    hideCutSlots(false);
    // The larger y reaches further down the list. Between 400 and 500 it is 500 in both
    // directions, so slots that leave or enter at the lower edge stay drawn on the way.
    hideBelowWindow(std::max(spot_.y(), target.y));
    spot_.run(sequence(moveTo(kScrollTime, target), call([this, target] {
                           spot_.setPosition(target);
                           arrive();
                       })));
    if (!ignore_event) EventCenter::pushEvent(EVENTNAMES::SIDEBAR::ON_SIDEBAR_SCROLL);
    hooks_.scrolled();
}

void SidebarColumn::slideByIcon(bool isDown)
{
    slideToPos(isDown ? geometry_.targetOfBottomArrow(spot_.y()) : geometry_.targetOfTopArrow(spot_.y()));
}

void SidebarColumn::slideRightToPos(float y)
{
    // This also removes the step that would have ended a running scroll. arrive() below makes up
    // for it, or isMoving_ would stay set and the waiting callbacks would never run.
    spot_.stopAll();
    spot_.setPosition(spot_.x(), y);
    hooks_.scrolled();
    arrive();
}

void SidebarColumn::arrive()
{
    // Cleared first, so that a callback below can start the next scroll.
    isMoving_ = isSliding = false;
    hideCutSlots(true);
    hideBelowWindow(spot_.y());
    activateArrows();
    updateRed();
    int top = getTopIndex(), bottom = getBottomIndex();
    for (const auto& icon : slots_.icons()) icon->onSidebarSlideDone(top, bottom);
    // The list is swapped out before the calls, so a callback may add new arrivals without
    // disturbing the loop.
    for (const auto& done : std::exchange(arrivals_, {})) done();
}

void SidebarColumn::slideToIndex(int slot, const Once<bool>& done, bool is_immediately)
{
    // Only a scroll started here refuses the request. During one from an arrow or a drag's end,
    // the request goes on and joins it in slideToPos().
    if (isSliding || !geometry_.hasMoreThanFit()) return done(true);
    auto target = geometry_.targetOf(slot);
    // No target, or the first slot with the list already at its top: nothing moves, yet the answer
    // is false.
    if (!target || (slot == 1 && spot_.y() <= geometry_.top_y())) return done(false);
    if (is_immediately) {
        slideRightToPos(*target);
        return done(false);
    }
    isSliding = true;
    slideToPos(
        *target, [done] { done(false); }, true);
}

void SidebarColumn::slideToTopIcon(const std::vector<int>& slots, const Once<>& done, bool is_immediately)
{
    // This is also true for an empty list, which must not reach min() below.
    if (std::ranges::all_of(slots, [this](int slot) { return isInView(slot); })) return done();
    slideToIndex(
        std::ranges::min(slots), [done](bool) { done(); }, is_immediately);
}

// --- The finger. It reaches the icon below it, until it has moved ---

void SidebarColumn::listenToDrags()
{
    // Asked again at each step of the touch, since a lock or a scroll may begin while the finger
    // is down.
    auto mayDrag = [this] { return geometry_.scrolls() && !isLocked_ && !isMoving_; };
    auto began = [this, mayDrag](const Touch& touch) {
        if (!mayDrag() || !slide_btn.containsWorld(touch.position)) return false;
        moved_ = false;
        panelOriginalPosY = spot_.y();
        hooks_.touched();
        hooks_.scrolled();
        return true;
    };
    auto moved = [this, mayDrag](const Touch& touch) {
        // Measured from where the finger went down: 10 is still a tap, 11 is a drag.
        if (!mayDrag() || std::abs(touch.moved().y) <= kDragThreshold) return;
        if (!std::exchange(moved_, true)) {
            // From the first real movement the frame holds the touch. This happens once per drag.
            Stage::shared().touches().capture(touch.id, frame_);
            EventCenter::pushEvent(EVENTNAMES::SIDEBAR::ON_SIDEBAR_SCROLL);
        }
        // Start position plus the whole distance, so skipped or clamped steps leave no error
        // behind.
        dragTo(panelOriginalPosY + touch.moved().y);
    };
    auto ended = [this, mayDrag](const Touch&) {
        // A drag may stop in the middle of a slot, so it slides on to a resting place.
        if (mayDrag()) moved_ ? slideToPos(geometry_.restNear(spot_.y()), {}, true) : hooks_.tapped();
    };
    // The background swallows. The frame has no size, so if it did, it would count as covering the screen.
    frame_.setTouch(
        {.began = began, .moved = moved, .ended = ended, .swallows = false, .watchesInside = true});
    MouseWheel::listen(frame_, [this, mayDrag](int notches) {
        bool isDown = notches > 0;
        // An inactive arrow means that the list is at that end or doesn't scroll, so the wheel
        // does nothing either.
        if (mayDrag() && (isDown ? bottom_ : top_).is_activate) slideByIcon(isDown);
    });
    // Covers the icons while the column is locked.
    slide_btn.setTouch(
        {.began = [this](const Touch& touch) { return slide_btn.containsWorld(touch.position); }});
    // Hidden until setLocked() shows it, though its area still marks where a drag may begin.
    slide_btn.setVisible(false);
}

void SidebarColumn::dragTo(float y)
{
    std::pair before(getTopIndex(), getBottomIndex());
    spot_.setPosition(spot_.x(), std::max(geometry_.top_y(), std::min(y, geometry_.bottom_y())));
    hideCutSlots(false);
    hideBelowWindow(spot_.y());
    activateArrows();
    // The badges depend only on which slots are out of view, so they are left alone until that
    // range changes.
    if (before != std::pair(getTopIndex(), getBottomIndex())) updateRed();
}

// --- Fly targets ---

const Node* SidebarColumn::targetBetween(int slot, float upperEdge, float lowerEdge, const char* part) const
{
    if (geometry_.hasMoreThanFit()) {
        // One edge is tested against the top of the window and the other against the bottom, so
        // the order in which callers pass them decides how a partly visible slot counts.
        const Arrow* arrow = geometry_.isAboveWindow(upperEdge, spot_.y())   ? &top_
                             : geometry_.isBelowWindow(lowerEdge, spot_.y()) ? &bottom_
                                                                             : nullptr;
        if (arrow) return part ? &arrow->button.need(part) : &arrow->button;
    }
    return slots_.activity_list()[slot - 1].node.get();
}

const Node* SidebarColumn::getFlyTarget(int slot) const
{
    // Slots count from 1, and this check guards the subscript in targetBetween().
    if (slot < 1 || slot > geometry_.count()) return nullptr;
    return targetBetween(slot, geometry_.topY(slot), geometry_.bottomY(slot), "arrow");
}

const Node* SidebarColumn::getFlyTarget2(int slot) const
{
    if (slot < 1 || slot > geometry_.count()) return nullptr;
    // The edges are swapped, so a slot must lie wholly outside to be replaced by an arrow. One
    // whose top edge alone is cut off is returned itself here, but gives the top arrow in
    // getFlyTarget().
    return targetBetween(slot, geometry_.bottomY(slot), geometry_.topY(slot), nullptr);
}
