#include "server/Command.h"

#include <algorithm>
#include <cmath>

namespace {

constexpr const char* kChest = "fortune_chest";
constexpr double kHugeWin = 20;          // bets that bring a chest
constexpr double kBets = 2, kChips = 20; // in it, for each step of its quality
constexpr double kBest = 6;

/// A huge win brings a chest, the larger the better. One waits at a time.
void giveChest(Call& call, const Value& reply)
{
    Value result = reply["list"][1];
    double bet = call.fields["bet"].number(), wins = bet > 0 ? result["base_win"].number() / bet : 0;
    Value chest = call.player().of(kChest);
    if (wins >= kHugeWin && chest.empty()) {
        double quality = std::min(kBest, std::floor(wins / kHugeWin));
        chest.set("quality", quality);
        chest.set("coins", kBets * quality * bet);
        chest.set("chips", kChips * quality);
    }
    if (!chest.empty()) result.set(kChest, chest);
}

void showChest(Call& call, const Value& reply)
{
    Value chest = call.player().of(kChest);
    if (!chest.empty()) reply.set(kChest, chest);
}

Value collectChest(Call& call)
{
    Player& player = call.player();
    Value chest = player.of(kChest);
    Value reply =
        call.reply({{"coins_won", chest["coins"].number()}, {"chips_won", chest["chips"].number()}});
    player.coins += reply["coins_won"].number();
    player.chips += reply["chips_won"].number();
    reply.set("coins", player.coins);
    reply.set("chips", player.chips);
    player.data.set(kChest, Value::table());
    return reply;
}

const Addition atSpin("batch_spin", giveChest), atLogin("login", showChest);
const Command collect("collect_fortune_chest", collectChest);

} // namespace
