#pragma once

#include "engine/core/Clock.h"
#include "engine/io/Files.h"
#include "server/Levels.h"
#include "server/commands/MiniGame/GameTurn.h"

/// A player of level 100 in one game, which runs for so many seconds. He asks the server directly.
struct Gamer {
    explicit Gamer(int game, int64_t seconds = 60) : id(game)
    {
        Clock::useVirtual(1767225600);
        server.calendar.addTrial(id, static_cast<int64_t>(Clock::wall()), seconds);
        guest = server.enter([this](std::string_view, const Value& fields) { latest = fields.deepCopy(); });
        ask("login", {{"uuid", "phone"}});
        Levels::startAt(player(), 100);
    }
    Value ask(const char* command, const Value& fields = Value::table())
    {
        Value level = guest->player ? state()["cur_level"] : Value();
        server.receive(*guest, Value::list({command, fields.deepCopy()}));
        hasPassedLevel = level && state()["cur_level"] != level;
        return latest;
    }
    /// Also a multiplier that the game does not offer.
    void choose(int multiplier)
    {
        state()["multi_list"].add(multiplier);
        ask("b_system_choose_multi", {{"id", id}, {"chosen_multi", multiplier}});
    }
    /// With the latest request, which has passed the last level.
    bool hasEndedRound() const { return hasPassedLevel && state()["cur_level"] == 1; }
    Player& player() const { return *guest->player; }
    Value state() const { return player().of("activity_data")[std::to_string(id)]; }

    int id;
    Value latest;
    bool hasPassedLevel = false; // with the latest request
    GameServer server{Files::temporaryFolder("games"), 3};
    std::shared_ptr<Guest> guest;
};
