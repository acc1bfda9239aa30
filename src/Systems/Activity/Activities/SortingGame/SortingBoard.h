#pragma once

#include "src/Systems/Activity/Boards/BoardGrid.h"
#include "src/Systems/Activity/Boards/GameBoard.h"

class SortingGameController;
class Sprite;

/// The board of both sorting games: the covered places on top, the latest guesses below them, and the
/// player's row, whose items swap by two taps or a drag. An item that is found leaves the row for its place
/// on top.
class SortingBoard : public GameBoard {
public:
    SortingBoard(SortingGameController& game, const Value& data);

private:
    void showState() override;
    void onIdle() override;
    void onScreenResize() override;
    void fitWidth();
    void showShelf();
    void showTicks(size_t found);
    void showTries();
    void showRow();
    BoardGrid& addRow(int places);
    Sprite& addPicture(Node& cell, const std::string& picture, const char* name, float share) const;
    void addMark(Node& cell, const Value& mark, Vec2 at) const;

    bool isMovable(int place) const;
    Node& item(int place) const;
    void inTurn(std::function<void()> step);
    void select(int place);
    void lift(int place) const;
    void exchange(int from, int to);
    void putDown(int place, Vec2 from) const;

    void check();
    void playGuess(const Prize& prize);
    void reveal(int place, const Value& mark, double coins);

    SortingGameController& game_;
    std::vector<int> order_; // the item at each place
    float pitch_ = 0;
    size_t found_ = 0;                           // ticks on the sign
    int selected_ = 0;                           // a place, from 1
    std::vector<std::function<void()>> waiting_; // for the end of the guess that is under way
};
