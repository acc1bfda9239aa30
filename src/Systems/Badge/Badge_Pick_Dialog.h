#pragma once

#include "src/HControllers/AudioControl.h"
#include "src/Systems/Badge/BadgeController.h"
#include "src/Systems/Badge/BadgePickBag.h"
#include "src/Systems/Badge/BadgePickBooster.h"
#include "src/Systems/Badge/BadgePickBoxes.h"
#include "src/UI/Popup/CreatorNode.h"

/// The pick game: each pick opens one of three boxes, whose prize flies into the player's bag.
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
    enum class State {
        Armed,  // the player may pick
        Picked, // a box waits for the server's answer
        Busy
    };

    /// Lets the player pick, once the reel has drawn a multiplier where one is due.
    void arm();
    void enableButtons(bool enable);
    void onPick();
    void onStatus();
    void dealPickRes();
    void playPrizeFly();
    void finishPick();

    BadgeController& badges_ = BadgeController::getInstance();
    BadgePickBoxes boxes_{root(), [this] { onPick(); }};
    BadgePickBooster booster_{root(), boxes_};
    BadgePickBag bag_{root()};
    State state_ = State::Busy;
    std::optional<MusicSilence> silence_; // while it plays its own
    bool hadShowPrizeInfo = false;
    bool isPaying_ = false; // the prize's dialog is open, and the game closes after it
};
