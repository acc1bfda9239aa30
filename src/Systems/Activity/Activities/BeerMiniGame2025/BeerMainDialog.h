#pragma once

#include "src/Systems/Activity/Boards/GameBoard.h"

class BeerActController;
class BeerCard;
class ChallengePanel;

/// The board of the bingo game: the challenge and the wheel above the card, and the buttons below it.
class BeerMainDialog : public GameBoard {
public:
    BeerMainDialog(BeerActController& game, const Value& data);

private:
    void onScreenResize() override;
    void showState() override;
    void showGoals();
    void showButtons();
    void onIdle() override;
    bool guideOn();

    void onMainButton();
    void toggleAuto();
    void spin(int type);
    void useWild(int place);
    void celebrate(const Prize& prize);
    void nextCard();
    void openWheel();
    void offerGoldTokens();
    void collect(int type);

    BeerActController& game_;
    BeerCard& card_;
    ChallengePanel& challenge_;
    Value lines_; // that are shown as complete
    bool isAuto_ = false;
    bool awaitsDraw_ = false;  // still true at rest when the spin has failed
    bool hasNewLines_ = false; // what they have earned opens by itself, once
};
