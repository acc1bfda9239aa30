#pragma once

#include "engine/scene/Node.h"
#include "src/Systems/CommonRewards/Rewards.h"

/// A line's prize beside the board. While it can be collected it shines, and a tap asks for it.
class PaintingLine : public Node {
public:
    enum class State { Open, Ready, Collected };

    PaintingLine(int number, std::function<void()> tapped);

    void show(const Rewards& prize, State state);
    /// What the prize flies from.
    Node& items() const { return root_.need("items"); }

private:
    Node& root_;
};
