#pragma once

#include "src/Systems/Activity/Activities/BlockBlast/BlockTray.h"
#include "src/Systems/Activity/Boards/GameBoard.h"

class ChallengePanel;

/// The board of the block puzzle. A block that is dropped while the last move is under way is put as soon as
/// that has ended.
class BlockBlastMainDialog : public GameBoard {
public:
    BlockBlastMainDialog(BlockBlastController& game, const Value& data);

private:
    void showState() override;
    void onIdle() override;
    void onScreenResize() override;
    /// Those of the challenge, collected or not.
    int reachedLevels() const;
    void showCounts();
    void showRank();
    bool showGuide();
    void showHand();

    void dropBlock(int slot, BlockBoard::Place corner);
    /// Clears the full lines of the board as it is shown.
    void burstLines();
    /// Large on the board, for a moment.
    Label& showWord(const char* word, double seconds) const;
    /// The last step of a move that may have brought points, coins and a jewel.
    void finishBlocks(const Prize& prize);

    void tapFan();
    void tapMagnet();
    void aimMagnet(bool isAiming) const;
    void useMagnet(std::string_view way);

    /// Says that no block fits, or that a new challenge begins, and goes on with the board that follows.
    bool endBoard();
    /// The player first sees what his last block has done, unless he goes on meanwhile.
    void afterLook(std::function<void()> then);
    void showStuck();
    void resetBoard(bool isNewBoard);

    void openChallenge();
    void collectChallenge();
    void openRanking(bool isOperateUser);

    BlockBlastController& game_;
    BlockBoardView& view_;
    BlockTray tray_;
    ChallengePanel& challenge_;
    Node &fan_, &magnet_, &goal_, &score_; // a guide may have taken them off the stage
    BlockBoard board_{Value()};            // as it is shown
    struct Drop {
        int slot;
        BlockBoard::Place corner;
        Value block;
    };
    std::optional<Drop> waiting_;
    std::map<Node*, double> items_; // the fans and magnets that their tiles show
    int reached_ = -1;              // the levels with which the ranking was asked
    bool isToldOfSpace_ = false;
    bool isOver_ = false; // all prizes of the challenge are collected, and the next has not begun
    bool offersBoard_;    // an empty one, for a new challenge
    bool awaitsChallenge_ = false;
};
