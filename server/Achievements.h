#pragma once

#include "server/Player.h"

/// How a feature counts towards achievements: one line where it books the deed,
///
///     Achievements::count(call.player(), "raffle_draws");
///
/// and a row with `"counts": "raffle_draws"` in res/achievement_config/allAchieveConfig.json. Nothing has to
/// go into the reply. A deed that no row counts throws.
namespace Achievements {

/// Adds to a sum. With a theme, that theme's tasks count the deed too.
void count(Player& player, std::string_view deed, double amount = 1, int64_t theme = 0);
/// Keeps the highest value so far: a level, a best win, a streak.
void reach(Player& player, std::string_view deed, double value);

/// Hears every deed that is counted, also of players whose achievements are switched off:
///
///     const Achievements::Listener raffleDeeds([](Player& player, std::string_view deed, double amount) {
///     ... });
struct Listener {
    using Hear = void (*)(Player& player, std::string_view deed, double amount);
    explicit Listener(Hear hear);
};

/// The fraction of coins that the player's private level adds to the store's packs.
double storeBonus(const Player& player);

} // namespace Achievements
