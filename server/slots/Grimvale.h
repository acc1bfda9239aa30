#pragma once

#include "server/slots/SlotRules.h"
#include "server/slots/Ways.h"

#include <optional>

/// The rules of theme 12002. A moon on each of the reels 2, 3 and 4 brings free games or the wheel; the one
/// on reel 4 says which. Those that land there also fill four counters, which each bet has for itself: the
/// more moons, the more free games.
class Grimvale : public SlotRules {
public:
    static constexpr int64_t kTheme = 12002;
    static constexpr double kGrandBets = 1000;

    /// The free games that each of the four moons would bring.
    using Counters = std::array<int, 4>;
    static constexpr Counters kFullMoons = {20, 8, 6, 4}; // after their free games
    /// At a bet not played yet: together worth what counters are on average, so that a new player and one
    /// whose bet rises get back as much as others. The first ones, whose games come soonest, have most of it;
    /// otherwise it would pay to leave a bet for an unplayed one when its best games are won.
    static constexpr Counters kFirstMoons = {50, 25, 18, 6};

    struct FreeGames {
        int type, count;
        int wildReels = 0;      // in each spin; said only for type 1, the others have rules of their own
        bool isBoosted = false; // by Zezu Rerez: some spins get one more wild reel

        /// From the block that the player's record keeps while they run.
        static FreeGames of(const Value& block);
    };
    struct Round {
        Columns board, above, below;
        std::vector<int> wildReels;     // columns from 1
        std::optional<int> boostedReel; // the one of them that the booster added
        Ways ways;
        double bets = 0; // the ways' win, in bets
        std::optional<FreeGames> freeGames;
        std::optional<int> sector; // where the wheel stops, from 1; the first is the grand jackpot
        bool isSpecial = false;    // moon and wolves announce it
    };
    static Round play(Random& random, Counters& counters, const std::optional<FreeGames>& running);

    Value spin(const Turn& turn) const override;
    void welcome(const Value& memory, const Value& reply) const override;
};
