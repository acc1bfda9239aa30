#pragma once

#include "src/Systems/Activity/Boards/GameBoard.h"

class BoardRoad;
class FeatureRoadController;
class UICommonButton;

/// The board of a road that spins walk along: its map with the prizes, and below it the way to the next stop
/// and the one thing to do.
class FeatureRoadBoard : public GameBoard {
public:
    FeatureRoadBoard(FeatureRoadController& game, const Value& data);

private:
    void showState() override;
    void onIdle() override;
    void onScreenResize() override;

    void addRoad();
    void addScenery();
    void fadeAtTop();
    void arrange();
    Node& addPicture(Node& parent, const std::string& name, float side) const;
    void showStop(int stop);
    void showPrize(int stop, Node& place);

    void walkOn();
    void doNextThing();
    void collectStop(int stop);
    void collectAll();
    void playGames();
    void layNewRoad();

    FeatureRoadController& game_;
    BoardRoad* road_ = nullptr;
    UICommonButton* button_ = nullptr;
    bool isWalking_ = false, hasOffered_ = false; // the free games that wait
};
