#pragma once

#include "src/Systems/Activity/Boards/GameBoard.h"

class BoardRoad;
class SummerActController;

/// The summer dice game's board: the ring, and within it the party that grows on the way, the album, the die
/// and the event's switch.
class SummerMainDialog : public GameBoard {
public:
    SummerMainDialog(SummerActController& game, const Value& data);

private:
    void showState() override;
    void onIdle() override;
    void showGuide();

    void addRing();
    void showParty() const;
    /// The dialog that must come before the next roll; null for none.
    const char* dueDialog() const;

    /// `step` is a side that the player has chosen.
    void roll(int step = 0);
    void showSide(int64_t side) const;
    void playRoll(const Prize& prize);
    /// Walks the reply's steps from this one on.
    void playStep(const Prize& prize, int number);
    void playFind(const Value& step);

    SummerActController& game_;
    BoardRoad* ring_ = nullptr;
    bool hasOffered_ = false; // the dialog that is due
};
