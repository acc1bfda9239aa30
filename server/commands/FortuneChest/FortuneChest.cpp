/*
 * Turns huge spin wins into a stored chest that the player collects later. The spin addition fills
 * it, the login addition shows it, and the collect command empties it and grants its coins and
 * chips times a power-up. All three share the player's `fortune_chest` entry.
 */
#include "rules/FortuneChest/ChestRules.h"
#include "server/Achievements.h"
#include "server/Command.h"

#include <algorithm>
#include <cmath>

namespace {

constexpr const char* kChest = "fortune_chest";

/// A huge win brings a chest, the larger the better. When one waits already, the contents are added to it.
void giveChest(Call& call, const Value& reply)
{
    Value result = reply["list"][1];
    if (!result.isTable()) return;
    // If a step were 50 bets, a win of 125 bets would make 2.5 steps: progress 100 and quality 2.
    // Below one step only the progress is told.
    double bet = call.stake.bet, steps = call.stake.win / bet / ChestRules::kBetsPerStep;
    result.set("fortune_chest_progress", std::floor(100 * std::min(steps, 1.0)));
    if (steps < 1) return;
    double quality = std::min<double>(ChestRules::kBestQuality, std::floor(steps));
    Value chest = call.player().of(kChest);
    chest.set("quality", std::max(quality, chest["quality"].number()));
    chest.set("coins", chest["coins"].number() + ChestRules::kBets * quality * bet);
    chest.set("chips", chest["chips"].number() + ChestRules::kChips * quality);
    result.set(kChest, chest);
}

void showChest(Call& call, const Value& reply)
{
    reply.set(kChest, call.player().of(kChest));
}

// The stored count walks through kPowerUps in order and wraps at its end, so no chance is
// involved.
double nextPowerUp(Player& player)
{
    Value wheel = player.of("fortune_chest_wheel");
    int64_t spins = wheel["spins"].integer();
    wheel.set("spins", spins + 1);
    return ChestRules::kPowerUps[spins % std::ssize(ChestRules::kPowerUps)];
}

Value collectChest(Call& call)
{
    Value chest = call.player().of(kChest);
    if (chest.empty()) return call.refuse("no_chest");
    // Emptied before the grant; `chest` still holds the old contents for the lines below.
    call.player().data.set(kChest, Value::table());
    Achievements::count(call.player(), "chests");
    Achievements::reach(call.player(), "best_chest", chest["quality"].number());
    double powerUp = nextPowerUp(call.player());
    Value reply = call.grant(
        {{"coins", powerUp * chest["coins"].number()}, {"chips", powerUp * chest["chips"].number()}});
    reply.set("power_up", powerUp);
    return reply;
}

const Addition chestAtSpin("batch_spin", giveChest), chestAtLogin("login", showChest);
const Command collectChestCommand("collect_fortune_chest", collectChest, Command::Grants);

} // namespace
