#pragma once

#include "engine/core/Random.h"

#include <functional>
#include <map>
#include <set>
#include <string>

class Scenario;
class Value;

/// A server that tells the client nonsense: again and again, one value of a reply or push is of no use. What
/// was spoilt least comes first. Between such stretches a healthy server goes on, and the player must get
/// along.
class Spoiler {
public:
    using Play = std::function<void(const std::string& step)>;

    Spoiler(Scenario& scenario, uint64_t seed);
    ~Spoiler();

    /// Plays the file's steps on such a server, passes over those that fail for that, and then recovers.
    /// Prints what went wrong, and returns whether all went well.
    static bool playScenario(Scenario& scenario, const std::string& file, uint64_t seed);

    bool isOn() const { return isOn_; }
    /// The server is healthy again: the player comes to rest, spins, and has the server's coins, and after
    /// another start all else too. Throws when not.
    void recover(const Play& play);
    /// How many replies were spoilt so far.
    int count() const { return count_; }
    void printSummary() const;

private:
    void enterGame(const Play& play);
    void comeToRest(const Play& play);
    void press(const Play& play);
    Value meddle(const std::string& command, const Value& fields);

    Scenario& scenario_;
    Random random_;
    bool isOn_ = true;
    int count_ = 0;
    double latest_ = 0; // on the clock
    std::map<std::string, int> commands_;
    std::set<std::string> tried_; // values, each with its field and command
};
