// What features ask of the sidebar for a moment: actions, the highlight, bubbles and an icon's farewell.

#include "engine/core/Scheduler.h"
#include "engine/widgets/Button.h"
#include "src/HControllers/Jukebox.h"
#include "src/Ports/Services.h"
#include "src/Systems/Activity/ActivityCenterControl.h"
#include "src/Systems/ActivitySidebar/ActivitySidebarController.h"
#include "src/UI/ActionTools.h"
#include "src/UI/SpineTools.h"

void ActivitySidebarNode::delayCheckAction(double seconds)
{
    // The wait is an action on this node. Calls are not merged, so two calls with delays of 1 and
    // 2 seconds give two checks.
    run(sequence(delay(seconds), call([this] { runner_.checkAction(); })));
}

void ActivitySidebarNode::onAllReelStop()
{
    // Asks the controller first, which the delayed check above does not do.
    if (ActivitySidebarController::getInstance().isAvailable()) runner_.checkAction();
}

Value ActivitySidebarNode::getQuestChallengeInfo()
{
    // Without a number from the module the id is -1, and both fields are then looked up with -1.
    Value id = Services::value("QuestChallengeControl.getQuestChallengeActId").number(-1);
    return {{"act_name", ActivityQueries::getActivityName(ActivityQueries::idOf(id))},
            {"isShowSide", Services::value("QuestChallengeControl.isShowSide", id, false)}};
}

// --- Highlight ---

std::shared_ptr<void> ActivitySidebarNode::lift(Node& new_parent, int zorder, bool highlights)
{
    // True only for the step into the highlight. A second highlighting lift neither stops the
    // actions again nor reopens the sidebar.
    bool begins = highlights && !states_.is(SidebarState::Highlight) && parent();
    if (begins) runner_.stopAllCurrentActions();
    // Only the first lift moves the sidebar and records its place. A later call with another
    // parent leaves it where it is, so putBack() returns it to the true origin and not to a
    // dialog.
    if (!origin_ && parent()) {
        origin_ = Origin{*parent(), z(), position(), scale(), states_.state()};
        changeParent(new_parent, true, zorder);
        tips_.setTipsVisible(false);
    }
    if (begins) {
        if (!states_.is(SidebarState::Visible)) showSidebar(true);
        states_.changeState(SidebarState::Highlight);
    }
    // Overlapping lifts share one token, so the sidebar returns after the last holder lets go, in
    // whatever order they end.
    if (auto lifted = lifted_.lock()) return lifted;
    // Checks again when it runs: a new lift in the meantime makes lifted_ valid again, and
    // resetHighLight() may already have emptied origin_. In both cases nothing is put back.
    auto putBack = [self = Handle<ActivitySidebarNode>(*this)] {
        if (self && self->lifted_.expired() && self->origin_) self->putBack();
    };
    // In the next frame, since a flight may end while the scene is changing.
    std::shared_ptr<void> lifted(this, [putBack](void*) { Scheduler::shared().after(0, putBack); });
    // Held weakly, or the sidebar would keep itself lifted. The strong copy for a dialog's
    // highlight is highlight_.
    lifted_ = lifted;
    return lifted;
}

void ActivitySidebarNode::setHighLight(Node& new_parent, int zorder, bool show_all_icon)
{
    highlight_ = lift(new_parent, zorder, true);
    if (show_all_icon) onUpdateDisplayLimit(true);
}

void ActivitySidebarNode::resetHighLight()
{
    // Dropping the last copy also schedules a return for the next frame. The line below returns at
    // once, and the scheduled call then finds no origin_. If a flight still holds a copy, the
    // return waits for it.
    highlight_ = nullptr;
    if (lifted_.expired()) putBack();
}

