/*
 * Builds the single actions out of three kinds of step. Way covers those with a length: start()
 * notes a state from the node, and each later advance() or show() draws the node at a share of the
 * way, using that state. Call runs a function and takes no time, while EachFrame runs one in each
 * advance() and never ends by itself. The public functions below mostly choose a state to note and
 * a formula to draw, so start() has to come before the first drawing.
 */
#include "engine/scene/Actions.h"

#include "engine/scene/ActionStep.h"
#include "engine/scene/Node.h"

#include <cmath>
#include <limits>

namespace {

// Hands back all the seconds it was given, so a sequence goes on to its next step in the same
// frame.
struct Call final : CopiedStep<Call> {
    explicit Call(std::function<void(Node&)> f) : function(std::move(f)) {}
    double advance(Node& node, double seconds) override
    {
        auto keep = function; // the call may stop this action
        keep(node);
        return seconds;
    }
    void show(Node& node, double p) override
    {
        // An eased or grouped call runs when its share reaches 1. It keeps no note of having run,
        // so whoever shows it must stop after that.
        if (p >= 1) advance(node, 0);
    }
    std::function<void(Node&)> function;
};

/// A movement of fixed length, given by what it notes at its start and what it shows at a share of its way.
template <class State>
struct Way final : CopiedStep<Way<State>> {
    using Begin = std::function<State(Node&)>;
    using Show = std::function<void(Node&, State&, double)>;

    // A negative length counts as 0, which ends at the first advance().
    Way(double seconds, Begin b, Show s)
        : length(std::max(0.0, seconds)), begin(std::move(b)), draw(std::move(s))
    {
    }
    void start(Node& node) override
    {
        passed = 0;
        state = begin(node);
    }
    double advance(Node& node, double seconds) override
    {
        passed += seconds;
        // Ten frames of 0.1 add up to slightly less than 1; the margin still ends a way of 1
        // second on the tenth. The last drawing is at exactly 1, so the end state is reached
        // whatever the frame times were.
        bool ended = passed >= length - 1e-9;
        draw(node, state, ended ? 1 : passed / length);
        return ended ? std::max(0.0, passed - length) : -1;
    }
    void show(Node& node, double p) override { draw(node, state, p); }
    double duration() const override { return length; }

    double length, passed = 0;
    Begin begin;
    Show draw;
    // What `begin` returned. `draw` gets it by reference and may change it, as along() does to
    // keep count of what it has added.
    State state{};
};

template <class State>
Action way(double seconds, typename Way<State>::Begin begin, typename Way<State>::Show show)
{
    return makeAction(Way<State>(seconds, std::move(begin), std::move(show)));
}

// Reckons in double and narrows at the end. A p outside 0..1, as a curve may give, goes past a or
// b.
float mix(double a, double b, double p)
{
    return static_cast<float>(a + (b - a) * p);
}

/// Moves along a path of offsets from the start, in a way that lets other movements add to it.
Action along(double seconds, std::function<Vec2(double)> path)
{
    return way<Vec2>(
        seconds, [](Node&) { return Vec2{}; },
        [path](Node& node, Vec2& done, double p) {
            // `done` is the offset added so far, and only the difference is added now: on a way of
            // 100, going from p = 0.5 to 0.6 adds 10 to wherever the node is by then.
            Vec2 now = path(p);
            node.setPosition(node.position() + now - done);
            done = now;
        });
}

/// Moves along a path that is known once the node's place at the start is.
Action alongFrom(double seconds, std::function<Vec2(Vec2, double)> path)
{
    // Sets the place outright from the noted start, so what another movement added in the meantime
    // is overwritten.
    return way<Vec2>(
        seconds, [](Node& node) { return node.position(); },
        [path](Node& node, Vec2& start, double p) { node.setPosition(path(start, p)); });
}

// The four weights are the terms of (r + t) cubed and add up to 1: at p = 0.5 they are 1/8, 3/8,
// 3/8 and 1/8. At p = 1 r is 0, which leaves just `to`.
Vec2 bezierPoint(Vec2 from, Vec2 c1, Vec2 c2, Vec2 to, double p)
{
    auto t = static_cast<float>(p);
    float r = 1 - t;
    return from * (r * r * r) + c1 * (3 * r * r * t) + c2 * (3 * r * t * t) + to * (t * t * t);
}

Vec2 jumpPoint(Vec2 offset, float height, int jumps, double p)
{
    // The share within the current jump. 4 * share * (1 - share) is 0 at both ends and 1 in the
    // middle: with 2 jumps, p = 0.25 gives share 0.5 and the full height. At p = 1 the share is 0
    // again, so the jump lands on the offset.
    double share = std::fmod(p * jumps, 1.0);
    return {mix(0, offset.x, p), mix(0, offset.y, p) + static_cast<float>(height * 4 * share * (1 - share))};
}

struct EachFrame final : CopiedStep<EachFrame> {
    explicit EachFrame(std::function<void(double)> f) : function(std::move(f)) {}
    double advance(Node&, double seconds) override
    {
        // The copy keeps the function alive if calling it destroys this step.
        auto keep = function;
        keep(seconds);
        return -1;
    }
    // Infinite, so that eased() refuses it, also when it is inside a group.
    double duration() const override { return std::numeric_limits<double>::infinity(); }
    std::function<void(double)> function;
};

} // namespace

