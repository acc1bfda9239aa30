#pragma once

#include "server/Player.h"

/// Something that a player owns, as the client and as the server know it. Scenarios and the wanderer compare
/// all of them. A feature that keeps something adds a line, in a file of its own in this folder:
///
///     const Holding tickets("raffle tickets", [] { return DataCenter::get("user.raffle.tickets"); },
///                           [](const Player& player) { return player.data["raffle"]["tickets"]; });
class Holding {
public:
    using OnClient = std::function<Value()>;
    using OnServer = std::function<Value(const Player& player)>;

    Holding(const char* name, OnClient onClient, OnServer onServer);
    /// For a block that both sides keep under one name: `user.<block>` and `player.data[block]`.
    Holding(const char* block);

    /// Describes the first holding in which client and server differ; empty when there is none.
    static std::string difference(const Player& player);
    /// The same for the header's counters and the player model.
    static std::string headerDifference();
};
