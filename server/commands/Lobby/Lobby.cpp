#include "server/Command.h"

namespace {

constexpr int kOpen[] = {12002};
constexpr int kSoon[] = {401, 402, 403, 404, 405, 406, 407, 408, 409};

Value themes()
{
    Value list = Value::table();
    for (int theme : kOpen) list.add({{"theme_id", theme}});
    for (int theme : kSoon) list.add({{"theme_id", theme}, {"soon", true}});
    return list;
}

/// A client that is unsure of its balance asks with `from` "Balance", and gets every feature's block too.
Value enterLobby(Call& call)
{
    Value reply{{"coins", call.player().coins},
                {"chips", call.player().chips},
                {"from", call.fields["from"]},
                {"theme_list", themes()}};
    if (call.fields["from"] != "Balance") return reply;
    reply.set("request_id", call.fields["request_id"].number());
    reply.set("blocks", Value::table());
    Addition::makeAll("login", call, reply["blocks"]);
    return reply;
}

const Command enterLobbyCommand("enter_lobby", enterLobby);

} // namespace
