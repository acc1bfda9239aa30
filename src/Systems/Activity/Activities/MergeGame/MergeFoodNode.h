#pragma once

#include "engine/draw/Sprite.h"
#include "engine/scene/Node.h"

class Label;
class MergeController;
struct MergeFood;

/// One thing on a merge board, as it is seen: its picture, and what marks it as dimmed, in a bubble, wanted
/// by an order, or at its top level.
class MergeFoodNode : public Node {
public:
    explicit MergeFoodNode(const MergeController& game);

    void refreshSelf(const MergeFood& food);
    /// The countdown of a bubble.
    void showTime(int64_t secondsLeft) const;
    /// The picture alone, which breathes, is lifted and leaves.
    Node& icon() const { return icon_; }
    /// Lifts it to the finger, or puts it down.
    void lift(bool isLifted);
    /// For a thing that leaves the board.
    void hideMarks() const;

private:
    const MergeController& game_;
    Sprite &shadow_, &icon_, &tick_, &max_, &bubble_, &web_;
    Label& time_;
    int value_ = 0;
};
