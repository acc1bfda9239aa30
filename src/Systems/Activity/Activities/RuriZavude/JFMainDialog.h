#pragma once

#include "src/Systems/Activity/Boards/GameBoard.h"

class BoardRoad;
class JFHatPanel;
class PrizeWheel;
class RuriZavudeController;

/// The board jump's screen: the festival's path, and below it the rockets, the wheel and the wings.
class JFMainDialog : public GameBoard {
public:
    JFMainDialog(RuriZavudeController& game, const Value& data);

private:
    void showState() override;
    void onIdle() override;
    void onScreenResize() override;
    void layRoad();
    void showFinds() const;
    void showTool(Node& tool, const char* tokens) const;

    /// False, and the hats draw attention, while some wait to be lifted.
    bool mayMove();
    void spin();
    void lightRocket();
    void offerWings();
    void pickHat(bool isClose);

    void arrive(const Prize& prize);
    /// Takes the find off the cell, and returns the seconds to watch that.
    double playFind(const Prize& prize);
    void playSlide(const Prize& prize);
    void playFireworks();
    void fly(const char* picture, Node& from, Node& to);

    RuriZavudeController& game_;
    PrizeWheel& wheel_;
    JFHatPanel& hats_;
    Node &rocket_, &wing_;
    BoardRoad* road_ = nullptr;
    Value shownSlides_;
};
