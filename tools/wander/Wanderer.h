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

/// A player who does anything, while line, server and packages do as well. All of it is drawn from the seed,
/// and done as steps of a scenario: the last ones are the start of a test for what was found.
class Wanderer {
public:
    /// One who likes a theme lives in it.
    explicit Wanderer(uint64_t seed, int theme = 0);
    ~Wanderer();

    /// Plays so many seconds of virtual time. False when something went wrong; it is told on stderr.
    bool play(double seconds);

private:
    /// What may come to the player's mind, or go wrong. An empty line: not now.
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
    std::string packageFault();

    const uint64_t seed_;
    const int theme_; // 0: none in particular
    Random random_;
    Scenario scenario_;
    Watch watch_;
    TouchTargets targets_;

    /// What came of touching something. By its path.
    struct Habit {
        int touches = 0;
        int requests = 0; // to the server
        int ways = 0;     // into a theme or out of it
    };
    void learn(bool isTouch);
    std::map<std::string, Habit> habits_;
    Habit* latest_ = nullptr; // touched
    size_t requests_ = 0, moves_ = 0;
    std::string scene_;
    double stays_ = 0;            // in this scene, until then
    const std::string diaryFile_; // a scenario of all that was done
    std::ofstream diary_;
    std::deque<std::string> lastLines_; // of its lines
    int steps_ = 0;

    double played_ = 0;
    double weatherEnds_ = 0;
    bool isRough_ = false; // things go wrong
    bool isUp_ = true;     // the line
    bool isBare_ = false;  // packages are downloaded
    bool isLoyal_ = false; // never ends the client
};
