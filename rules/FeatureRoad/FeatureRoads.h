#pragma once

#include "rules/GameFacts.h"

#include <cstdint>
#include <span>

/// The roads of the events on which spins walk, as client and server know them. Some stops hold a feature
/// board: free games that are played in the event's reward theme.
namespace FeatureRoads {

inline constexpr int kStops = 26;
/// In a stop's prize: {count}, and in the inbox {count, bet}.
inline constexpr const char* kFreeGames = "i300007";

/// Boards count from 1, in the order of their stops.
struct Board {
    int stop;
    int type;  // 1 to 3: the higher, the more rows
    int wilds; // each makes a symbol wild in two of the games

    int rows() const { return 2 * type + 1; }
    int hammers() const { return 2 * wilds; }
};

/// The higher bet of each board is a store item of its own: board 1 has those from `firstHighBet` on, and
/// each further board the next hundred.
struct Road {
    std::span<const Board> boards;
    int64_t firstHighBet;

    /// 0 for another item.
    int boardOfItem(int64_t item) const
    {
        int64_t place = item < firstHighBet ? std::ssize(boards) : (item - firstHighBet) / 100;
        return place < std::ssize(boards) ? static_cast<int>(place) + 1 : 0;
    }
};

inline constexpr Board kSpringBoards[] = {{2, 1, 2},  {5, 2, 2},  {9, 2, 2},
                                          {14, 2, 3}, {20, 3, 2}, {26, 3, 3}};
inline constexpr Road kSpringFestival{kSpringBoards, 4000};

inline constexpr Board kIndependenceBoards[] = {{2, 1, 1},  {5, 1, 2},  {9, 1, 3},
                                                {14, 2, 2}, {20, 2, 3}, {26, 3, 3}};
inline constexpr Road kIndependenceDay{kIndependenceBoards, 10500};

/// The field of a spin's `activity_data_updated` with the stops that it has reached. Its `tokenKey` has how
/// far it has walked.
inline std::string stopsKey(const GameFacts& road)
{
    return "delta_" + std::string(road.spins) + "_fg_num";
}

/// 0 for a stop without a board.
inline int boardAt(std::span<const Board> boards, int64_t stop)
{
    for (const Board& board : boards)
        if (board.stop == stop) return static_cast<int>(&board - boards.data()) + 1;
    return 0;
}

} // namespace FeatureRoads
