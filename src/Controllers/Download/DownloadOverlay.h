#pragma once

#include "src/Controllers/Download/DownloadQueue.h"

class Node;

/// Lists the running downloads over the scene, in debug mode.
class DownloadOverlay {
public:
    explicit DownloadOverlay(const DownloadQueue& queue) : queue_(queue) {}

    void showDebugText();
    void hideDebugText();
    void updateDebugText();

private:
    std::string text() const;

    const DownloadQueue& queue_;
    Handle<Node> node_;
    bool isShown_ = false;
};
