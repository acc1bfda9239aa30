#pragma once

#include "src/Systems/Activity/Boards/GameBoard.h"

class BoardRoad;
class CircusCarnivalController;

/// The dice road's board: the road on its map, the free games that grow on the way, and the die.
class CircusCarnivalMainDialog : public GameBoard {
public:
    CircusCarnivalMainDialog(CircusCarnivalController& game, const Value& data);

private:
    void showState() override;
    void onIdle() override;

    void addRoad();
    void addDie();
    Node& addPicture(Node& parent, const std::string& name, float side) const;
    void showCells(int level);
    void showFeature() const;
    /// The place on the map of a level's cell.
    static int placeOf(int level, int cell);

    void roll();
    void playRoll(const Prize& prize);
    /// Walks the reply's steps from this one on.
    void playStep(const Prize& prize, int step);
    void playFind(const Value& step);

    CircusCarnivalController& game_;
    BoardRoad* road_ = nullptr;
    int level_ = 1;           // that the road shows; the stored state may be ahead of it
    bool hasOffered_ = false; // the feature that waits
};
