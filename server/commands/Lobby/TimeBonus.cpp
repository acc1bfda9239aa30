/*
 * Pays coins at most once per three hours, counted from the last collection, so missed intervals
 * do not add up. The only state is the `next_ts` timestamp in the player's data, which the login
 * addition also reports.
 */
#include "server/Command.h"

namespace {

constexpr int64_t kBonusInterval = 3 * 3600;
constexpr double kBonus = 200'000, kBonusPerLevel = 20'000;

/// A new player's first bonus is ready at once.
Value timeBonus(const Call& call)
{
    return {{"next_ts", call.player().data["time_bonus"]["next_ts"].integer(call.now())},
            {"interval", kBonusInterval}};
}

Value collectTimeBonus(Call& call)
{
    Player& player = call.player();
    if (timeBonus(call)["next_ts"].integer() > call.now()) return call.refuse("too_early");
    player.of("time_bonus").set("next_ts", call.now() + kBonusInterval);
    // At level 10 this is 200,000 + 20,000 * 10 = 400,000 coins.
    Value reply = call.grant({{"coins", kBonus + kBonusPerLevel * static_cast<double>(player.level)}});
    reply.set("time_bonus", timeBonus(call));
    return reply;
}

const Command collectTimeBonusCommand("collect_time_bonus", collectTimeBonus, Command::Grants);
const Addition timeBonusAtLogin("login", [](Call& call, const Value& reply) {
    reply.set("time_bonus", timeBonus(call));
});

} // namespace
