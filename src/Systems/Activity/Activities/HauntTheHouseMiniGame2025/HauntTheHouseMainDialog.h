#pragma once

#include "src/Systems/Activity/Activities/HauntTheHouseMiniGame2025/HauntHouseView.h"
#include "src/Systems/Activity/Boards/GameBoard.h"

class HauntTheHouseController;

/// The haunted house: the house itself, and below it the challenge's bar and the buffs.
class HauntTheHouseMainDialog : public GameBoard {
public:
    HauntTheHouseMainDialog(HauntTheHouseController& game, const Value& data);

private:
    using Piece = HauntHouseView::Piece;

    void showState() override;
    void onIdle() override;
    void onScreenResize() override;
    void showChallenge();

    void haunt(Piece piece);
    void pick(int pumpkin);
    void collect();
    /// `before` is the state before the move, which tells what that has brought.
    void playScare(const Prize& prize, const Value& before, std::vector<int> guests, Node& source);
    void playFind(const Prize& prize, const Value& before, const std::vector<int>& guests, int pumpkin);

    HauntTheHouseController& game_;
    HauntHouseView& house_;
    Node &challenge_, &chest_; // the guide may have lifted them
    int expInFlight_ = 0;
};
