#pragma once

#include "src/Systems/Badge/BadgeController.h"
#include "src/UI/Popup/CreatorNode.h"

class BaseReel;
class Gauge;
class Label;
class Skeleton;

/// The pick game: each pick opens one of three boxes, whose prize flies into the player's bag. When the bar
/// is full, a reel draws a multiplier for the next pick.
class Badge_Pick_Dialog : public CreatorNode {
public:
    Badge_Pick_Dialog();
    /// Pays what is in the bag before the game closes.
    void hide() override;

protected:
    void playShow() override {}
    void onShow() override;
    void onScreenResize() override;
    double playHide() override { return 0; }
    void onExit() override;

private:
    enum class State { Armed, Busy }; // whether the player may pick
    struct Box {
        Node* node;
        Skeleton* spine;
        int entry = 0; // of the prizes that the latest pick has shown
    };
    static constexpr int pickCount = 3;

    void onPick(int box);
    void onStatus();

    // A pick is played in steps, which end with the dialog.
    void dealPickRes();
    void playOthers(const char* animation);
    void refreshOtherPrizeNode(Box& box, bool multiplied);
    void playMultiAddSpine();
    void playPrizeFly();
    void finishPick();

    // The bar, and the multiplier when it is full.
    void arm();
    void enablePicks(bool enable);
    void setBoosterPickFlag();
    void refreshBg(bool animate);
    void playPickProgressSpine();
    void refreshProgressNode();
    void playMultiNodeSpine();
    void onReelStop();
    void playMulitFly();

    // The bag.
    void refreshInfoOtherPrize();
    void showBubble(const char* name);
    void refreshLabelLeft();

    void fly(Node& parent, Vec2 from, Vec2 to, std::function<void()> arrived);
    Node& bottom(const char* path) const { return bottom_.need(path); }

    BadgeController& badges_ = BadgeController::getInstance();
    Node& bottom_ = root().need("bottom_node");
    Node& mul_ = root().need("bottom_node.mul_node");
    Node& booster_ = root().need("booster_node");
    BaseReel* mulReel = nullptr;
    std::vector<Box> boxes_;
    State state_ = State::Busy;
    size_t pickIndex = 0;
    bool isBoosterPick = false, hadShowPrizeInfo = false;
};
