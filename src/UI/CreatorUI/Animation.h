#pragma once

#include "src/UI/CreatorUI/AnimationClip.h"
#include "src/UI/CreatorUI/MRControllerBase.h"

#include <optional>

/// Plays animation clips on its node and the nodes below. One clip at a time: a new one ends the old.
class Animation : public MRControllerBase {
public:
    void initUI() override;
    void update(double seconds) override;

    /// Plays the named clip from a time on; with `until` it stops there, without its handler. An unknown
    /// name is only logged.
    void play(std::string_view clip, double from = 0, std::optional<double> until = {});
    /// The default clip.
    void playCurrent();
    void stopAll();
    bool isPlaying() const { return clip_ != nullptr; }
    /// Whether the layout listed a clip of this name.
    bool has(std::string_view clip) const;

    /// Runs each time the motion of the clip is done.
    void setHandler(std::string_view clip, std::function<void()> done);
    /// Sets the handler for the named events of all clips ("box_show").
    void onEvent(std::function<void(const std::string& event)> handler) { onEvent_ = std::move(handler); }

private:
    struct Target {
        const AnimationClip::Track* track;
        Handle<Node> node;
    };
    void show(double time);
    void tellEvents(double from, double to);

    std::shared_ptr<const AnimationClip> clip_; // the one that runs
    double time_ = 0;
    std::optional<double> until_;
    std::vector<Target> targets_;
    std::vector<std::pair<std::string, std::function<void()>>> handlers_;
    std::function<void(const std::string&)> onEvent_;
};
