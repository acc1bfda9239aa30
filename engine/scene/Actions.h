#pragma once

#include "engine/core/Ease.h"
#include "engine/core/Geometry.h"

#include <functional>
#include <memory>
#include <vector>

class Node;

/// Something a node does over time. It lives and pauses with its node:
///
///     node.run(sequence(delay(0.4), fadeOut(0.2), call(done)));
///
/// An action is a value; running a copy starts it anew.
class Action {
public:
    /// One kind of action. advance() returns the time that is left over once it has ended, below 0 until
    /// then.
    struct Step {
        virtual ~Step() = default;
        virtual std::unique_ptr<Step> copy() const = 0;
        virtual void start(Node&) {}
        virtual double advance(Node& node, double seconds) = 0;
        /// For steps with a fixed length, which can be eased: shows the state at p, 0..1.
        virtual void show(Node&, double) {}
        virtual double duration() const { return 0; }
    };

    Action(std::unique_ptr<Step> step) : step_(std::move(step)) {}
    Action(const Action& other) : step_(other.step_->copy()) {}
    Action(Action&&) noexcept = default;
    Action& operator=(Action&&) noexcept = default;

    Step& step() { return *step_; }
    const Step& step() const { return *step_; }

private:
    std::unique_ptr<Step> step_;
};

/// A delay of 0 ends in the next frame.
Action delay(double seconds);
Action call(std::function<void()> function);
Action show();
Action hide();
Action removeSelf();

Action moveTo(double seconds, Vec2 position);
/// Movements "by" add up with others that run at the same time.
Action moveBy(double seconds, Vec2 offset);
Action scaleTo(double seconds, float scale);
Action scaleTo(double seconds, float x, float y);
Action scaleBy(double seconds, float factor);
Action rotateTo(double seconds, float degrees);
Action rotateBy(double seconds, float degrees);
Action fadeTo(double seconds, int opacity);
Action fadeIn(double seconds);
Action fadeOut(double seconds);
Action tintTo(double seconds, Color color);
/// A cubic Bezier path to `end`; the "by" form measures all points from where the node starts.
Action bezierTo(double seconds, Vec2 control1, Vec2 control2, Vec2 end);
Action bezierBy(double seconds, Vec2 control1, Vec2 control2, Vec2 end);
Action jumpTo(double seconds, Vec2 position, float height, int jumps);
Action jumpBy(double seconds, Vec2 offset, float height, int jumps);
/// Calls with a number that runs from one value to the other.
Action progress(double seconds, double from, double to, std::function<void(double)> function);
/// Calls with each frame's seconds until it is stopped.
Action eachFrame(std::function<void(double)> function);

Action eased(ease::Curve curve, Action action);
Action repeat(int times, Action action);
Action forever(Action action);

Action sequenceOf(std::vector<Action> actions);
Action togetherOf(std::vector<Action> actions);
/// One after the other, and all at once until the last has ended.
template <class... A>
Action sequence(A... actions)
{
    std::vector<Action> list;
    (list.push_back(std::move(actions)), ...);
    return sequenceOf(std::move(list));
}
template <class... A>
Action together(A... actions)
{
    std::vector<Action> list;
    (list.push_back(std::move(actions)), ...);
    return togetherOf(std::move(list));
}
