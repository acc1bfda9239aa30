#include "server/Command.h"

namespace {

// --- Themes ---

constexpr int kOpen[] = {12002};
constexpr int kSoon[] = {401, 402, 403, 404, 405, 406, 407, 408, 409};

Value themes()
{
    Value list = Value::table();
    for (int theme : kOpen) list.add({{"theme_id", theme}});
    for (int theme : kSoon) list.add({{"theme_id", theme}, {"soon", true}});
    return list;
}

Value enterLobby(Call& call)
{
    return {{"coins", call.player().coins},
            {"chips", call.player().chips},
            {"from", call.fields["from"]},
            {"theme_list", themes()}};
}

// --- Free coins every few hours ---

constexpr int64_t kInterval = 3 * 3600;
constexpr double kBonus = 200'000, kBonusPerLevel = 20'000;

/// The first one waits for the player already.
Value timeBonus(const Call& call)
{
    return {{"next_ts", call.player().data["time_bonus"]["next_ts"].integer(call.now())},
            {"interval", kInterval}};
}

Value collectTimeBonus(Call& call)
{
    Player& player = call.player();
    if (timeBonus(call)["next_ts"].integer() > call.now())
        return {{"time_bonus", timeBonus(call)}, {"coins", player.coins}};
    double coins = kBonus + kBonusPerLevel * static_cast<double>(player.level);
    player.of("time_bonus").set("next_ts", call.now() + kInterval);
    Value reply = call.reply({{"win", coins}, {"time_bonus", timeBonus(call)}});
    player.coins += reply["win"].number();
    reply.set("coins", player.coins);
    return reply;
}

const Command commands[] = {
    {"enter_lobby", enterLobby},
    {"collect_time_bonus", collectTimeBonus},
};
const Addition atLogin("login",
                       [](Call& call, const Value& reply) { reply.set("time_bonus", timeBonus(call)); });

} // namespace
