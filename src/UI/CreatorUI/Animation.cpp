/*
 * Plays a clip by moving a time forward in update and applying the tracks at that time to the
 * nodes. play looks up the nodes once; update then shows the pose, tells the events passed and, at
 * the end, runs the handlers. Callbacks may start or stop clips, so the code checks after them
 * whether its clip is still the current one.
 */
#include "src/UI/CreatorUI/Animation.h"

#include "engine/core/Log.h"
#include "src/Common/ClassRegistry.h"

#include <cmath>

static const auto animationEntry = ClassRegistry::entryOf<Animation>("UI/CreatorUI/Animation");

namespace {

std::string_view lastSegment(std::string_view path)
{
    // Without a slash, rfind gives npos, and npos + 1 is 0: the whole name stays.
    return path.substr(path.rfind('/') + 1);
}

} // namespace

void Animation::initUI()
{
    if (getConfig()["playOnLoad"].boolean()) playCurrent();
}

bool Animation::has(std::string_view clip) const
{
    for (const Value& path : getConfig()["clipList"].list())
        if (lastSegment(path.text()) == clip) return true;
    return false;
}

void Animation::playCurrent()
{
    std::string clip = getConfig()["defaultClip"].text();
    if (!clip.empty()) play(lastSegment(clip));
}

void Animation::play(std::string_view name, double from, std::optional<double> until)
{
    std::string path;
    for (const Value& listed : getConfig()["clipList"].list())
        if (lastSegment(listed.text()) == name) path = listed.text();
    if (path.empty()) {
        logs::warn("there is no clip " + std::string(name) + " on " + node().path());
        return;
    }
    clip_ = AnimationClip::load(path);
    time_ = from;
    until_ = until;
    // Targets point into the tracks of a clip, so they must be replaced together with clip_.
    targets_.clear();
    for (const auto& track : clip_->tracks) {
        Node* target = track.path.empty() ? &node() : node().find(track.path);
        if (target) targets_.push_back({&track, Handle<Node>(*target)});
    }
    show(from);
    setUpdating(true);
    if (clip_->duration <= 0) update(0);
}

void Animation::stopAll()
{
    clip_ = nullptr;
    targets_.clear();
    setUpdating(false);
}

void Animation::show(double time)
{
    for (const Target& target : targets_)
        if (target.node) target.track->show(*target.node, time);
}

void Animation::tellEvents(double from, double to)
{
    // Keeps the clip alive while its events are walked, even if a handler replaces it. The range
    // leaves out `to`, so an event on the border of two frames is told once.
    auto clip = clip_;
    for (const auto& event : clip->events)
        if (event.time >= from && event.time < to && onEvent_ && clip_ == clip) {
            auto handler = onEvent_;
            handler(event.name);
        }
}

void Animation::update(double seconds)
{
    if (!clip_) return;
    auto clip = clip_;
    double from = time_;
    time_ += seconds * clip->speed;
    if (until_ && time_ >= *until_) {
        show(*until_);
        tellEvents(from, *until_);
        // A handler may have played the same clip again without an end time; that one must go on.
        if (clip_ == clip && until_) stopAll();
        return;
    }
    // The tolerance absorbs rounding in the summed frame times.
    bool ended = time_ >= clip->duration - 1e-6;
    if (!ended) {
        show(time_);
        return tellEvents(from, time_);
    }
    // A repeating clip of 1 s that reaches 1.05 goes on at 0.05.
    double over = clip->repeats ? std::fmod(time_, clip->duration) : 0;
    show(clip->repeats ? over : clip->duration);
    // Before the events, so that a handler which plays something can switch updating on again.
    if (!clip->repeats) setUpdating(false);
    // The extra 1 includes events that lie exactly at the end.
    tellEvents(from, clip->duration + 1);
    if (clip_ != clip || time_ < from) return; // a handler started another one
    if (clip->repeats) {
        time_ = over;
        tellEvents(0, over);
    } else {
        stopAll();
    }
    // Works on a copy, since a handler may call setHandler. The clip has been stopped or wound
    // back by now, so a handler can start the next one.
    for (auto& [name, done] : std::vector(handlers_))
        if (name == clip->name && done) done();
}

void Animation::setHandler(std::string_view clip, std::function<void()> done)
{
    std::erase_if(handlers_, [clip](const auto& handler) { return handler.first == clip; });
    if (done) handlers_.emplace_back(clip, std::move(done));
}
