#pragma once

#include "tools/wander/MemoryWatch.h"

#include <map>
#include <string>

class Scenario;

/// Looks on while somebody plays, and throws when the game no longer goes on as it should.
class Watch {
public:
    /// After each step. `isTouch`: the player tried to do something on the screen.
    void look(Scenario& scenario, bool isTouch);
    /// The player was away, or the client started again.
    void forgive();

    /// What the client has sent so far, and how often.
    const std::map<std::string, int>& commands() const { return commands_; }
    /// How often the player made it send something.
    size_t requests() const { return requests_; }
    /// How often they went into a theme or out of one.
    size_t moves() const { return moves_; }

private:
    void readSent(Scenario& scenario);
    void checkAnswers();
    void checkSpin();
    void checkCoins(Scenario& scenario);

    MemoryWatch memory_;
    double settled_ = 0; // memory is watched from then on
    std::map<std::string, int> commands_;
    size_t requests_ = 0, moves_ = 0;

    size_t screen_ = 0;  // what it looked like
    double changed_ = 0; // when that changed last
    int touches_ = 0;    // since then
    double spun_ = 0;    // when no spin was under way last, or it went on
    size_t spinRequests_ = 0;
    double equal_ = 0; // when client and server had the same coins last
    double apart_ = 0; // how many the client has more
};
