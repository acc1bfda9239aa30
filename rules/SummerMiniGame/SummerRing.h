#pragma once

#include "engine/core/Value.h"

/// The ring of the summer dice event, for client and server.
namespace SummerRing {

inline constexpr int kSides = 6; // of the die

/// What lies on each cell, from the start: "win", "delta_fg_num", "delta_board", "delta_wild", "catalog",
/// "wheel" or "chance". A roll that would lead beyond the start ends there.
inline constexpr const char* kCells[] = {
    "",           "win",          "catalog",      "delta_wild", "win",         "wheel",       "win",
    "delta_wild", "chance",       "win",          "catalog",    "win",         "delta_board", "chance",
    "win",        "delta_fg_num", "catalog",      "delta_wild", "chance",      "win",         "delta_board",
    "catalog",    "win",          "delta_fg_num", "chance",     "delta_fg_num"};
inline constexpr int kLap = static_cast<int>(std::size(kCells));
inline constexpr int kWheelCell = 5;

/// The chance cards, by their number from 1: a find with its amount, or what the card does.
struct Chance {
    const char* kind;
    int amount = 1;
};
inline constexpr Chance kChances[] = {{"win", 3},    {"delta_fg_num", 2}, {"delta_wild", 2}, {"booster"},
                                      {"whirlpool"}, {"catalog"},         {"delta_board"},   {"choice"}};
/// The player keeps it, as he does GameFacts::kBoosterCard: `chance` has how many.
inline constexpr const char* kChoiceCard = "8";

/// Dice that the wheel adds, by its slot from 1.
inline constexpr int kWheelDice[] = {1, 4, 2, 6, 1, 3, 2, 8};

inline constexpr const char* kCatalog[] = {"shell",  "fish",      "ship",       "lantern",
                                           "anchor", "ice_cream", "watermelon", "flower"};
/// The cards at which the catalogue's boxes open.
inline constexpr int kBoxes[] = {2, 4, 8};

/// Those of a feature, by the `wild_list` of what was found.
inline int freeGames(const Value& finds)
{
    int games = 5;
    for (const Value& found : finds.list()) games += found.countUpTo(100);
    return games;
}

/// A catalogue's cards. Each has the state 1, or 2 once a box has been collected since.
struct Collection {
    explicit Collection(const Value& catalog)
    {
        for (const auto& [card, state] : catalog.fields()) {
            shown += state == 2;
            cards += isFound(state);
        }
    }
    static bool isFound(const Value& state) { return state == 1 || state == 2; }
    /// The box waits for the player.
    bool isDue(int threshold) const { return cards >= threshold && shown < threshold; }

    int cards = 0, shown = 0;
};

} // namespace SummerRing
