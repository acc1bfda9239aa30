#pragma once

#include "engine/scene/Node.h"

class BaseReel;
class BeerActController;

/// The bingo card, with a reel below each column. Its cells are named like "place_13", their buttons `btn`.
class BeerCard : public Node {
public:
    BeerCard(const BeerActController& game, const std::function<void(int place)>& tapped);

    /// The stored state, with the reels at rest.
    void show();
    /// The cells of the card that is shown turn up one after the other.
    void playDeal();
    void startReels(bool isAuto);
    /// Each reel lands on the stored draw and marks its number; then `done` runs.
    void stopReels(bool isAuto, std::function<void()> done);
    /// Marks a cell, with the wild of that reel.
    void playWild(int reel, int place);
    /// Returns the seconds that the lines are celebrated for.
    double playLines(const Value& lines);

private:
    Node& cell(int place) const { return need("place_" + std::to_string(place)); }
    Node& face(int place) const { return cell(place).need("face"); }
    void showCell(int place, const Value& number, bool isMarked, bool isInLine);
    void drawBall(Node& holder, int column, int key) const;
    void land(int column);
    void stamp(int place);

    const BeerActController& game_;
    std::vector<BaseReel*> reels_;
    std::vector<int> shownOpen_; // places
};
