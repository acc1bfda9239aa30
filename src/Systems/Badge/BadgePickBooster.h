#pragma once

#include "engine/scene/Node.h"

class BadgePickBoxes;
class BaseReel;

/// The booster of the pick game: a bar counts the picks, and once it is full, a reel draws a multiplier for
/// the next one. That pick has a background and music of its own.
class BadgePickBooster {
public:
    /// `root` is the game's layout.
    BadgePickBooster(Node& root, BadgePickBoxes& boxes);

    /// Whether the next pick is multiplied. It stays so until setBoosterPickFlag() is called again.
    bool isBoosterPick() const { return isBooster_; }
    void setBoosterPickFlag();
    /// Changes to the background and music of the next pick.
    void refreshBg(bool animate);
    void startMusic() const;

    void refreshProgressNode();
    /// Moves the bar by one step. The server counts the picks.
    void playPickProgressSpine();
    /// Shows that the bar is full.
    void playProgressSpine();
    /// Draws the multiplier, which then flies to the boxes.
    void playMultiNodeSpine(const std::function<void()>& drawn);

private:
    void configMulNode();
    void onReelStop(const std::function<void()>& drawn);
    void playMulitFly(const std::function<void()>& drawn);

    Node& root_;
    BadgePickBoxes& boxes_;
    Node& bar_ = root_.need("booster_node");
    Node& mul_ = root_.need("bottom_node.mul_node");
    Node& light_ = root_.need("booster_bg.bg_booster_mul"); // behind the reel
    Node& title_ = root_.need("booster_title");
    BaseReel* mulReel = nullptr;
    bool isBooster_ = false;
};
