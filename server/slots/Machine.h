#pragma once

#include "engine/Random.h"
#include "engine/Value.h"

#include <array>
#include <map>
#include <vector>

/// The rules of a slot theme: what its reels hold, what its symbols pay, and what brings its features.
struct Machine {
    /// One board. Symbols are told by their keys.
    struct Board {
        int rows;
        std::vector<std::vector<int>> strips; // by column, from the top down
        /// In bets, for 3, 4 and 5 columns from the left: for each way, or for each line when there are
        /// lines.
        std::map<int, std::array<double, 3>> pays;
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

    /// That of the theme. Outside of themes (0) nothing brings a feature.
    static const Machine& of(int64_t theme);

    /// What the reels show and what it pays, as the client gets it.
    Value spin(Random& random, double bet, bool isFree) const;

private:
    Value drawBonusGame(Random& random, double bet) const;
};
