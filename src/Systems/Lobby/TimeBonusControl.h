#pragma once

#include "engine/core/Singles.h"
#include "src/Systems/CommonRewards/Claim.h"

class Node;

/// Free coins for coming back: every few hours the player may collect some. The server keeps the time.
class TimeBonusControl : public Controller, public Single<TimeBonusControl> {
public:
    TimeBonusControl();

    /// Seconds from one bonus to the next.
    double interval() const;
    /// Seconds until the next bonus; 0 when one is ready.
    double secondsLeft() const;
    /// How much of the wait is over, 0..1.
    double share() const;
    /// Collects the bonus and flies it from this node.
    void collect(Node& from);

private:
    static void keepTime(const Value& reply);

    Claim collect_{*this, "collect_time_bonus", keepTime};
};
