#pragma once

#include "engine/scene/Node.h"
#include "engine/scene/Touches.h"

#include <functional>

/// A root of what is shown: as large as the screen, its origin in the lower left corner.
class Scene : public Node {
public:
    explicit Scene(std::string_view name = "");
};

/// What is on the screen: the running scene, and above it a node that outlives every scene.
class Stage {
public:
    static Stage& shared();

    /// Replaces the running scene. The old one leaves at once and is freed when nobody holds it.
    void runScene(std::shared_ptr<Scene> scene);
    Scene* scene() const { return scene_.get(); }
    Scene& overlay() { return *overlay_; }
    Touches& touches() { return touches_; }

    /// One frame of the game: transfers, worker results, timers, the nodes' actions, then sounds that end.
    void frame(double seconds);
    /// Uses the rest of a frame's time to drive transfers and workers. Returns early when there is nothing to
    /// do.
    void idle(double seconds);
    void draw(Canvas& canvas);
    int64_t frameNumber() const { return frameNumber_; }
    /// Whether frames are drawn, which is not so in most scenarios and while the window is minimised.
    bool isSeen() const { return drawnFrame_ > 0 && frameNumber_ - drawnFrame_ <= kLately; }

    /// Callbacks for the back key and for a resized screen.
    std::function<void()> onBack;
    std::function<void()> resized;
    void onResized();

    /// Releases everything, at the end of the program and between tests.
    void clear();

private:
    Stage();

    std::shared_ptr<Scene> scene_, overlay_;
    Touches touches_;
    static constexpr int64_t kLately = 10;
    int64_t frameNumber_ = 0, drawnFrame_ = 0;
};
