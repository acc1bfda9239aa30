/*
 * Answers the client's entry into the lobby with the player's balance and the themes on offer. A
 * request from "Balance" also gets level data and whatever the "login" additions write, gathered
 * under `blocks`, so a feature registered for login appears here too.
 */
#include "server/Command.h"
#include "server/Days.h"
#include "server/Levels.h"
#include "server/slots/Grimvale.h"

namespace {

Value themes()
{
    return Value::list({Value{{"theme_id", Grimvale::kTheme}, {"need_level", 1}}});
}

/// A client that is unsure of its balance asks with `from` "Balance", and gets every feature's block too.
Value enterLobby(Call& call)
{
    Value reply{{"coins", call.player().coins},
                {"chips", call.player().chips},
                {"from", call.fields["from"]},
                {"theme_info", themes()}};
    if (call.fields["from"] != "Balance") return reply;
    // Sent back so that the client can match this reply to its request.
    reply.set("request_id", call.fields["request_id"].number());
    const Player& player = call.player();
    Value blocks{{"level", player.level},
                 {"experience", player.experience},
                 {"max_exp", Levels::next(player)},
                 {"next_today_begin", Days::next(call.now())}};
    Addition::makeAll("login", call, blocks);
    reply.set("blocks", blocks);
    return reply;
}

const Command enterLobbyCommand("enter_lobby", enterLobby);

} // namespace
