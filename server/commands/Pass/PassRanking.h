#pragma once

#include "server/Command.h"

/// The leaderboard of a pass of either kind: the player among rivals whom the server plays. Their
/// scores depend on the time alone. "get_pass_ranking" answers for every state that begin() has filled.
namespace PassRanking {

struct Contest {
    const char* scoreField; // of the state
    double leastScore;      // below it the player has no place
    double leaderScore;     // about what the best rival has at the end
    int rivals = 100;
};

/// For EventRules::Hooks::begin. The state gets `rank_prize`, a descriptor for each of RankBands, and,
/// for the server's own use, `ranking`.
void begin(Call& call, const Value& state, const Contest& contest);
/// {leader_board, focus}: the first hundred, and the player's `score` and `placing`.
Value standings(const Player& player, const Value& state, int64_t time);
/// The descriptor for the place that the player has at the run's end; null for none. `place` gets the place.
Value finalPrize(const Player& player, const Value& state, int64_t& place);
/// The player as leaderboards and lists of winners show him.
Value entryOf(const Player& player);
/// For EventRules::Hooks::end. A place among the first hundred gives the mail `pass_rank` and
/// `pass_rank_place`.
void mailPrize(Call& call, const Value& state, const Value& mail);

} // namespace PassRanking
