/*
 * Makes animations as objects that are built first and played later. A plain one holds a function
 * that creates the action only when it starts, so that it can read the node's state at that
 * moment. `run` plays it and `onFinish` then calls its callbacks and the link it was given;
 * sequences and repeats pass a link that leads back into their own `run`. The links and the
 * running action hold shared pointers, so a caller need not keep an animation that it has started.
 * The builders below mostly turn step tables from AnimationCommonConfig into such functions.
 */
#include "src/UI/AnimationCommon.h"

#include "src/UI/AnimationCommonConfig.h"

#include <utility>

AnimBase::AnimBase(Node& node, double seconds, Motion motion)
    : _node(node), _total_duration(seconds), motion_(std::move(motion))
{
}

AnimBase::Ptr AnimBase::runAnim()
{
    run({});
    return self<AnimBase>();
}

AnimBase::Ptr AnimBase::finishCall(std::function<void()> callback)
{
    // Callbacks add up in the order given. Empty ones are dropped here, so `onFinish` can call
    // each without a check.
    if (callback) callbacks_.push_back(std::move(callback));
    return self<AnimBase>();
}

void AnimBase::run(const Link& next)
{
    Node* node = getNode();
    // An animation whose node is gone counts as finished, so its callbacks still run and a
    // sequence moves on.
    if (!node) return onFinish(next);
    node->run(sequence(motion_(*node), call([self = self<AnimBase>(), next] { self->onFinish(next); })));
}

void AnimBase::onFinish(const Link& next)
{
    // Loops over a copy, since a callback may add another through `finishCall`. The list is not
    // emptied, so the callbacks run again each time the animation is played.
    for (const auto& callback : std::vector(callbacks_)) callback();
    if (next) next();
}

/// Plays one animation after the other.
class AnimSequence : public AnimBase {
public:
    // The empty motion is never called, as `run` is overridden.
    AnimSequence(Node& node, std::vector<Ptr> animations)
        : AnimBase(node, 0, {}), anim_list(std::move(animations))
    {
    }
    // Without this, a sequence played again would find its index at the end and finish at once.
    void reset() override { _play_index = 0; }

private:
    void run(const Link& next) override
    {
        if (_play_index >= anim_list.size()) return onFinish(next);
        // The index moves on before the step starts, so a step that ends at once comes back to the
        // next one and not to itself.
        anim_list[_play_index++]->run([self = self<AnimSequence>(), next] { self->run(next); });
    }

    std::vector<Ptr> anim_list;
    size_t _play_index = 0;
};

/// Repeats an animation, -1 times for endlessly.
class AnimRepeat : public AnimBase {
public:
    AnimRepeat(Node& node, Ptr animation, int times)
        : AnimBase(node, 0, {}), _repeat_anim(std::move(animation)), _repeat_num_max(times)
    {
    }

private:
    void run(const Link& next) override
    {
        // An endless repeat never gets to `onFinish`: when its own node is gone, it stops without
        // callbacks or link.
        bool isEndless = _repeat_num_max == -1;
        // Counts first and compares then: with a maximum of 3, three rounds play and the fourth
        // call finishes. A maximum of 0 finishes without playing.
        if (!isEndless && ++_repeat_num > _repeat_num_max) return onFinish(next);
        _repeat_anim->reset();
        _repeat_anim->run([self = self<AnimRepeat>(), next, isEndless] {
            auto again = [self, next] { self->run(next); };
            if (!isEndless) return again();
            // In a frame of its own, since an animation whose node is gone is over at once.
            if (Node* node = self->getNode()) node->run(call(again));
        });
    }

    Ptr _repeat_anim;
    int _repeat_num = 0;
    const int _repeat_num_max;
};

namespace {

using namespace AnimationCommonConfig;

template <class Steps>
double lengthOf(const Steps& steps)
{
    double seconds = 0;
    for (const auto& step : steps) seconds += step.duration;
    return seconds;
}

/// The steps' scales are multiples of the base.
std::vector<Action> scaleSteps(const AnimConfig& config, float base)
{
    std::vector<Action> steps;
    // A step of 1.2 on a base of 0.5 scales to 0.6. A delay step holds the scale reached so far.
    for (const auto& step : config.scale)
        steps.push_back(step.delay ? delay(step.duration) : scaleTo(step.duration, step.scale * base));
    return steps;
}

AnimBase::Ptr jump(Node& node, const AnimConfig& config, float base)
{
    // `config` is captured by reference and must outlive the animation, so pass only tables that
    // last, not a local one.
    return std::make_shared<AnimBase>(node, lengthOf(config.scale), [&config, base](const Node& jumping) {
        // With `isBy`, the base is the scale at the start of play, not the one at building time.
        return sequenceOf(scaleSteps(config, config.isBy ? jumping.scale().x : base));
    });
}

AnimBase::Ptr enlargeAndSway(Node& node, const AnimConfig& config)
{
    return std::make_shared<AnimBase>(node, lengthOf(config.scale), [&config](const Node&) {
        std::vector<Action> turns;
        for (const auto& step : config.angle) turns.push_back(rotateTo(step.duration, step.angle));
        // Turns and scaling run side by side. The scales count from 1, whatever scale the node
        // has.
        return together(sequenceOf(scaleSteps(config, 1)), sequenceOf(std::move(turns)));
    });
}

/// Hides the node by its scale, and returns what it is to grow to.
float shrink(Node& node)
{
    // Reads x alone, so the node is taken to be scaled evenly. This happens at building time: the
    // node is tiny until the animation plays, and a second call before then would return 0.001.
    float scale = node.scale().x;
    node.setScale(0.001f);
    return scale;
}

} // namespace

