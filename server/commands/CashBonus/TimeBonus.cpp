/*
 * Pays a coin bonus that can be collected once in three hours. cashBonus() works out what the
 * client sees from the player's `time_bonus` data, and the replies to a login, a level-up and a
 * collection carry it. A collection goes through Adverts::payOnce() to payCashBonus(), which moves
 * the stored time on before it grants the coins.
 */
#include "engine/core/StoredTime.h"
#include "rules/CashBonus/FreeCoinRules.h"
#include "server/Achievements.h"
#include "server/Command.h"
#include "server/Levels.h"
#include "server/commands/Advantisement/Adverts.h"

namespace {

constexpr int64_t kBonusInterval = 3 * 3600;
constexpr double kBonusInBets = 5;

/// The client's `user.cash_bonus`. A new player's first bonus is ready at once.
Value cashBonus(const Call& call)
{
    const Player& player = call.player();
    Value vip = player.data["vip"];
    bool isBoosted = vip["vboost_end"].integer() > call.now();
    return {{"next_ts", storedTime(player.data["time_bonus"]["next_ts"].integer(call.now()), call.now(),
                                   kBonusInterval)},
            {"interval", kBonusInterval},
            {"base_coins", std::round(kBonusInBets * Levels::defaultBet(player))},
            {"vip_tb_mul",
             isBoosted ? FreeCoinRules::vipMultiplier(static_cast<int>(vip["level"].integer(1))) : 1}};
}

Value payCashBonus(Call& call)
{
    if (cashBonus(call)["next_ts"].integer() > call.now()) return call.refuse("too_early");
    call.player().of("time_bonus").set("next_ts", call.now() + kBonusInterval);
    Achievements::count(call.player(), "time_bonuses");
    // Worked out after `next_ts` has moved, so that the reply tells the next wait. With a default
    // bet of 1,000,000 and a multiplier of 2, the bonus is 10,000,000 coins.
    Value bonus = cashBonus(call);
    double coins = std::round(bonus["base_coins"].number() * bonus["vip_tb_mul"].number());
    bool isMultiplied = call.fields["is_ads"] == 1 && Adverts::hasTimeBonusWheel(call);
    Value reply = isMultiplied ? Adverts::grantWithWheel(call, coins) : call.grant({{"coins", coins}});
    reply.set("cash_bonus", bonus);
    return reply;
}

Value collectCashBonus(Call& call)
{
    return Adverts::payOnce(call, payCashBonus);
}

const Command collectCashBonusCommand("collect_cash_bonus", collectCashBonus, Command::Grants);
const Addition cashBonusAtLogin("login", [](Call& call, const Value& reply) {
    reply.set("cash_bonus", cashBonus(call));
});
const Addition cashBonusAtLevelUp("batch_spin", [](Call& call, const Value& reply) {
    // The default bet behind `base_coins` depends on the player, who has just changed level.
    if (Value result = reply["list"][1]; result["levelup"]) result.set("cash_bonus", cashBonus(call));
});

} // namespace
