#pragma once

#include "engine/scene/Node.h"

#include <functional>

/// Covers the screen while something is fetched that the player waits for, as long as its owner keeps it.
/// What the owner waits for must not be an action of a node beneath, since these stand still.
class LoadingMark {
public:
    /// With `skip`, the player may cancel the wait, which calls `skip`.
    explicit LoadingMark(const std::function<void()>& skip = {}, bool isDownload = false);
    ~LoadingMark();
    void setProgress(double percent);

    /// Removes all marks, for a dialog that tells why nothing comes. The owners wait on.
    static void giveWay();

private:
    Handle<Node> mark_; // above all scenes
};
