#pragma once

#include "src/Themes/GrimvaleScenery/SceneryHost.h"

#include <array>

namespace grimvale {

/// The two characters beside the reels, and the hill that they stand on. They move now and then, and look up
/// when a good result may come.
class Characters : public SceneryPart {
public:
    explicit Characters(const SceneryHost& host);

    /// With `show_skin` they glow while the reels turn longer.
    void playAnticipation(bool show_skin);
    /// The hill is not there in free games.
    void setFreeSceneShowState(bool animated);
    void setFreeSceneHideState();

private:
    struct Figure {
        Handle<Skeleton> normal, special; // the special skin lies over the normal one
        Handle<Node> glow;                // the special one's holder
        Value animations;                 // by role
        std::string status = "idle";
    };
    void make(int index);
    void play(int index, const std::string& status, bool show_skin);
    void schedule(int index, const std::string& action);
    void actWhenCalm(int index, const std::string& action, double wait);
    Figure& figure(int index) { return figures_[static_cast<size_t>(index) - 1]; }

    Node &root_, &hill_;
    std::array<Figure, 2> figures_;
};

} // namespace grimvale
