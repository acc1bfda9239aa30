#pragma once

#include "src/Systems/Activity/Activities/WoolSwipe/WoolSwipeConfig.h"
#include "src/Systems/Activity/Boards/GameBoard.h"

class WoolSwipeController;

/// The yarn puzzle's board, from the top: the knit, the platform, chest and scissors, and the tray of spools.
class WoolSwipeMainGame : public GameBoard {
public:
    WoolSwipeMainGame(WoolSwipeController& game, const Value& data);

private:
    void showState() override;
    void onIdle() override;
    void onScreenResize() override;
    const WoolSwipeConfig::Layout& levelLayout() const;
    void showKnit();
    void showPlatform();
    void showTray();
    static void showLeft(Node& spool, int64_t left); // in the tray
    void showChest() const;
    void showScissors();
    Node& addSpool(Node& parent, int64_t color) const;
    void showWound(Node& spool, int64_t count) const;
    /// Null for a place that the board does not have.
    Node* slotAt(int64_t slot) const;
    Node* lowestStitch(int64_t column) const;
    /// 0 when the platform is full.
    int freeSlot() const;
    int cutsLeft() const;
    Vec2 onStage(const Node& node) const { return stage().fromWorld(node.worldCenter()); }

    void putSpool(int number); // in the tray, from 1
    void deleteSpool(int slot);
    void cutRow();
    void askForNewKnit();

    void playCut(const Prize& prize);
    void playSteps(const Prize& prize, double wait);
    void wind(const Value& step);
    void sendOff(const Value& step, int chain);
    void openChest(const Prize& prize);

    WoolSwipeController& game_;
    double chestProgress_ = 0;        // as it is shown
    double wilds_ = 0;                // likewise
    int drawn_ = 0;                   // counts how often the state was drawn anew
    bool hasFinishedCatalog_ = false; // and the player has not been told yet
};
