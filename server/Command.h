#pragma once

#include "engine/core/Value.h"
#include "server/GameServer.h"

/// How the server learns to answer a command: a function and one line beside it, in the file of its feature
/// below server/commands/. Nothing else has to be told.
///
///     Value draw(Call& call)
///     {
///         Player& player = call.player();
///         Value reply = call.reply({{"prize", call.random().whole(1, 10) * 1000}});
///         player.coins += reply["prize"].number();
///         return reply;
///     }
///     const Command known("raffle_draw", draw);
///
/// What the function returns is the reply; without fields none is sent. Changes of the player are saved
/// before it goes out, and forgotten when the function throws. A scenario may ask for other fields than the
/// function would choose by itself: `reply` lays them over, so money is booked after it.
class Command {
public:
    using Answer = Value (*)(Call& call);
    enum Kind {
        Plain,
        Open, // also for clients that are not logged in
        Paid  // answered once: the same request, sent again after a reconnect, gets the same reply
    };

    Command(const char* name, Answer answer, Kind kind = Plain);
    static const Command* find(std::string_view name);

    const Answer answer;
    const Kind kind;
};

/// Adds a feature's block to the reply of a command that belongs to another, most often "login" (which serves
/// "reconnect" too):
///
///     const Addition atLogin("login", [](Call& call, const Value& reply) {
///         reply.set("raffle", call.player().of("raffle"));
///     });
class Addition {
public:
    using Add = void (*)(Call& call, const Value& reply);

    Addition(const char* command, Add add);
    static void makeAll(std::string_view command, Call& call, const Value& reply);
};
