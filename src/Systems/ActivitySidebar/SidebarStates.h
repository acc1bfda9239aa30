#pragma once

#include <functional>
#include <map>
#include <optional>
#include <vector>

enum class SidebarState {
    Idle,       // just built
    Hidden,     // closed
    Visible,    // open
    Locked,     // it slides open or shut
    Collecting, // queued actions play
    Highlight   // lifted above a dialog
};

/// The sidebar's state machine.
class SidebarStates {
public:
    using Hook = std::function<void(SidebarState)>;
    SidebarStates(Hook onEntry, Hook onExit) : onEntry_(std::move(onEntry)), onExit_(std::move(onExit)) {}

    SidebarState state() const { return state_; }
    SidebarState last_state() const { return last_; }
    bool is(SidebarState state) const { return state_ == state; }
    static const char* nameOf(SidebarState state);

    /// Runs the exit hook, the entry hook and the new state's callbacks. A transition that is not allowed is
    /// logged and changes nothing.
    void changeState(SidebarState to);
    /// The callback runs once, at the next arrival in the state.
    void registerStateCallback(SidebarState state, std::function<void()> callback);
    void unregisterStateCallback(SidebarState state) { callbacks_.erase(state); }
    void unregisterAllStateCallbacks() { callbacks_.clear(); }

    /// For developers: hears each accepted transition.
    std::function<void(SidebarState from, SidebarState to)> onChange;

private:
    SidebarState state_ = SidebarState::Idle, last_ = SidebarState::Idle;
    Hook onEntry_, onExit_;
    std::map<SidebarState, std::vector<std::function<void()>>> callbacks_;
};
