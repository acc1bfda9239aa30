#pragma once

#include "engine/core/Value.h"

#include <cstdint>
#include <string>

/// What the server knows of a player. Whatever a command changes here is saved before its reply goes out.
struct Player {
    int64_t id = 0;
    std::string device; // of the latest login
    std::string name = "Master";
    double coins =
        10'000'000; // the client holds back 5,000,000 coins and 1,000 chips for the new-player guide
    double chips = 2'000;
    int64_t level = 1;
    double experience = 0;
    int64_t registered = 0, lastLogin = 0; // seconds since 1970
    int64_t loginCount = 0;

    /// All else, a table for each feature: `player.of("raffle").set("tickets", 3)`.
    Value data = Value::table();
    Value of(std::string_view feature) const
    {
        if (!data[feature].isTable()) data.set(feature, Value::table());
        return data[feature];
    }
};
