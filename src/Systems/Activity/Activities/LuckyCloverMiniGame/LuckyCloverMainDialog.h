#pragma once

#include "src/Systems/Activity/Boards/GameBoard.h"

class BaseReel;
class LuckyCloverActController;

/// The clover board: three pots, twenty reels of one cell, and the album.
class LuckyCloverMainDialog : public GameBoard {
public:
    LuckyCloverMainDialog(LuckyCloverActController& game, const Value& data);

private:
    void showState() override;
    void onIdle() override;

    void addReels();
    void drawCell(Node& cell, int key) const;
    Node& pot(int number) const;
    void showPots(const Value& coins);
    void showAlbum();

    void spin();
    void stopReels(const Prize& prize);
    /// Plays the reply's finds from this one on.
    void playFind(const Prize& prize, int number);
    void takeFind(const Value& find, int cell);
    /// The cell's picture flies to where it is collected.
    void fly(int cell, const std::string& picture, Node& target, std::function<void()> arrived);

    LuckyCloverActController& game_;
    std::vector<BaseReel*> reels_;
    Value shownPots_;
    bool isRolling_ = false;  // until the reply comes
    bool hasOffered_ = false; // the feature that waits
};
