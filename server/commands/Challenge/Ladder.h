#pragma once

#include "server/Command.h"

/// A player's challenge ladder. A new player gets the star guide and then the bomb guide; from level 70 on
/// there is a ladder for each round. Constructing this ends a ladder whose time is up, and begins the next.
class Ladder {
public:
    Ladder(Player& player, int64_t now);

    /// As the client gets it; empty while the player has no ladder.
    Value block() const { return player_.of("challenge"); }
    /// What only the server knows. `is_off` keeps a tool's player from all ladders, and `sure_crowns` is what
    /// every spin that could earn crowns then does earn.
    Value notes() const { return player_.of("ladder"); }

    /// There is a ladder, and it is neither a completed star guide nor in its last minutes.
    bool takesCrowns() const;
    /// Books the crowns and the prizes of the levels that they complete. The reply gets `challenge_res` and
    /// `challenge`; the command must be one that grants. The balances in the reply are left alone.
    void addCrowns(Call& call, int64_t crowns, const Value& reply);
    /// Writes the block into the reply as `challenge`.
    void tell(const Value& reply) const;
    /// True when the ladder is another than the one that the client was told of last.
    bool isNews() const;

    /// While a clash runs, the extra prize's countdown stands still, and spins earn no crowns.
    void freeze();
    void thaw();
    bool isFrozen() const { return block()["extra_prize_freeze"].integer() != 0; }

    /// Starts the countdown when the client shows it: once a round, and shortly after each completed level.
    void beginExtraPrize();
    /// Replaces a star guide that is completed or whose time is up.
    void endStarGuide();
    void begin(const Value& fresh);

    int missionType() const { return static_cast<int>(block()["mission"]["type"].integer()); }

private:
    bool isStarGuide() const { return block()["is_first"] == 1; }
    int64_t level() const { return block()["level"].integer(); }
    bool isEndless() const { return level() > static_cast<int64_t>(block()["prize_list"].length()); }
    void bringUpToDate();
    void completeLevel(const Value& record, const Value& prizes);
    void startCountdown();

    Player& player_;
    int64_t now_;
};
