#pragma once

#include "rules/FeatureRoad/FeatureRoads.h"
#include "server/EventRules.h"
#include "server/commands/FeatureTrip/FeatureTrip.h"

/// The rules of an event on whose road spins walk from stop to stop. Each stop that is reached holds a prize
/// or free games. One line says all of it:
///
///     const FeatureRoad springRoad(Games::kSpringFestivalMiniGame2026, FeatureRoads::kSpringFestival);
///
/// The state has:
///
///     level                 the stops that are reached; those beyond are still ahead
///     exp, token            the way to the next stop, of `token_limit`; 0 when a stop has just been reached
///     end_time              of the run
///     usual_bet             the bet by which the road was laid: a higher one walks faster
///     prize_list            the prize of each stop
///     ab_dict               by stop, the bet of its free games
///     collect_flag          for each stop 1 once its prize is collected, or its free games are paid
///     buy_bet               as FeatureTrip's, for the first of the free games that wait
///
/// What an ended run leaves is in the inbox by stop: {"2": {"i300007": {count, bet}}, "3": {"coins": 5000}}.
class FeatureRoad : public FeatureTrip {
public:
    static constexpr int kLevel = 100; // of the player

    FeatureRoad(const GameFacts& game, const FeatureRoads::Road& itsRoad,
                CodePlace where = CodePlace::current());
    /// Null for an id without such a line.
    static const FeatureRoad* find(int64_t id);

    // --- Commands ---

    /// {index}: pays the stop, or opens its free games. Without an index, it pays all stops without games.
    Value collectStop(Call& call) const;
    /// Lays a new road, once the old one is done.
    Value reset(Call& call) const;
    /// Walks on by the call's stake.
    void walk(Call& call, const Value& result) const;

    /// Puts the player onto the road, for tests and trials. All stops up to `collected` are.
    void arrange(Call& call, int64_t level, int64_t collected, double token) const
    {
        arrange(call, call.activity(id), level, collected, token);
    }

    /// The first of the boards that are reached and not yet played.
    std::optional<Feature> waitingIn(const Value& state) const override;

    const FeatureRoads::Road road;

private:
    void keep(const Value& state, const Feature& feature) const override;
    void clear(const Value& state) const override;
    void describeMail(const Value& mail) const override;

    void adoptEarlierState(const Value& state) const;
    void arrange(Call& call, const Value& state, int64_t level, int64_t collected, double token) const;
    void lay(Call& call, const Value& state) const;
    void priceStops(const Value& state, int64_t first, double usualBet) const;
    void end(Call& call, const Value& state, const Value& mail) const;
    Value payMail(Call& call, const Value& mail) const;
    /// Pays the stop into `prize`. False for one that is not due, or holds free games.
    bool take(Call& call, const Value& state, int stop, const Value& prize) const;
    int stopOf(int64_t board) const { return road.boards[static_cast<size_t>(board - 1)].stop; }

    EventRules event_;
};
