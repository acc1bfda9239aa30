#pragma once

#include "engine/core/Random.h"
#include "server/slots/Ways.h"

/// The rules of most slot themes: what their reels hold, what their symbols pay, and what brings features.
struct Machine {
    /// One board. Symbols are identified by their keys.
    struct Board {
        int rows;
        Columns strips;
        Pays pays;                                // for each way, or for each line when there are lines
        std::vector<std::vector<int>> lines = {}; // the row in each column, from 1 at the top
    };
    struct Jackpot {
        int type;
        double bets, weight;
    };

    Board base, free;
    int wild, bonus, scatter;      // bonus and scatter symbols count wherever they are
    std::array<int, 3> freeSpins;  // for 3, 4 and 5 scatters
    int moreFreeSpins;             // for 3 or more in free games
    std::vector<Jackpot> jackpots; // one of them is won in the bonus game

    /// What the reels show and what it pays, as the client gets it.
    Value spin(Random& random, double bet, bool isFree) const;

private:
    Value drawBonusGame(Random& random, double bet) const;
};
