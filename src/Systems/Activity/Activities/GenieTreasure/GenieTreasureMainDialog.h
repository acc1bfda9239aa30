#pragma once

#include "src/Systems/Activity/Boards/GameBoard.h"

class BoardGrid;
class GenieTreasureController;
class GenieTreasureFloor;

/// The lamp tower's board: the floor with its lamps, the tower's map, and what the feature gets.
class GenieTreasureMainDialog : public GameBoard {
public:
    GenieTreasureMainDialog(GenieTreasureController& game, const Value& data);

private:
    void showState() override;
    void onIdle() override;

    void addMap();
    void addSums();
    void addSpeed();
    /// In place of the floor that is there.
    GenieTreasureFloor& addFloor(Vec2 position);
    std::string headline() const;
    void showMap() const;
    void showSums() const;
    void showClimbButton() const;

    void climb();
    void playClimb(const Prize& prize);
    /// The next floor comes down from above (1), or an earlier one up from below (-1).
    void moveFloors(int direction, std::function<void()> arrived);
    void chooseLamp(int lamp);
    void playChoice(const Prize& prize, int picked);
    void showReward(const Prize& prize, int reward);
    void showDouble() const;
    void flyToSums(const Prize& prize) const;
    void endChoice(const Prize& prize);
    void chooseWild(int sum);
    void finishAfterNotice(const Prize& prize);

    /// The factor on all durations, by the player's speed.
    double pace() const;

    GenieTreasureController& game_;
    GenieTreasureFloor* floor_ = nullptr;
    BoardGrid* sums_ = nullptr;
    Value before_;            // the state when the player chose a lamp, gem or booster
    bool hasOffered_ = false; // the feature that waits
};
