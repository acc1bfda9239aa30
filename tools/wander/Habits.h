#pragma once

#include "engine/core/Random.h"
#include "tools/wander/TouchTargets.h"

#include <map>
#include <set>
#include <string>

/// Remembers what touching each node has led to, and chooses by that what to touch next.
class Habits {
public:
    explicit Habits(Random& random) : random_(random) {}

    struct Mood {
        bool scrolls = false;
        bool isStuck = false;
        double leaves = 1; // how gladly it goes elsewhere; for comparison, what was touched once has 1
    };
    /// Prefers what was not touched yet and what does something. Null when there is nothing.
    const TouchTargets::Target* choose(const TouchTargets& targets, const Mood& mood);
    /// A drag for a mini-game; an empty line when nothing is to be dragged now.
    std::string drag(Scenario& scenario, const TouchTargets& targets);

    /// What the latest touch has led to: a request to the server, a move into or out of a theme.
    void learn(bool hasAsked, bool hasMoved);
    /// The next touch is of no node in particular.
    void touchAnything() { latest_ = nullptr; }
    size_t count() const { return habits_.size(); }

private:
    struct Habit {
        int touches = 0;
        int requests = 0;
        int ways = 0;     // moves into or out of a theme
        Vec2 way{};       // of the latest drag
        Vec2 usefulWay{}; // of the latest that led to a request
    };
    Habit& dragHabit(const TouchTargets::Target& target) { return habits_["drag " + target.path]; }
    Vec2 drawWay(const TouchTargets& targets, Vec2 from);

    Random& random_;
    std::map<std::string, Habit> habits_; // by the node's path
    Habit* latest_ = nullptr;             // of the node touched last
    std::set<const Habit*> triedInVain_;  // since the player got stuck
};
