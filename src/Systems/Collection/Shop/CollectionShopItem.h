#pragma once

#include "engine/scene/Node.h"

/// One row of the point store on its shelf: the reward, how many of it to buy, and their price.
class CollectionShopItem : public Node {
public:
    /// `row` is [price in points, reward descriptor].
    CollectionShopItem(const Value& row, std::function<void(int num)> buy);

    /// Limits the number to what the player's points pay for.
    void refresh();
    /// Where a bought reward starts its flight.
    Node& prizeNode() const { return need("root.prize"); }

private:
    void setNum(int num);

    int price_;
    int num_ = 1;
};
