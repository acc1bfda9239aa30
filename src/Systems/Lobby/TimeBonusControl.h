#pragma once

#include "engine/core/Singles.h"
#include "src/Network/Controller.h"
#include "src/Network/Pending.h"

class Node;

/// Free coins for coming back: every few hours the player may collect some. The server keeps the time.
class TimeBonusControl : public Controller {
public:
    static TimeBonusControl& getInstance() { return Singles::get<TimeBonusControl>(); }

    /// Until the next bonus, 0 when one waits.
    double secondsLeft() const;
    /// How much of the wait is over, 0..1.
    double share() const;
    /// The bonus flies to the header from this node. Once it waits; else a line says when it does.
    void collect(Node& from);

private:
    friend class Singles;
    TimeBonusControl();
    void onCollect(const Value& reply);
    void onBalance(const Value& reply);

    Pending<double> collect_; // its coins
};
