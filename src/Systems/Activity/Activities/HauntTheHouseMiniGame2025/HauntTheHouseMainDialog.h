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
    void playScare(const Value& reply, Node& source);
    void playFind(const Prize& prize, Node& pumpkin);

    HauntTheHouseController& game_;
    HauntHouseView& house_;
    Node &challenge_, &chest_; // the guide may have lifted them
    int expInFlight_ = 0;
};
