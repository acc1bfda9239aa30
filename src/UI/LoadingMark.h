#pragma once

#include "engine/scene/Stage.h"

#include <functional>

/// Covers the screen while something is fetched that the player waits for, as long as its owner keeps it.
/// What the owner waits for must not be an action of a node beneath, since these stand still.
class LoadingMark {
public:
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
};
