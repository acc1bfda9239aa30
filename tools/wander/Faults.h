#pragma once

#include "tools/wander/Whims.h"

class Scenario;
class Watch;

/// What goes wrong while the wanderer plays: connection, replies, server, packages and adverts.
class Faults {
public:
    Faults(Random& random, Scenario& scenario, Watch& watch);

    /// The scenario's line for a fault of any kind, or an empty one.
    std::string draw() { return drawWhim(random_, whims_); }
    /// The line breaks, or can be made again.
    std::string line();
    bool isLineUp() const { return isUp_; }
    /// Tells the watch what the step disturbs.
    void note(const std::string& step);

    bool hasPackages = false; // they are downloaded, which can fail
    bool spoilsReplies = true;

private:
    std::string command();
    std::string refuse();
    std::string incomplete();
    std::string spoil();
    std::string strangePush();
    std::string advert();
    std::string package();

    Random& random_;
    Scenario& scenario_;
    Watch& watch_;
    const std::vector<Whim> whims_;
    bool isUp_ = true; // the network
};
