#pragma once

#include "rules/FeatureRoad/FeatureRoads.h"
#include "server/EventRules.h"
#include "server/commands/FeatureTrip/FeatureTrip.h"

/// The rules of an event on whose road spins walk from stop to stop. Each stop that is reached holds a prize
/// or free games. One line says all of it:
///
///     const FeatureRoad springRoad(Games::kSpringFestivalMiniGame2026,
///                                  {.boards = FeatureRoads::kSpringFestival});
///
/// The state has, beside what FeatureTrip writes:
///
///     level                 the stops that are reached; those beyond are still ahead
///     exp, token            the way to the next stop, of `token_limit`; 0 when a stop has just been reached
///     end_time              of the run
///     usual_bet             the bet by which the road was laid: a higher one walks faster
///     prize_list            the prize of each stop
///     ab_dict               by stop, the bet of its free games
///     collect_flag          for each stop 1 once its prize is collected, or its free games are paid
class FeatureRoad : public GameFacts {
public:
    struct Rules {
        std::span<const FeatureRoads::Board> boards;
        int level = 100; // of the player
    };

    FeatureRoad(const GameFacts& game, Rules own, CodePlace where = CodePlace::current());
    /// Null for an id without such a line.
    static const FeatureRoad* find(int64_t id);

    // --- Commands ---

    /// {index}: pays the stop, or opens its free games. Without an index, it pays all stops without games.
    Value collect(Call& call) const;
    /// Lays a new road, once the old one is done.
    Value reset(Call& call) const;
    /// Walks on by the call's stake.
    void walk(Call& call, const Value& result) const;

    /// Puts the player onto the road, for tests and trials. All stops up to `collected` are.
    void arrange(Call& call, int64_t level, int64_t collected, double token) const;

    const Rules rules;

private:
    void lay(Call& call, const Value& state) const;
    void priceStops(const Value& state, int64_t first, double usualBet) const;
    void end(Call& call, const Value& state, const Value& mail) const;
    /// Pays the stop into `prize`. False for one that is not due, or holds free games.
    bool take(Call& call, const Value& state, int stop, const Value& prize) const;
    FeatureTrip::Feature gamesOf(const Value& state, int board) const;
    /// Those that are reached and not yet played.
    std::vector<int> waitingBoards(const Value& state) const;
    /// The player can now play the first of them.
    void offerBoard(Call& call, const Value& state) const;
    void finishBoard(Call& call) const;

    EventRules event_;
    FeatureTrip trip_;
};
