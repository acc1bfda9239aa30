#pragma once

#include "engine/scene/Node.h"

#include <string>
#include <vector>

class Scenario;

/// The nodes that can be touched now, found by walking the tree, so new screens need no registration.
class TouchTargets {
public:
    struct Target {
        Handle<Node> node;
        Vec2 place;       // of its middle, on the screen
        std::string path; // names from the top down
        bool canScroll = false;
    };

    TouchTargets();

    const std::vector<Target>& all() const { return targets_; }
    /// Changes when something else can be touched, or when something turns grey, as a switch does.
    size_t signature() const;
    /// The path of what takes the touches at the node's centre before it gets them; empty when nothing does.
    static std::string coverOf(const Node& node);

private:
    void visit(Node& node, std::string path);
    bool isCovered(Vec2 place) const;

    std::vector<Target> targets_;
    size_t greys_ = 0;
    std::vector<Node*> covers_; // take the touches of what lies below them; the walk goes from the top down
};

/// The shortest name by which a scenario finds the node, empty when it has none.
std::string scenarioName(Scenario& scenario, Node& node);
