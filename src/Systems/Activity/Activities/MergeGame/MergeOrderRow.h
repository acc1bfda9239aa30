#pragma once

#include "src/Systems/Activity/Activities/MergeGame/MergeController.h"

/// The row of a level's open orders above a merge board. Their cards are named "order_1" and so on.
class MergeOrderRow : public Node {
public:
    MergeOrderRow(MergeController& game, std::function<void(const MergeOrders::Order&)> tapped);

    /// The board's orders, as they are now.
    void show();
    Node* cardOf(const MergeOrders::Order& order) const;

private:
    void addCard(const MergeOrders::Order& order, float x, float width);

    MergeController& game_;
    std::function<void(const MergeOrders::Order&)> tapped_;
};
