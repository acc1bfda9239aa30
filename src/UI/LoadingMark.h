#pragma once

#include "engine/core/Asked.h"
#include "engine/scene/Stage.h"
#include "src/Common/Once.h"

/// Covers the screen while something is fetched that the player waits for, as long as its owner keeps it.
/// What the owner waits for must not be an action of a node beneath, since these stand still.
///
///     opening_.send("get_achievement_info", {}, LoadingMark::until<>([this] { open(); }));
class LoadingMark {
public:
    /// Covers the screen until the callback ends. It calls `answered` only if the player still waits, and
    /// else `otherwise`, as it does when no answer comes.
    template <class... Args>
    static Once<Args...> until(std::type_identity_t<std::function<void(Args...)>> answered,
                               std::function<void()> otherwise = {})
    {
        auto mark = std::make_shared<LoadingMark>();
        auto end = [mark, otherwise] {
            if (otherwise) otherwise();
        };
        auto call = [mark, answered, end](Args... args) {
            Asked asked(mark->isAskedFor_);
            mark->isAwaited() ? answered(args...) : end();
        };
        return {call, end};
    }

    /// With `skip`, the player may cancel the wait, which calls `skip`.
    explicit LoadingMark(const std::function<void()>& skip = {}, bool isDownload = false);
    ~LoadingMark();
    void setProgress(double percent);
    /// False once the player has gone to another scene, which he can only when the mark has given way. What
    /// he waited for would surprise him there.
    bool isAwaited() const;

    /// Removes all marks, for a dialog that tells why nothing comes. The owners wait on.
    static void giveWay();

private:
    Handle<Node> mark_; // above all scenes
    Handle<Scene> scene_;
    bool isAskedFor_ = Asked::now();
};
