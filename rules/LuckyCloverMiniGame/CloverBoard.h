#pragma once

#include <string_view>

/// What the clover event's board can bring, for client and server.
namespace CloverBoard {

inline constexpr int kCells = 20;
inline constexpr int kPots = 3, kPotSize = 20;
/// A full pot wins the free games, and every pot with so many coins joins it.
inline constexpr int kPotJoins = kPotSize / 2;

/// So many of something:
///
///     win                 coins, in shares of a spin
///     clover              the tokens
///     pot_1 to pot_3      coins for that pot
///     pots                coins for each of them
///     booster             seconds in which coins for pots and clovers from spins count double; the player
///                         keeps the card until its time begins
///     wheel, card, album  a spin of the wheel, a chance card, a card for the album
struct Find {
    std::string_view kind;
    double amount;
};

/// What lies in a cell, by the reels' keys. The higher its `weight`, the more often is it found.
struct Symbol {
    int key;
    Find find;
    int weight;
};
inline constexpr Symbol kSymbols[] = {
    {1, {"clover", 1}, 1}, {3, {"pot_1", 1}, 6},       {4, {"pot_2", 1}, 6},
    {5, {"pot_3", 1}, 6},  {6, {"wheel", 1}, 1},       {7, {"card", 1}, 1},
    {8, {"album", 1}, 3},  {260'000, {"win", 0.1}, 5}, {4'800'000, {"win", 0.5}, 1}};

inline constexpr Find kWheel[] = {{"win", 1}, {"pot_1", 3}, {"clover", 1}, {"pot_2", 3},
                                  {"win", 3}, {"pot_3", 3}, {"clover", 2}, {"pots", 1}};
inline constexpr int kBoosterSeconds = 60;
inline constexpr Find kCards[] = {{"win", 2}, {"clover", 2}, {"pots", 1}, {"booster", kBoosterSeconds}};

/// Reached with so many of the album's cards, a box pays so many spins' worth.
struct Box {
    int cards;
    double plays;
};
inline constexpr int kAlbumCards = 8;
inline constexpr Box kBoxes[] = {{2, 1}, {4, 2}, {8, 5}};

} // namespace CloverBoard
