/*
 * Handles a coin reward that is paid once for a connected account. Login and the connection check
 * tell which amount applies, and the collect command pays it. Login and keepalive also add an
 * advert while there is neither an account nor a payment. All of them go by `accounts.fb` and
 * `facebook.paid`.
 */
#include "server/Command.h"
#include "server/Levels.h"

namespace {

/// For the first connection.
double connectionReward(const Player& player)
{
    constexpr double kBets = 10;
    return kBets * Levels::defaultBet(player);
}

bool isRewardOwed(const Player& player)
{
    return player.data["accounts"]["fb"].exists() && !player.data["facebook"]["paid"];
}

void tellReward(Call& call, const Value& reply)
{
    Value block{{"first_login_reward", 0}, {"connect_reward", 0}}; // a client keeps what it isn't told
    // A connected player sees the amount as the first field, an unconnected one as the second;
    // after payment both stay 0.
    if (!call.player().data["facebook"]["paid"])
        block.set(isRewardOwed(call.player()) ? "first_login_reward" : "connect_reward",
                  connectionReward(call.player()));
    reply.set("facebook", block);
}

/// The last of the lobby's adverts invites to connect, while that brings coins.
void advertiseConnection(Call& call, const Value& reply)
{
    Value adverts = reply.at("daily_config.lobby_advertise");
    const Value& player = call.player().data;
    if (adverts.isTable() && !player["accounts"]["fb"].exists() && !player["facebook"]["paid"])
        adverts.add({{"type", 101001}, {"group", 2}, {"act_name", "facebook"}});
}

Value collectReward(Call& call)
{
    if (!isRewardOwed(call.player())) return call.refuse("nothing_to_collect");
    // Marked before the grant, so that a repeated request is refused.
    call.player().of("facebook").set("paid", true);
    return call.grant({{"coins", connectionReward(call.player())}});
}

const Addition rewardAtLogin("login", tellReward), rewardAtConnect("check_facebook_login", tellReward);
const Addition advertAtLogin("login", advertiseConnection, 1),
    advertAtKeepalive("keepalive", advertiseConnection, 1);
const Command collectRewardCommand("collect_facebook_reward", collectReward, Command::Grants);

} // namespace
