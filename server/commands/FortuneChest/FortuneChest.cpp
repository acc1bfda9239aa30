#include "server/Command.h"

#include <algorithm>
#include <cmath>

namespace {

constexpr const char* kChest = "fortune_chest";
constexpr double kHugeWin = 20;               // bets that bring a chest
constexpr double kChestBets = 2, kChips = 20; // in it, for each step of its quality
constexpr double kBest = 6;

/// A huge win brings a chest, the larger the better. One waits at a time.
void giveChest(Call& call, const Value& reply)
{

    double bet = call.stake.bet, wins = call.stake.win / bet;
    Value chest = call.player().of(kChest);
    if (wins >= kHugeWin && chest.empty()) {
        double quality = std::min(kBest, std::floor(wins / kHugeWin));
        chest.set("quality", quality);
        chest.set("coins", kChestBets * quality * bet);
        chest.set("chips", kChips * quality);
    }
    if (!chest.empty()) reply["list"][1].set(kChest, chest);
}

void showChest(Call& call, const Value& reply)
{
    reply.set(kChest, call.player().of(kChest));
}

Value collectChest(Call& call)
{
    Value chest = call.player().of(kChest);
    if (chest.empty()) return call.refuse("no_chest");
    call.player().data.set(kChest, Value::table());
    return call.grant({{"coins", chest["coins"]}, {"chips", chest["chips"]}});
}

const Addition chestAtSpin("batch_spin", giveChest), chestAtLogin("login", showChest);
const Command collectChestCommand("collect_fortune_chest", collectChest, Command::Grants);

} // namespace
