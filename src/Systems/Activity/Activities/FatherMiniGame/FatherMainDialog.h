#pragma once

#include "src/Systems/Activity/Boards/GameBoard.h"

class BoardGrid;
class FatherActController;

/// The code guessing's screen: a safe with its display and keypad, the marquee above it, and the stethoscope.
class FatherMainDialog : public GameBoard {
public:
    FatherMainDialog(FatherActController& game, const Value& data);

private:
    void showState() override;
    void onIdle() override;
    void onScreenResize() override;
    void showMarquee();
    void showCode(const Value& data);
    void showKey(int number, const Value& mark);
    void showTools();
    bool hasHint() const;
    bool showGuide();
    Node& keyAt(int number) const;

    void guess(int number);
    /// `before` is the state in which the key was tried.
    void playGuess(const Prize& prize, int number, const Value& before);
    bool hasWrongKey() const;
    void removeWrongKeys();
    /// The light runs along the lamps to the prize that waits, which is then collected.
    void runMarquee();
    /// When there are more tools than in the state `before`.
    void flyTool(Node& from, const Value& before);

    FatherActController& game_;
    BoardGrid& keys_;
    Node &marquee_, &tool_;
    bool awaitsLamp_ = false; // still true at rest when the marquee's prize was not paid
};
