/*
 * Turns numbered pictures of loaded sheets into an action that leads a Sprite through them. The
 * names are tried one number after the other until one is missing, and the frames found go into a
 * timed step, which is then repeated or run for ever. Copies of that step share one list of frames
 * but count their own time.
 */
#include "engine/draw/FrameAnimation.h"

#include "engine/core/Log.h"
#include "engine/draw/Sprite.h"

#include <cctype>

namespace {

struct Pictures final : Action::Step {
    Pictures(std::vector<Frame> list, double each)
        : frames(std::make_shared<std::vector<Frame>>(std::move(list))), seconds(std::max(0.0, each))
    {
    }
    std::unique_ptr<Step> copy() const override { return std::make_unique<Pictures>(*this); }
    void start(Node&) override { passed = 0; }
    double advance(Node& node, double elapsed) override
    {
        passed += elapsed;
        // The tolerance lets a sum of frame times that falls a hair short still count as the end.
        // A step without duration ends here at once, so the division below never meets a zero.
        bool ended = passed >= duration() - 1e-9;
        show(node, ended ? 1 : passed / duration());
        // What was left of the elapsed time, or -1 while the step still runs.
        return ended ? std::max(0.0, passed - duration()) : -1;
    }
    void show(Node& node, double p) override
    {
        auto* sprite = dynamic_cast<Sprite*>(&node);
        if (!sprite) throw std::logic_error("only a sprite can show an animation of frames");
        if (frames->empty()) return;
        // Of four frames, 0.5 gives place 2. At the end p is 1 and gives 4, which the next line
        // brings back to the last frame.
        auto place = static_cast<size_t>(std::max(0.0, p) * static_cast<double>(frames->size()));
        sprite->setFrame((*frames)[std::min(place, frames->size() - 1)]);
    }
    double duration() const override { return seconds * static_cast<double>(frames->size()); }

    std::shared_ptr<const std::vector<Frame>> frames;
    double seconds, passed = 0;
};

Action pictures(std::vector<Frame> frames, double seconds)
{
    return Action(std::make_unique<Pictures>(std::move(frames), seconds));
}

} // namespace

std::vector<Frame> framesOf(std::string_view pattern, int first)
{
    // Without a '%' the search for 'd' starts at the pattern's end and finds nothing, so the list
    // stays empty.
    size_t begin = pattern.find('%'), end = pattern.find('d', std::min(begin, pattern.size()));
    std::vector<Frame> frames;
    if (end != std::string_view::npos) {
        bool isPadded = end == begin + 3 && std::isdigit(static_cast<unsigned char>(pattern[begin + 2]));
        size_t digits = isPadded ? static_cast<size_t>(pattern[begin + 2] - '0') : 1;
        for (int i = first;; ++i) {
            std::string number = std::to_string(i);
            // With "%02d" 7 becomes "07", while 123 stays as it is.
            if (number.size() < digits) number.insert(0, digits - number.size(), '0');
            std::string name = std::string(pattern.substr(0, begin)) + number;
            name += pattern.substr(end + 1);
            if (!Sheets::hasFrame(name)) break;
            frames.push_back(Sheets::picture("#" + name));
        }
    }
    if (frames.empty()) logs::warn("frames " + std::string(pattern) + ": no loaded sheet has the first one");
    return frames;
}

Action frameAnimation(std::vector<Frame> frames, double secondsPerFrame, int loops, bool restoreFirst)
{
    // Copied before the list is moved away in the next line.
    std::vector<Frame> first(frames.begin(), frames.begin() + (frames.empty() ? 0 : 1));
    Action once = pictures(std::move(frames), secondsPerFrame);
    if (loops <= 0) return forever(std::move(once));
    Action all = repeat(loops, std::move(once));
    // The closing step lasts no time: it shows its single frame and ends in the same advance.
    return restoreFirst ? sequence(std::move(all), pictures(std::move(first), 0)) : all;
}
