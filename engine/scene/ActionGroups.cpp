// Actions that are made of others.

#include "engine/scene/ActionStep.h"

#include <algorithm>
#include <cmath>
#include <limits>
#include <stdexcept>

namespace {

// Keeps its own clock and never calls the inner action's advance(): it works out the share of the
// inner length that has passed, bends it with the curve and lets the inner action show that state.
struct Eased final : CopiedStep<Eased> {
    Eased(ease::Curve c, Action a) : curve(std::move(c)), inner(std::move(a)) {}
    void start(Node& node) override
    {
        passed = 0;
        inner.step().start(node);
    }
    double advance(Node& node, double seconds) override
    {
        double length = duration();
        passed += seconds;
        // The small margin makes up for rounding in the summed frame times. It also makes a length
        // of 0 end at once, before passed / length could divide by 0.
        bool ended = passed >= length - 1e-9;
        inner.step().show(node, curve(ended ? 1 : passed / length));
        return ended ? std::max(0.0, passed - length) : -1;
    }
    void show(Node& node, double p) override { inner.step().show(node, curve(p)); }
    double duration() const override { return inner.step().duration(); }

    ease::Curve curve;
    Action inner;
    double passed = 0;
};

// Runs the step at `place` and starts the next one when that has ended, so a step notes the node's
// state as the one before left it.
struct Sequence final : CopiedStep<Sequence> {
    explicit Sequence(std::vector<Action> list) : steps(std::move(list)) {}
    void start(Node& node) override
    {
        place = 0;
        if (!steps.empty()) steps[0].step().start(node);
    }
    double advance(Node& node, double seconds) override
    {
        // Time that a step leaves over goes to the next within the same frame: with steps of 0.4
        // and 0.2 seconds, a first frame of 0.5 ends the first and advances the second by 0.1. An
        // empty sequence hands back all its time.
        while (place < steps.size()) {
            seconds = steps[place].step().advance(node, seconds);
            if (seconds < 0) return -1;
            if (++place < steps.size()) steps[place].step().start(node);
        }
        return seconds;
    }
    void show(Node& node, double p) override
    {
        // `place` only moves forward here, so a step that was shown at 1 is not shown again. With
        // steps of 1 and 3 seconds, p = 0.5 means 2 seconds: the first is shown at 1, the second
        // at (2 - 1) / 3.
        double passed = p * duration(), begins = 0;
        for (size_t i = 0; i < place; ++i) begins += steps[i].step().duration();
        while (place < steps.size()) {
            double own = steps[place].step().duration();
            // At p = 1 all remaining steps end, even if rounding in the summed lengths leaves
            // `passed` a little short.
            bool ended = passed >= begins + own || p >= 1;
            steps[place].step().show(node, ended ? 1 : (passed - begins) / own);
            if (!ended) return;
            begins += own;
            if (++place < steps.size()) steps[place].step().start(node);
        }
    }
    double duration() const override
    {
        double sum = 0;
        for (const Action& action : steps) sum += action.step().duration();
        return sum;
    }
    std::vector<Action> steps;
    size_t place = 0;
};

struct Together final : CopiedStep<Together> {
    explicit Together(std::vector<Action> list) : steps(std::move(list)) {}
    void start(Node& node) override
    {
        // One flag for each step; start() has to set them before advance() or show() reads them.
        running.assign(steps.size(), true);
        for (Action& action : steps) action.step().start(node);
    }
    double advance(Node& node, double seconds) override
    {
        double left = seconds;
        bool isRunning = false;
        for (size_t i = 0; i < steps.size(); ++i) {
            if (!running[i]) continue;
            double rest = steps[i].step().advance(node, seconds);
            running[i] = rest < 0;
            isRunning |= running[i];
            // The step that ends last leaves the least time. Steps of 0.2 and 0.5 seconds in a
            // frame of 0.6 leave 0.4 and 0.1, so 0.1 is handed on.
            left = std::min(left, rest);
        }
        return isRunning ? -1 : left;
    }
    void show(Node& node, double p) override
    {
        double passed = p * duration();
        for (size_t i = 0; i < steps.size(); ++i) {
            if (!running[i]) continue;
            double own = steps[i].step().duration();
            // The flag falls in the same call that shows the step at 1, so a call among the steps
            // runs once. With lengths of 1 and 2 seconds, p = 0.75 shows the first at 1 and the
            // second at 0.75.
            running[i] = passed < own && p < 1;
            steps[i].step().show(node, running[i] ? passed / own : 1);
        }
    }
    double duration() const override
    {
        double longest = 0;
        for (const Action& action : steps) longest = std::max(longest, action.step().duration());
        return longest;
    }
    std::vector<Action> steps;
    std::vector<bool> running;
};

struct Repeat final : CopiedStep<Repeat> {
    Repeat(int count, Action a) : times(count), inner(std::move(a)) {}
    void start(Node& node) override
    {
        done = 0;
        inner.step().start(node);
    }
    double advance(Node& node, double seconds) override
    {
        // One frame can hold several rounds: 0.5 seconds over a round of 0.2 leave 0.3, then 0.1,
        // which goes into the third round. With `times` at 0 the loop is skipped and the time is
        // handed back whole.
        while (times < 0 || done < times) {
            double rest = inner.step().advance(node, seconds);
            if (rest < 0) return -1;
            ++done;
            if (times >= 0 && done >= times) return rest;
            inner.step().start(node);
            // Without this, an endless repeat of a mere call would never leave the loop.
            if (rest >= seconds) return -1; // took no time: once a frame is enough
            seconds = rest;
        }
        return seconds;
    }
    double duration() const override
    {
        return times < 0 ? std::numeric_limits<double>::infinity() : times * inner.step().duration();
    }
    int times; // below 0: for ever
    int done = 0;
    Action inner;
};

} // namespace

Action eased(ease::Curve curve, Action action)
{
    // Eased divides by the length, so an infinite one would stay at share 0 and never end.
    if (!std::isfinite(action.step().duration())) throw std::logic_error("an endless action cannot be eased");
    return makeAction(Eased(std::move(curve), std::move(action)));
}

Action repeat(int times, Action action)
{
    // A negative count becomes 0, because Repeat takes a number below 0 as endless.
    return makeAction(Repeat(std::max(0, times), std::move(action)));
}

Action forever(Action action)
{
    return makeAction(Repeat(-1, std::move(action)));
}

Action sequenceOf(std::vector<Action> actions)
{
    return makeAction(Sequence(std::move(actions)));
}

Action togetherOf(std::vector<Action> actions)
{
    return makeAction(Together(std::move(actions)));
}
