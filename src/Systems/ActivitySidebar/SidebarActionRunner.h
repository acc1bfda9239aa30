#pragma once

#include "engine/core/Object.h"
#include "src/Systems/ActivitySidebar/SidebarStates.h"

#include <memory>
#include <set>
#include <string>

class ActivitySidebarNode;
class BaseTipItem;

/// Plays the controller's queue of icon actions, a batch of icons at a time: first what spins produced, then
/// jump-ins, unless a challenge's prizes wait. Only those open a closed sidebar, and jump-ins ride along.
///
/// An icon that fails, or drops its callback, counts as done.
class SidebarActionRunner : public Object {
public:
    explicit SidebarActionRunner(ActivitySidebarNode& view) : view_(view) {}

    /// Starts at most one batch. A check for a `safe_state` does nothing in another state, and only a
    /// `recursion_check`, which follows a batch, does anything while the sidebar collects.
    void checkAction(bool recursion_check = false, std::optional<SidebarState> safe_state = {});
    /// Whether the key belongs to a batch of the open sidebar that is still playing.
    bool checkPassStateByKey(const std::string& key) const;
    /// Abandons the running batch; the queue stays.
    void stopAllCurrentActions();
    /// Closes the sidebar in its turn if the runner has opened it, unless it plays again or is lifted then.
    void closeAgain();
    /// The sidebar has closed, or stays open after all.
    void forgetOpening() { hasOpenedSidebar_ = false; }

private:
    using Keys = std::set<std::string>;
    using Icons = std::vector<Handle<BaseTipItem>>;
    struct Batch {
        Keys keys, playing;
        bool isAbandoned = false;
    };

    void finishRun();
    void openFor();
    void startActionByList(const Keys& keys, bool is_hidden);
    void playClosed(const Keys& keys);
    void playOpen(const Keys& keys);
    void playTogether(const std::shared_ptr<Batch>& batch, const Icons& icons);
    void playChain(const std::shared_ptr<Batch>& batch, Icons icons);
    void play(const Handle<BaseTipItem>& icon, std::function<void()> done);
    void goOnAfter(const Batch& batch);
    Icons iconsOf(const Keys& keys) const;

    ActivitySidebarNode& view_;
    std::shared_ptr<Batch> openBatch_;
    bool hasOpenedSidebar_ = false;
};
