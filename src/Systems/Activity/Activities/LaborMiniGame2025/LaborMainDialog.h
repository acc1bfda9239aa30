#pragma once

#include "src/Systems/Activity/Activities/LaborMiniGame2025/LaborWallView.h"
#include "src/Systems/Activity/Boards/GameBoard.h"

class ChallengePanel;

/// The board of the brick-mining game. A move of the GameBoard lasts from the first knock until all knocks
/// made meanwhile have been answered.
class LaborMainDialog : public GameBoard {
public:
    using Place = BoardGrid::Place;

    LaborMainDialog(LaborActController& game, const Value& data);

private:
    void showState() override;
    void onIdle() override;
    void onScreenResize() override;
    void showOres(int64_t count);
    void showTool(int type, int uses);
    bool showGuide();

    void tapBrick(Place place);
    void knock(Place place);
    void endKnock(const Prize& prize);
    /// A pause after the last knock ends the move, or else the next tap on anything but a brick.
    bool isFree();

    void tapTool(int type);
    void aimDrill(bool isAiming);
    void useTool(int type, int row);
    /// From the middle of the wall; it lands after so many seconds.
    void throwBomb(Place place, double seconds) const;
    void openChallenge();
    void collect(bool isAll);

    Value hitsIn(const Value& reply) const;
    void playHit(const Value& hit);
    void fly(const std::string& picture, Place from, Node& to, std::function<void()> landed);
    /// The node from which a prize flies, now at this brick.
    Node& sourceAt(const Value& pos) const;
    Node& toolNode(int type) const { return type == MineWall::kDrill ? drill_ : bombMan_; }

    LaborActController& game_;
    ChallengePanel& challenge_;
    Node &drill_, &goal_, &bombMan_; // a guide may have taken them off the stage
    LaborWallView* view_ = nullptr;
    int left_[MineWall::kRows][MineWall::kColumns] = {}; // once the knocks under way are made
    int unanswered_ = 0, tools_[3] = {};                 // as they are shown, by type
    int64_t ores_ = 0;
    bool isMining_ = false, isAiming_ = false, hasNewOre_ = false;
};
