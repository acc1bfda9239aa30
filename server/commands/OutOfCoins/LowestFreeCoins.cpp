#include "rules/CashBonus/FreeCoinRules.h"
#include "server/Achievements.h"
#include "server/Levels.h"
#include "server/commands/Slots/Spin.h"

namespace {

constexpr const char* kRescue = "out_of_coins";

bool isPoor(const Player& player)
{
    return player.coins < FreeCoinRules::kPoorCash * Levels::oneDollarCoins(player);
}

/// Free coins are for a player whose spins have left him too little for another one: raising the bet brings
/// none. They then stay due until he takes them or wins, also when an offer before them has paid some coins.
void noteRescue(Call& call, const Value& reply)
{
    const Player& player = call.player();
    Value rescue = player.of(kRescue);
    bool isDue = isPoor(player) && (rescue["is_due"].boolean() || !Slots::canPayBet(player));
    rescue.set("is_due", isDue);
    Value told = reply["list"] ? reply["list"][1] : reply;
    if (told.isTable()) told.set("free_coins_due", isDue);
}

/// Always enough for a spin.
Value grantFreeCoins(Call& call)
{
    Player& player = call.player();
    player.of(kRescue).set("is_due", false);
    Achievements::count(player, "rescues");
    double coins = std::round(FreeCoinRules::kRescueCash * Levels::oneDollarCoins(player));
    Value reply = call.grant({{"coins", std::max(coins, Slots::minBet(player))}});
    reply.set("free_coins", reply["win"]);
    reply.set("win", {});
    return reply;
}

/// The player stakes the last coins. Both colours win the free coins, and green a spin on top.
Value spinRescueWheel(Call& call)
{
    Player& player = call.player();
    double minBet = Slots::minBet(player);
    if (player.coins >= minBet || player.coins <= 0 || !Slots::canSpin(player))
        return call.refuse("no_wheel");
    int green = FreeCoinRules::greenSectors(player.coins, minBet);
    bool isDrawn = call.random().whole(1, FreeCoinRules::kWheelSectors) <= green;
    Value result = call.reply({{"wheel_res", isDrawn ? 1 : 0}})["wheel_res"];
    player.coins = 0;
    Value reply = grantFreeCoins(call);
    if (result.number() == 1) reply.set("spin_res", Slots::giftSpin(call));
    reply.set("wheel_res", result);
    return reply;
}

Value getLowestFreeSpinCoins(Call& call)
{
    if (call.fields["wheel_spin"].number() == 1) return spinRescueWheel(call);
    const Player& player = call.player();
    bool isDue = player.coins < Slots::minBet(player) || player.data[kRescue]["is_due"].boolean();
    return isDue ? grantFreeCoins(call) : call.refuse("has_coins");
}

const Command lowestFreeCommand("get_lowest_free_spin_coins", getLowestFreeSpinCoins, Command::Grants);
const Addition rescueAtEntrance("enter_theme", noteRescue);
const Addition rescueAtSpin("batch_spin", noteRescue);
const Addition rescueAtCollect("collect_coins", noteRescue);

} // namespace
