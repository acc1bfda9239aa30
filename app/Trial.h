#pragma once

#include <string>
#include <vector>

class ScenarioServer;

/// A throw-away player who tries events out: the options --level and --event.
struct Trial {
    int level = 0;                   // 0: a new player's
    std::vector<std::string> events; // names or ids; without any, the calendar runs

    bool isWanted() const { return level > 0 || !events.empty(); }
    /// Throws for an unknown event.
    void prepare(ScenarioServer& server) const;

    /// The calendar's events, a line each.
    static std::string list();
};
