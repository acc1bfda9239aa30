#pragma once

#include "engine/core/Random.h"
#include "tools/Scenario.h"
#include "tools/wander/TouchTargets.h"
#include "tools/wander/Watch.h"

#include <deque>
#include <fstream>
#include <map>
#include <string>
#include <vector>

/// A random player, with random faults of connection, server and packages. Everything follows from the seed
/// and runs as scenario steps, so the last steps can become the test for a bug it finds.
class Wanderer {
public:
    /// With a `theme`, the wanderer stays in that theme. With an `event`, that runs instead of the calendar,
    /// and the wanderer comes back to it again and again. With `hunts`, it does so to the achievements.
    explicit Wanderer(uint64_t seed, int theme = 0, int event = 0, bool hunts = false);
    ~Wanderer();

    /// Plays so many seconds of virtual time. Returns false on a failure, which is printed to stderr.
    bool play(double seconds);

private:
    /// A possible action or fault. It yields an empty scenario line when it does not apply now.
    struct Whim {
        double often;
        std::string (Wanderer::*line)();
    };
    static const std::vector<Whim> player, faults;

    void turn();
    void drawPlayer();
    void changeWeather();
    void noteFault(const std::string& step);
    void printReach() const;
    void allowTesting();
    bool isPoor() const;
    std::string draw(const std::vector<Whim>& whims);
    void perform(const std::string& line);
    void tell(const std::string& line);
    void report(const std::string& fault);

    const TouchTargets::Target* target(bool scrolls);
    std::string command();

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
    std::string dragInGame();
    Vec2 drawWay(Vec2 from);
    std::string link();
    std::string drawFrame();

    std::string line();
    std::string silence();
    std::string late();
    std::string twice();
    std::string refuse();
    std::string incomplete();
    std::string spoil();
    std::string strangePush();
    std::string serverRestart();
    std::string advertFault();
    std::string packageFault();

    const uint64_t seed_;
    const int theme_, event_; // 0: none in particular
    const bool hunts_;
    Random random_;
    Watch watch_; // outlives the client, which may still open a popup while it ends
    Scenario scenario_;
    TouchTargets targets_;

    /// The outcomes of touching a node, kept by the node's path.
    struct Habit {
        int touches = 0;
        int requests = 0; // to the server
        int ways = 0;     // moves into or out of a theme
        Vec2 way{};       // of the latest drag
        Vec2 usefulWay{}; // of the latest that led to a request
    };
    void learn(bool isTouch);
    std::map<std::string, Habit> habits_;
    Habit* latest_ = nullptr; // of the node touched last
    size_t requests_ = 0, moves_ = 0;
    std::string scene_;
    double stays_ = 0;            // play time until which it stays in this scene
    const std::string diaryFile_; // a scenario of all that was done
    std::ofstream diary_;
    std::deque<std::string> lastLines_; // the diary's last lines
    int steps_ = 0;

    double played_ = 0;
    double weatherEnds_ = 0;
    double playsUntil_ = 0; // until then it mostly spins
    double gamesUntil_ = 0; // until then it stays in the mini-game that it has opened
    bool isRough_ = false;  // faults are injected
    bool isUp_ = true;      // the network is up
    bool isBare_ = false;   // packages are downloaded
    bool isLoyal_ = false;  // never ends the client
};
