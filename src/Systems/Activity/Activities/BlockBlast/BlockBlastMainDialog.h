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
    void showCounts();
    void showRank();
    bool showGuide();
    void showHand();

    void dropBlock(int slot, BlockBoard::Place corner);
    /// Clears the full lines of the board as it is shown.
    void burstLines();
    /// The last step of a move that may have brought points, coins and a jewel.
    void finishBlocks(const Prize& prize);

    void tapFan();
    void tapMagnet();
    void aimMagnet(bool isAiming) const;
    void useMagnet(std::string_view way);

    /// Says that no block fits, or that a new challenge begins, and goes on with the board that follows.
    bool endBoard();
    void resetBoard(bool isNewBoard);

    void openChallenge();
    void collectChallenge();
    void openRanking(bool isOperateUser);

    BlockBlastController& game_;
    BlockBoardView& view_;
    BlockTray tray_;
    ChallengePanel& challenge_;
    Node &fan_, &magnet_, &goal_, &score_;                     // a guide may have taken them off the stage
    BlockBoard board_{Value()};                                // as it is shown
    std::optional<std::pair<int, BlockBoard::Place>> waiting_; // the slot of a block, and where it lies
    bool isToldOfSpace_ = false;
};
