#pragma once

#include "src/UI/LiftedNodes.h"

class AchievementTabs;
class PrivateLevelBar;

/// The five steps that show a new player around the main screen. Each goes on at a tap, or by itself.
class AchievementGuide {
public:
    AchievementGuide(Node& screen, AchievementTabs& tabs, PrivateLevelBar& bar);

    /// True until the player has been shown the last step.
    static bool isDue();
    bool isRunning() const { return static_cast<bool>(tip_); }
    /// Shows the step after the stored one; after the last it ends the guide.
    void showGuide();

private:
    std::vector<Node*> nodesOf(int step) const;

    Node& screen_;
    Node& layer_;
    AchievementTabs& tabs_;
    PrivateLevelBar& bar_;
    LiftedNodes lifted_;
    Handle<Node> tip_;
    int needGuide;
    bool canNextGuilde = false;
};
