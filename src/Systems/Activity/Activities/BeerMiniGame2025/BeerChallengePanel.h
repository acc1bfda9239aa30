#pragma once

#include "engine/scene/Node.h"

class BeerActController;

/// The list of the bingo challenge's levels, which covers the card. It is hidden until it is opened.
class BeerChallengePanel : public Node {
public:
    /// `collect` gets the type of the collect.
    BeerChallengePanel(const BeerActController& game, std::function<void(int type)> collect);

    void open();
    /// The stored state.
    void show();

private:
    void showLevel(Node& row, int level) const;

    const BeerActController& game_;
    std::function<void(int)> collect_;
};
