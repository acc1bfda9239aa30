#pragma once

#include "engine/core/CodePlace.h"
#include "engine/core/Value.h"
#include "server/GameServer.h"

#include <vector>

/// How the server learns to answer a command: a function and one line beside it, in its feature's folder
/// below server/commands/. Nothing else has to be told.
///
///     Value draw(Call& call)
///     {
///         Value raffle = call.player().of("raffle");
///         if (raffle["tickets"].number() < 1) return call.refuse("no_tickets");
///         raffle.set("tickets", raffle["tickets"].number() - 1);
///         return call.grant({{"coins", 5000}});
///     }
///     const Command drawCommand("raffle_draw", draw, Command::Grants);
///
/// What the function returns is the reply; without fields none is sent. Changes of the player are saved
/// before it goes out, and forgotten when the function throws. A stake, price or prize is never read from the
/// request.
class Command {
public:
    using Answer = Value (*)(Call& call);
    enum Kind {
        Plain,
        Open,   // also for clients that are not logged in
        Grants, // may call Call::grant; it has a row in tests/network/PayingCommandsTest.cpp
        Paid // answered once: the same request, sent again after a reconnect, gets the same reply; may grant
    };

    Command(const char* name, Answer answer, Kind kind = Plain, CodePlace where = CodePlace::current());
    static const Command* find(std::string_view name);
    static std::vector<std::string> names();
    /// The name of the feature's folder below server/commands/.
    static std::string folderOf(CodePlace where);

    const Answer answer;
    const Kind kind;
    const std::string folder;
};

/// Adds a feature's part to the reply of another's command, unless that was refused. Most often it is
/// "login", whose blocks also go out at a reconnect and with a refreshed balance, or "batch_spin", which has
/// Call::stake.
///
///     const Addition raffleAtLogin("login", [](Call& call, const Value& reply) {
///         reply.set("raffle", call.player().of("raffle"));
///     });
///
/// Additions run by rank, the lowest first, and within a rank by file name and line.
class Addition {
public:
    using Add = void (*)(Call& call, const Value& reply);

    Addition(const char* command, Add add, int rank = 0, CodePlace where = CodePlace::current());
    static void makeAll(std::string_view command, Call& call, const Value& reply);
};
