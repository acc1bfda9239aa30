#pragma once

#include "engine/core/Random.h"
#include "tools/scenario/Scenario.h"
#include "tools/wander/Diary.h"
#include "tools/wander/Faults.h"
#include "tools/wander/Habits.h"
#include "tools/wander/Season.h"
#include "tools/wander/Spoiler.h"
#include "tools/wander/TouchTargets.h"
#include "tools/wander/Watch.h"
#include "tools/wander/Watchdog.h"

#include <optional>
#include <string>
#include <vector>

/// A random player, with random faults of connection, server and packages. Everything follows from the seed
/// and runs as scenario steps, so the last steps can become the test for a bug it finds.
class Wanderer {
public:
    struct Life {
        int theme = 0;        // it stays in this theme
        int event = 0;        // this runs instead of the calendar, and it comes back to it again and again
        bool hunts = false;   // it does so to the achievements
        int days = 0;         // it plays so many days of the calendar, one after the other
        uint64_t spoils = 0;  // the seed for replies of no use, which come in place of all other faults
        bool isPlain = false; // the server tells only what every server does
    };
    Wanderer(uint64_t seed, Life life);

    /// Plays so many seconds of virtual time. Returns false on a failure, which is printed to stderr.
    bool play(double seconds);

private:
    void begin();
    void turn();
    void changeWeather();
    void recover();
    void allowTesting();
    void perform(const std::string& step);
    void learn(bool isTouch);
    bool isPoor() const;

    int event();
    void nextDay();
    bool seekEvent();
    void endSeason();

    const TouchTargets::Target* target(bool scrolls);
    std::string tap();
    std::string hold();
    std::string drag();
    std::string back();
    std::string wait();
    std::string away();
    std::string size();
    std::string restart();
    std::string visit();
    std::string sitDown();
    std::string playOn();
    std::string openEvent();
    std::string hunt();
    std::string playGame();
    std::string link();

    const uint64_t seed_;
    const Life life_;
    Random random_;
    Watch watch_; // outlives the client, which may still open a popup while it ends
    Scenario scenario_;
    Faults faults_;
    Habits habits_;
    Diary diary_;
    std::optional<Season> season_;
    std::optional<Spoiler> spoiler_;
    Watchdog watchdog_;
    TouchTargets targets_;
    const std::vector<Whim> whims_;

    size_t requests_ = 0, moves_ = 0; // seen so far
    std::string scene_;
    int steps_ = 0;
    int visited_ = 0; // the event opened last

    double played_ = 0;
    double stays_ = 0; // until then it stays in this scene
    double weatherEnds_ = 0;
    double playsUntil_ = 0; // until then it mostly spins
    double gamesUntil_ = 0; // until then it stays in the mini-game that it has opened
    bool isRough_ = false;  // faults are injected
    const bool isLoyal_;    // never ends the client
};
