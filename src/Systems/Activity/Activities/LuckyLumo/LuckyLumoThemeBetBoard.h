#pragma once

#include "engine/scene/Node.h"

class LuckyLumoController;

/// The raffle's row on the bet board: the tickets that a spin at the current bet earns.
class LuckyLumoThemeBetBoard : public Node {
public:
    explicit LuckyLumoThemeBetBoard(const LuckyLumoController& raffle);

private:
    void showBet();

    const LuckyLumoController& raffle_;
};
