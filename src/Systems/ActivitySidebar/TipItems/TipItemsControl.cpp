/*
 * Queues an icon's tips by priority and passes them one at a time to its bubble. A tip goes from
 * addTip through popNextTip to showTipsAndKeep, which opens a hidden bubble or changes the content
 * of an open one. The state is MOVING until the bubble reports that it is done, and no other tip
 * is shown meanwhile.
 */
#include "src/Systems/ActivitySidebar/TipItems/TipItemsControl.h"

#include "engine/core/Log.h"
#include "src/Event/EventCenter.h"
#include "src/Systems/ActivitySidebar/SidebarEvents.h"

void TipItemsControl::addTip(Tip tip, double priority)
{
    constexpr float kOffScreen = 4000;
    // A tip needs a text, a node, a function or a key; one with none of them is dropped.
    if (tip.desc.empty() && !tip.custom_node && !tip.func && tip.key.empty())
        return logs::warn("TipItemsControl: 气泡内容异常请检查!");
    if (auto content = tip.custom_node.lock()) {
        // The node waits out of sight at x = 4000 until the bubble places it.
        content->setPosition(kOffScreen, content->y());
        if (!content->parent() && tip_) tip_->add(content);
    }
    tipQueueList[priority].push_back(std::move(tip));
    isEmpty_ = false;
}

std::optional<TipItemsControl::Tip> TipItemsControl::popNextTip()
{
    // Read before the pop, so after the last tip is taken the flag stays false until the next call
    // finds nothing.
    isEmpty_ = tipQueueList.empty();
    if (isEmpty_) return {};
    auto& queue = tipQueueList.begin()->second;
    Tip next = std::move(queue.front());
    queue.pop_front();
    if (queue.empty()) tipQueueList.erase(tipQueueList.begin());
    return next;
}

void TipItemsControl::resetList()
{
    tipQueueList.clear();
    isEmpty_ = true;
    state_ = State::HIDDEN;
}

void TipItemsControl::reset()
{
    resetList();
    currentTip = {};
}

void TipItemsControl::showTipsAndKeep(bool not_show_sidebar)
{
    auto next = tip_ ? popNextTip() : std::nullopt;
    if (!next) return;
    // The tip was already taken from the queue, so it goes back, behind those that wait at
    // priority 1.
    if (state_ == State::MOVING) return addTip(*next, 1);

    bool wasHidden = std::exchange(state_, State::MOVING) == State::HIDDEN;
    currentTip = *next;
    tip_->stopAll();
    // The handle is checked because this object may be gone when the movement ends.
    auto shown = [self = Handle(*this)] {
        if (self) self->state_ = State::SHOW;
    };
    if (wasHidden) tip_->updateContentWithData(*next);
    wasHidden ? tip_->popUp(shown) : tip_->changeTo(*next, shown);
    if (next->func) next->func();
    if (wasHidden && !not_show_sidebar) EventCenter::pushEvent(EVENTNAMES::SIDEBAR::FORCE_SHOW_SIDEBAR);
}

void TipItemsControl::hideTips()
{
    if (!tip_) return;
    state_ = State::MOVING;
    // The queue is emptied only when the bubble is in, so tips added during the movement are
    // dropped too.
    tip_->popNarrow(0, [self = Handle(*this)] {
        if (self) self->resetList();
    });
}

void TipItemsControl::hideAllTips()
{
    if (!tip_) return;
    resetList();
    tip_->hidePop();
}

void TipItemsControl::setPopTouchFunc(TouchFunc func)
{
    if (tip_) tip_->setPopTouchFunc(std::move(func));
}

void TipItemsControl::resetPopShowTime()
{
    // Only a bubble at rest is stopped; one that is moving has yet to report its end, which sets
    // the state.
    if (tip_ && state_ == State::SHOW) tip_->stopAll();
}

void TipItemsControl::destroyPop()
{
    if (tip_ && isPopShowing()) tip_->removeFromParent();
}
