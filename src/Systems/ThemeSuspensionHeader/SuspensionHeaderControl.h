#pragma once

#include "engine/core/Singles.h"
#include "src/Common/Once.h"
#include "src/Network/Controller.h"
#include "src/Systems/ThemeSuspensionHeader/SuspensionNode.h"

namespace EVENTNAMES::HEADER {
/// {withSpineLight, callback}, both optional: the node above the reels is built anew at once, and the
/// callback is called, also outside of themes.
inline constexpr const char* UPDATE_SUSPENSION_HEADER = "HEADER.UPDATE_SUSPENSION_HEADER";
} // namespace EVENTNAMES::HEADER

/// Decides which feature is shown above the reels. A feature enters itself in its controller's constructor:
///
///     SuspensionHeaderControl::getInstance().addSystem(
///         {"raffle", 1, [this] { return isRunning(); }, [] { return std::make_shared<RaffleHeader>(); }});
///
/// The choice is made when a theme is entered, and again only on UPDATE_SUSPENSION_HEADER, on
/// requestRefresh(), and after a package has come that changes it.
class SuspensionHeaderControl : public Controller, public Single<SuspensionHeaderControl> {
public:
    struct System {
        std::string key;
        int priority; // of those that run, the highest is shown; the challenge ladder has 0
        /// It has something to show, and its package is on the device.
        std::function<bool()> isRunning;
        std::function<std::shared_ptr<SuspensionHeaderBaseNode>()> create;
    };

    SuspensionHeaderControl();
    void addSystem(System system);

    /// In a theme, the system that is shown; elsewhere, the one that a theme would show. Empty for none.
    std::string getCurrentSystemKey() const;
    bool canPlaySystem(std::string_view key) const { return getCurrentSystemKey() == key; }
    /// Whether a theme must keep room for the holder.
    bool isEnableNode() const { return !getCurrentSystemKey().empty(); }
    /// The running theme's holder; null elsewhere.
    SuspensionNode* suspensionNode() const;

    /// Builds the node anew as soon as no spin, popup or animation of the present one is under way.
    void requestRefresh();
    bool hasPendingRefresh() const { return isRefreshPending_; }
    void executePendingRefresh(const Once<>& next);

private:
    const System* chosenSystem() const;
    void addToTheme();
    void rebuild(bool withSpineLight);
    void refreshUnlessBusy();

    std::vector<System> systems_;
    Handle<SuspensionNode> holder_;
    std::string shownKey_;
    bool isRefreshPending_ = false;
};