Action delay(double seconds)
{
    // A Way that draws nothing; the char merely fills the place of the state.
    return way<char>(
        seconds, [](Node&) { return 0; }, [](Node&, char&, double) {});
}

Action call(std::function<void()> function)
{
    return makeAction(Call([function = std::move(function)](Node&) {
        // An empty function is allowed here and does nothing.
        if (function) function();
    }));
}

Action show()
{
    return makeAction(Call([](Node& node) { node.setVisible(true); }));
}

Action hide()
{
    return makeAction(Call([](Node& node) { node.setVisible(false); }));
}

Action removeSelf()
{
    return makeAction(Call([](Node& node) { node.removeFromParent(); }));
}

Action moveTo(double seconds, Vec2 position)
{
    return alongFrom(seconds, [position](Vec2 from, double p) {
        return Vec2{mix(from.x, position.x, p), mix(from.y, position.y, p)};
    });
}

Action moveBy(double seconds, Vec2 offset)
{
    return along(seconds, [offset](double p) { return offset * static_cast<float>(p); });
}

Action scaleTo(double seconds, float scale)
{
    return scaleTo(seconds, scale, scale);
}

Action scaleTo(double seconds, float x, float y)
{
    return way<Vec2>(
        seconds, [](Node& node) { return node.scale(); },
        [x, y](Node& node, Vec2& from, double p) { node.setScale(mix(from.x, x, p), mix(from.y, y, p)); });
}

Action scaleBy(double seconds, float factor)
{
    // The factor applies to the scale noted at the start, not to that of the last frame: from 2
    // with a factor of 1.5 it ends at 3.
    return way<Vec2>(
        seconds, [](Node& node) { return node.scale(); },
        [factor](Node& node, Vec2& from, double p) {
            node.setScale(mix(from.x, from.x * factor, p), mix(from.y, from.y * factor, p));
        });
}

Action rotateTo(double seconds, float degrees)
{
    // Runs straight from one number to the other and does not look for the shorter turn: from 350
    // to 10 it passes 180.
    return way<float>(
        seconds, [](Node& node) { return node.rotation(); },
        [degrees](Node& node, float& from, double p) { node.setRotation(mix(from, degrees, p)); });
}

Action rotateBy(double seconds, float degrees)
{
    return way<float>(
        seconds, [](Node& node) { return node.rotation(); },
        [degrees](Node& node, float& from, double p) { node.setRotation(mix(from, from + degrees, p)); });
}

Action fadeTo(double seconds, int opacity)
{
    return way<int>(
        seconds, [](Node& node) { return node.opacity(); },
        [opacity](Node& node, int& from, double p) {
            // Rounds instead of cutting off: halfway from 255 to 0 is 127.5, which becomes 128.
            node.setOpacity(static_cast<int>(std::lround(mix(from, opacity, p))));
        });
}

Action fadeIn(double seconds)
{
    // Starts from the opacity the node has, not from 0, so a node that is to appear must be made
    // transparent first.
    return fadeTo(seconds, 255);
}

Action fadeOut(double seconds)
{
    return fadeTo(seconds, 0);
}

Action tintTo(double seconds, Color color)
{
    return way<Color>(
        seconds, [](Node& node) { return node.color(); },
        [color](Node& node, Color& from, double p) {
            auto part = [p](uint8_t a, uint8_t b) { return static_cast<uint8_t>(std::lround(mix(a, b, p))); };
            node.setColor({part(from.r, color.r), part(from.g, color.g), part(from.b, color.b)});
        });
}

Action bezierTo(double seconds, Vec2 control1, Vec2 control2, Vec2 end)
{
    return alongFrom(seconds,
                     [=](Vec2 from, double p) { return bezierPoint(from, control1, control2, end, p); });
}

Action bezierBy(double seconds, Vec2 control1, Vec2 control2, Vec2 end)
{
    // The path starts at the zero offset, so it can be added up by along().
    return along(seconds, [=](double p) { return bezierPoint({}, control1, control2, end, p); });
}

Action jumpTo(double seconds, Vec2 position, float height, int jumps)
{
    // jumpPoint() works with offsets, so the target is turned into one and the start added back.
    return alongFrom(
        seconds, [=](Vec2 from, double p) { return from + jumpPoint(position - from, height, jumps, p); });
}

Action jumpBy(double seconds, Vec2 offset, float height, int jumps)
{
    return along(seconds, [=](double p) { return jumpPoint(offset, height, jumps, p); });
}

Action progress(double seconds, double from, double to, std::function<void(double)> function)
{
    return way<char>(
        seconds, [](Node&) { return 0; },
        [=](Node&, char&, double p) {
            // A copy for the same reason as in Call. The function must not be empty, since calling
            // an empty std::function throws.
            auto keep = function;
            keep(from + (to - from) * p);
        });
}

Action eachFrame(std::function<void(double)> function)
{
    return makeAction(EachFrame(std::move(function)));
}
