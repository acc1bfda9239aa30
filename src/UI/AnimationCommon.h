#pragma once

#include "engine/scene/Node.h"

#include <optional>
#include <vector>

/// Animations of nodes that can be chained:
///
///     Build::createAnimSequence(lamp, {Build::createAnimPop(lamp), Build::createAnimShaking(lamp)})
///         ->finishCall([this] { enableButtons(true); })
///         ->runAnim();
///
/// An animation lives as long as it runs. It ends with its node, then without a callback; started on a node
/// that is gone, it is over at once. It may run again, and reads the node's scale anew each time.
class AnimBase : public Object {
public:
    using Ptr = std::shared_ptr<AnimBase>;
    using Motion = std::function<Action(const Node& node)>;

    AnimBase(Node& node, double seconds, Motion motion);

    Ptr runAnim();
    /// Adds a callback for the end; they run in the order in which they were added.
    Ptr finishCall(std::function<void()> callback);
    /// Lets a sequence play from its beginning again; one that has finished is otherwise over at once.
    virtual void reset() {}
    /// Of the configured steps.
    double getTotalDuration() const { return _total_duration; }
    Node* getNode() const { return _node.get(); }

protected:
    friend class AnimSequence;
    friend class AnimRepeat;
    /// `next` follows the callbacks, and continues a chain.
    using Link = std::function<void()>;
    virtual void run(const Link& next);
    void onFinish(const Link& next);
    template <class T>
    std::shared_ptr<T> self()
    {
        return std::static_pointer_cast<T>(shared_from_this());
    }

private:
    Handle<Node> _node;
    double _total_duration;
    Motion motion_;
    std::vector<std::function<void()>> callbacks_;
};

/// What makes animations. Those that pop in shrink their node at once, and grow to `scale`; without one, to
/// the scale that the node has.
namespace Build {

AnimBase::Ptr createAnimShaking(Node& node);
AnimBase::Ptr createAnimJump(Node& node, std::optional<float> scale = {});
/// Its scales are multiples of `scale`, or absolute without one. The node does not shrink first.
AnimBase::Ptr createAnimBreakingDown(Node& node, std::optional<float> scale = {});
/// A node that is hidden by a small scale grows to 1.
AnimBase::Ptr createAnimPop(Node& node, std::optional<float> scale = {});
/// Also makes the node visible.
AnimBase::Ptr createAnimPopWithScale(Node& node, std::optional<float> scale = {});
/// Gives way a little and comes back, as something that was tapped.
AnimBase::Ptr createAnimPopByScale(Node& node);
/// Jumps at so many times its scale, and returns to it.
AnimBase::Ptr createAnimJumpByMulSacle(Node& node, float mul_scale = 1);
AnimBase::Ptr createAnimScaleToBigAndShaking(Node& node);
AnimBase::Ptr createAnimBigScaleToBigAndShaking(Node& node);
AnimBase::Ptr createAnimMoveByUpDown(Node& node);

AnimBase::Ptr createAnimDelayTime(Node& node, double time);
AnimBase::Ptr createAnimCallFunc(Node& node, std::function<void()> callback);
AnimBase::Ptr createAnimSequence(Node& node, std::vector<AnimBase::Ptr> animations);
/// The animation's own callbacks run after each repetition. What is nested in it is not reset.
AnimBase::Ptr createAnimRepeat(Node& node, AnimBase::Ptr animation, bool isLoopForever, int num = 1);

} // namespace Build

/// Nodes that move together, in a list of groups that follow one another.
struct AnimGroup {
    std::vector<Handle<Node>> nodes;
    double delay = 0; // seconds
    std::function<void()> callback, firstCallback;
};
/// Adds a group to the list, unless there are no nodes.
void configAnimList(std::vector<AnimGroup>& list, double delay, const std::vector<Node*>& nodes);
void configAnimListWidthCallback(std::vector<AnimGroup>& list, double delay, const std::vector<Node*>& nodes,
                                 std::function<void()> callback, std::function<void()> firstCallback = {});
