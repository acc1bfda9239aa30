#pragma once

#include "src/Systems/Activity/Boards/GameBoard.h"

#include <array>

class BoardGrid;
class JoyfulHarvestController;

/// The watered field's board: the orders, the crops and the watering can.
class JoyfulHarvestMainDialog : public GameBoard {
public:
    JoyfulHarvestMainDialog(JoyfulHarvestController& game, const Value& data);

private:
    void showState() override;
    void onIdle() override;
    void onScreenResize() override;

    void addOrders();
    void addField();
    void addCan();
    Node& orderNode(int order) const;
    Node& cropNode(int crop) const;
    void showCrop(int crop, int owned, int exp);
    void showOrder(int order, int games, int progress);
    void showCan();

    void water();
    /// Plays the reply's drops from this one on.
    void playDrop(const Prize& prize, int number);
    void land(int crop, const Value& drop);
    /// One of the crop flies into its order.
    void pick(int crop, const Value& drop);

    JoyfulHarvestController& game_;
    BoardGrid* field_ = nullptr;
    std::array<int, 13> owned_ = {}; // by crop, as shown
    bool hasOffered_ = false;        // the feature that waits
};
