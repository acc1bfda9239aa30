/*
 * Guards the sidebar's changes of state by a fixed table, then runs the hooks and one-time
 * callbacks in a set order.
 */
#include "src/Systems/ActivitySidebar/SidebarStates.h"

#include "engine/core/Log.h"
#include "engine/core/Text.h"

#include <utility>

namespace {

// Staying in the same state is refused too, and nothing leads back to Idle.
bool isValidTransition(SidebarState from, SidebarState to)
{
    using enum SidebarState;
    switch (from) {
    case Idle:
    case Highlight:
        return to == Hidden || to == Visible;
    case Hidden:
        return to == Locked || to == Highlight;
    case Visible:
        return to == Locked || to == Collecting || to == Highlight;
    case Locked:
        return to == Hidden || to == Visible || to == Highlight;
    case Collecting:
        return to == Visible || to == Locked;
    }
    return false;
}

} // namespace

const char* SidebarStates::nameOf(SidebarState state)
{
    // Must keep the order of the enum, whose values index it.
    constexpr const char* kNames[] = {"idle", "hidden", "visible", "locked", "collecting", "highlight"};
    return kNames[static_cast<int>(state)];
}

void SidebarStates::changeState(SidebarState to)
{
    if (!isValidTransition(state_, to))
        return logs::debug(format("Invalid state transition from %s to %s", nameOf(state_), nameOf(to)));
    if (onChange) onChange(state_, to);
    // Set before the hooks run, so even the exit hook sees the new state in state() and the old
    // one in last_state().
    last_ = std::exchange(state_, to);
    onExit_(last_);
    onEntry_(to);
    // The list is emptied first, so a callback registered during this loop waits for the next
    // arrival.
    for (const auto& callback : std::exchange(callbacks_[to], {})) callback();
}

void SidebarStates::registerStateCallback(SidebarState state, std::function<void()> callback)
{
    callbacks_[state].push_back(std::move(callback));
}
