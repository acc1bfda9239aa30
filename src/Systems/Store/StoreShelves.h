#pragma once

#include "engine/scene/Node.h"

class StorePack;

/// All that the store's page offers, one below the other, hanging from this node's origin: free coins, the
/// adverts of running events, coin packs, chip packs and the VIP boost.
class StoreShelves : public Node {
public:
    /// `where` goes with each purchase. `collected` is called when the free coins have been paid.
    StoreShelves(std::string where, std::function<void()> collected);

    float length() const { return length_; }
    /// How far below the origin the chips begin.
    float chipsOffset() const { return chipsOffset_; }

private:
    Node& hang(const std::shared_ptr<Node>& node, float height);
    Node& hangLayout(const char* layout, const std::string& name, float height);
    void sell(Node& card, const StorePack& pack);

    void addFreeCoins();
    void showFreeCoins();
    void collectFreeCoins();
    void addCoinPacks();
    void addChipPacks();
    void addVipBoost();

    std::string where_;
    std::function<void()> collected_;
    float length_ = 0, chipsOffset_ = 0;
};
