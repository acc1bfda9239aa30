#pragma once

#include "engine/core/Singles.h"
#include "engine/scene/Node.h"

/// Covers the screen while something is fetched that the player waits for.
class LoadingMark : public Object, public Single<LoadingMark> {
public:
    /// With `skip`, the player may cancel the wait, which calls `skip`.
    void show(const std::function<void()>& skip = {}, bool isDownload = false);
    void hide();
    void setProgress(double percent);

private:
    Handle<Node> mark_; // above all scenes
};
