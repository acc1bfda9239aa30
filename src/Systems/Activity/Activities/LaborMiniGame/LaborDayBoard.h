#pragma once

#include "rules/LaborMiniGame/ToolPile.h"
#include "src/Systems/Activity/Boards/GameBoard.h"

class LaborDayMiniGamesControl;

/// The tool game's board: the pile, and above it the wall on which the level's tools are hung as they are
/// found. A pair waits for nobody; the server hears of it later.
class LaborDayBoard : public GameBoard {
public:
    LaborDayBoard(LaborDayMiniGamesControl& game, const Value& data);

private:
    void showState() override;
    void onIdle() override;
    double playHide() override;
    void onScreenResize() override;

    std::string counterText(const ToolPile& pile) const;
    void layPile(const ToolPile& pile);
    void fitPile(const ToolPile& pile);
    void addTile(const ToolPile& pile, int place);
    void showWall(const ToolPile& pile);
    /// Null where no tile lies.
    Node* tileAt(int place) const;

    void tapTile(int place);
    void select(int place);
    void takePair(const ToolPile& before, int place);
    void flyPair(int kind, Node& first, Node& second, bool isNewTool);
    void hangTool(int tool);
    void awaitTap();
    void hint();

    void sendDuePairs();
    void playAnswer(const Prize& prize);

    LaborDayMiniGamesControl& game_;
    int64_t shownDeal_ = 0;
    int selected_ = 0, level_ = 0, wallLevel_ = 0;
    std::set<int> flying_;                    // tools on their way to the wall
    bool isDue_ = false, isShuffled_ = false; // what the server has not been told of
};
