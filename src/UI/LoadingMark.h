#pragma once

#include "engine/scene/Node.h"
#include "src/UI/Popup/ScreenCover.h"

/// Covers the screen while something is fetched that the player waits for, as long as its owner keeps it.
/// What the owner waits for must not be an action of a node beneath, since these stand still.
class LoadingMark {
public:
    /// With `skip`, the player may cancel the wait, which calls `skip`.
    explicit LoadingMark(const std::function<void()>& skip = {}, bool isDownload = false);
    ~LoadingMark();
    void setProgress(double percent);

private:
    ScreenCover cover_{ScreenCover::Over::Dialogs};
    Handle<Node> mark_; // above all scenes
};
