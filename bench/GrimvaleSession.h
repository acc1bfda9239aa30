#pragma once

#include "server/slots/Grimvale.h"

#include <map>

/// Plays Grimvale on the server's rules and counts what the player meets and gets back, in bets.
class GrimvaleSession {
public:
    /// With the Zezu Rerez booster all the time, or never.
    explicit GrimvaleSession(uint64_t seed, bool isBoosted = false) : random_(seed), isBoosted_(isBoosted) {}

    /// A paid spin with all that it brings. Returns what it pays.
    double spin()
    {
        double before = paid();
        Grimvale::Round round = Grimvale::play(random_, counters_, {});
        ++spins;
        hits += round.bets > 0;
        fromReels += round.bets;
        wheels += round.sector.has_value();
        grands += round.sector == 1;
        if (round.freeGames) playFree(*round.freeGames);
        return paid() - before;
    }
    /// The player goes on at a bet that he has not played yet.
    void changeBet() { counters_ = Grimvale::kFirstMoons; }

    double paid() const
    {
        double sum = fromReels + static_cast<double>(grands) * Grimvale::kGrandBets;
        for (const auto& [type, games] : freeGames) sum += games.paid;
        return sum;
    }
    int64_t features() const
    {
        int64_t sum = grands;
        for (const auto& [type, games] : freeGames) sum += games.won;
        return sum;
    }

    struct FreeGames {
        int64_t won = 0;
        double paid = 0;
    };
    int64_t spins = 0, hits = 0, wheels = 0, grands = 0, wildReels = 0, retriggers = 0;
    double fromReels = 0;               // in paid spins
    std::map<int, FreeGames> freeGames; // by type

private:
    void playFree(Grimvale::FreeGames games)
    {
        games.isBoosted = isBoosted_;
        FreeGames& sum = freeGames[games.type];
        ++sum.won;
        for (int left = games.count; left > 0; --left) {
            Grimvale::Round round = Grimvale::play(random_, counters_, games);
            sum.paid += round.bets;
            wildReels += !round.wildReels.empty();
            if (round.freeGames) ++retriggers, left += round.freeGames->count;
        }
    }

    Random random_;
    bool isBoosted_;
    Grimvale::Counters counters_ = Grimvale::kFullMoons;
};