AnimBase::Ptr Build::createAnimShaking(Node& node)
{
    const auto& steps = AnimShakingConfig1.angle;
    return std::make_shared<AnimBase>(node, lengthOf(steps), [&steps](const Node&) {
        std::vector<Action> turns;
        for (const auto& step : steps) turns.push_back(rotateBy(step.duration, step.angle));
        return sequenceOf(std::move(turns));
    });
}

AnimBase::Ptr Build::createAnimJump(Node& node, std::optional<float> scale)
{
    // With a scale given, the node keeps its looks until the animation plays.
    return jump(node, AnimJumpConfig1, scale ? *scale : shrink(node));
}

AnimBase::Ptr Build::createAnimBreakingDown(Node& node, std::optional<float> scale)
{
    // Without a scale this uses 1, not the node's own scale, and it does not shrink the node
    // beforehand.
    return jump(node, AnimBreakingDownConfig1, scale.value_or(1));
}

AnimBase::Ptr Build::createAnimPop(Node& node, std::optional<float> scale)
{
    constexpr float kHidden = 0.3f;
    // At 0.3 or below, the node counts as hidden already and its scale says nothing about its
    // size, so it grows to 1. A node at 0.8 is shrunk and grows back to 0.8.
    if (!scale) scale = node.scale().x > kHidden ? shrink(node) : 1;
    return jump(node, AnimPopConfig1, *scale);
}

AnimBase::Ptr Build::createAnimPopWithScale(Node& node, std::optional<float> scale)
{
    float base = scale ? *scale : shrink(node);
    return std::make_shared<AnimBase>(node, lengthOf(AnimPopConfig1.scale), [base](const Node&) {
        // `show` comes first, so this also works on a node that was made invisible.
        return sequence(show(), sequenceOf(scaleSteps(AnimPopConfig1, base)));
    });
}

AnimBase::Ptr Build::createAnimPopByScale(Node& node)
{
    return jump(node, AnimPopConfigBy1, 1);
}

AnimBase::Ptr Build::createAnimJumpByMulSacle(Node& node, float mul_scale)
{
    return std::make_shared<AnimBase>(
        node, lengthOf(AnimJumpConfig1.scale), [mul_scale](const Node& jumping) {
            // Noted as play starts, so that the last step can bring the node back to it.
            float before = jumping.scale().x;
            return sequence(scaleTo(0.2, before * mul_scale),
                            sequenceOf(scaleSteps(AnimJumpConfig1, mul_scale)), scaleTo(0.1, before));
        });
}

AnimBase::Ptr Build::createAnimScaleToBigAndShaking(Node& node)
{
    return enlargeAndSway(node, AnimScaleToBigAndShakingConfig1);
}

AnimBase::Ptr Build::createAnimBigScaleToBigAndShaking(Node& node)
{
    return enlargeAndSway(node, AnimScaleToBigAndShakingConfig2);
}

AnimBase::Ptr Build::createAnimMoveByUpDown(Node& node)
{
    const auto& steps = AnimMoveByUpDownConfig1.move;
    return std::make_shared<AnimBase>(node, lengthOf(steps), [&steps](const Node&) {
        std::vector<Action> moves;
        // Offsets, not places, so the motion works wherever the node stands.
        for (const auto& step : steps) moves.push_back(moveBy(step.duration, step.pos));
        return sequenceOf(std::move(moves));
    });
}

AnimBase::Ptr Build::createAnimDelayTime(Node& node, double time)
{
    return std::make_shared<AnimBase>(node, time, [time](const Node&) { return delay(time); });
}

AnimBase::Ptr Build::createAnimCallFunc(Node& node, std::function<void()> callback)
{
    // The action itself does nothing; the work hangs on the finish. So the callback runs even when
    // the node is gone.
    return std::make_shared<AnimBase>(node, 0, [](const Node&) { return call({}); })
        ->finishCall(std::move(callback));
}

AnimBase::Ptr Build::createAnimSequence(Node& node, std::vector<AnimBase::Ptr> animations)
{
    return std::make_shared<AnimSequence>(node, std::move(animations));
}

AnimBase::Ptr Build::createAnimRepeat(Node& node, AnimBase::Ptr animation, bool isLoopForever, int num)
{
    // `num` is ignored for an endless loop.
    return std::make_shared<AnimRepeat>(node, std::move(animation), isLoopForever ? -1 : num);
}

void configAnimList(std::vector<AnimGroup>& list, double delay, const std::vector<Node*>& nodes)
{
    configAnimListWidthCallback(list, delay, nodes, {});
}

void configAnimListWidthCallback(std::vector<AnimGroup>& list, double delay, const std::vector<Node*>& nodes,
                                 std::function<void()> callback, std::function<void()> firstCallback)
{
    // Without nodes no group is added, and the two callbacks are dropped with it.
    if (nodes.empty()) return;
    AnimGroup& group = list.emplace_back(AnimGroup{{}, delay, std::move(callback), std::move(firstCallback)});
    // Each pointer is dereferenced, so none may be null.
    for (Node* node : nodes) group.nodes.emplace_back(*node);
}
