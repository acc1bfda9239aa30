#pragma once

#include "src/Systems/Activity/Activities/MergeGame/MergeField.h"
#include "src/Systems/Activity/Activities/MergeGame/MergeInfoBar.h"
#include "src/Systems/Activity/Activities/MergeGame/MergeOrderRow.h"
#include "src/Systems/Activity/Boards/GameBoard.h"

/// The screen of both merge games: the orders, the board, and below it the things to buy and the bar about
/// the selected one. The package brings `board.png` (716 x 828), `cell.png`, `cell_locked.png` (112 x 112),
/// `bag_1.png`, `bag_2.png`, and the things as `textures/items/<value>.png`.
class MergeMainDialog : public GameBoard {
public:
    MergeMainDialog(MergeController& game, const Value& data);

protected:
    void onScreenResize() override;
    void showState() override;
    void onIdle() override;
    double playHide() override;
    /// What was in a pot has been won. Must lead to settle().
    virtual void showCards(const Prize& prize);

private:
    void showAddButtons();
    void showOrders();
    void watch();

    void addDessert(int kind);
    void onDropped(MergeBoard::Drop result, MergeMap::Place place);
    /// Says how to get so many free tiles.
    void askForTiles(int count) const;
    /// Without these things, an order would lack one that it has.
    bool mayOrderLack(const std::vector<MergeMap::Place>& leaving) const;
    bool asksBeforeMerge(const MergeBoard::Pair& pair);
    void askBeforeSale(MergeMap::Place place);
    void sell(MergeController::Way way, MergeMap::Place place);
    void finishSale(const Prize& prize, const Handle<Node>& sold, bool isOwnMove);
    void undoSale();
    void spendChips(const char* way, MergeMap::Place place);
    void collectOrder(const MergeOrders::Order& order);
    double flyFoodOnOrder(const MergeOrders::Order& order);
    void autoMerge();
    void mergeNext();

    MergeController& game_;
    MergeField& field_;
    MergeOrderRow& orders_;
    MergeInfoBar info_;
    int64_t lastMerge_ = 0; // in seconds
};