void ActivitySidebarNode::putBack()
{
    // Emptied first, so isLifted() is already false during the steps below and a second call
    // cannot move the sidebar again.
    auto origin = std::exchange(origin_, std::nullopt);
    if (origin && origin->parent) {
        auto tell = std::exchange(tellRoom_, nullptr); // of where this ends, not of each step
        changeParent(*origin->parent, false, origin->z);
        setPosition(origin->position);
        setScale(origin->scale.x, origin->scale.y);
        setVisible(true);
        // A lift without highlight leaves the state alone. After a highlight the state goes to
        // Visible first, and a sidebar that was Hidden before the lift is then closed from there.
        if (states_.is(SidebarState::Highlight)) {
            states_.changeState(SidebarState::Visible);
            if (origin->state == SidebarState::Hidden) hideSidebar();
        }
        runner_.closeAgain();
        tips_.setTipsVisible(true);
        tellRoom_ = std::move(tell);
        tellRoom();
    }
    onUpdateDisplayLimit();
    if (origin) adaptToScreen(); // the screen's shape may have changed meanwhile
}

/// The dialog that holds the lifted sidebar is going. The callback keeps the sidebar alive until it is back.
void ActivitySidebarNode::onExit()
{
    auto self = Handle<ActivitySidebarNode>(*this).lock();
    if (!origin_ || !self) return;
    Scheduler::shared().after(0, [self] {
        // A sidebar that is running again needs no help, and one whose old parent has left the
        // scene too has nowhere to return to.
        if (self->isRunning() || !self->origin_ || !self->origin_->parent ||
            !self->origin_->parent->isRunning())
            return;
        self->highlight_ = nullptr;
        self->putBack();
    });
}

// --- Bubbles ---

void ActivitySidebarNode::addBubbleTip(Node& bubble)
{
    Node& layer = root_.need("bubble_tip_node");
    // A bubble already in the layer is skipped, since a second record would name the layer as its
    // old parent.
    if (!bubble.parent() || bubble.parent() == &layer) return;
    bubbleParents_.push_back({bubble, *bubble.parent()});
    bubble.changeParent(layer, true, 1);
}

void ActivitySidebarNode::clearBubbleTip()
{
    for (const auto& [bubble, old_parent] : std::exchange(bubbleParents_, {})) {
        if (!bubble) continue;
        bubble->setVisible(false);
        // If the icon's node is gone by now, the bubble has no place to return to and is removed.
        old_parent ? bubble->changeParent(*old_parent, true, 1) : bubble->removeFromParent();
    }
}

// --- An icon that a feature takes away ---

void ActivitySidebarNode::sidebarIconDisappear(const Value& data)
{
    if (!data.has("activity_id") && !data.has("key")) return;
    showSidebar();
    for (const auto& icon : slots_.icons()) {
        // Either the id or the key is enough for a match. Only the first matching icon is
        // dismissed; with no match the sidebar just stays open.
        if (data["activity_id"] != icon->activity_id() && data["key"] != icon->getKey()) continue;
        return column_.slideToIndex(icon->getSidebarIndex(), [this, icon](bool) {
            if (icon) dismiss(*icon);
        });
    }
}

void ActivitySidebarNode::dismiss(BaseTipItem& icon)
{
    for (const char* path : {"root.enter_btn", "root.item_node.enter_btn"})
        if (auto* button = icon.find<Button>(path)) button->setTouchable(false);
    auto sparkle = [&icon](const char* animation, int zOrder) {
        SpineTools::addSpineAnimation(icon.root(),
                                      {.file = "commonEffect/sidbar_icon_disappear/cebianlan_icon_xiaoshi",
                                       .animateName = animation,
                                       .zOrder = zOrder,
                                       .isLoop = true});
    };
    // On the sidebar's own root, since a rebuild may remove the icon at any moment.
    auto ifThere = [there = Handle<Node>(icon)](std::function<void()> step) {
        return call([there, step = std::move(step)] {
            if (there) step();
        });
    };
    // Steps fall at 0.45, 0.81, 1.11 and 1.41 seconds. The last two are not wrapped in ifThere, so
    // the list is refreshed and the sidebar closed even if the icon has gone.
    root_.run(sequence(delay(0.45), ifThere([sparkle] { sparkle("animation", 100); }), delay(0.36),
                       ifThere([sparkle, &icon] {
                           Jukebox::playMusic("siderbar_dis");
                           sparkle("animation2", 0);
                           ActionTools::scaleHide(icon, 0, 0.3);
                       }),
                       delay(0.3), call([this] { updateTipsView(); }), delay(0.3),
                       call([this] { hideSidebar(); })));
}
