#pragma once

#include "engine/core/Singles.h"
#include "src/Systems/Activity/Activities/MergeGame/MergeController.h"

/// The merge game of the magic things. Pots hold cards of its catalogue, whose prizes are collected by hand.
class MagicMergeController : public MergeController, public Single<MagicMergeController> {
public:
    MagicMergeController();

    std::string getFoodName(int value) const override;
    static std::string getOrdinal(int64_t round);

    // --- Catalogue ---

    double getCardMul() const override;
    /// All sets are collected, and the prize of the whole catalogue waits.
    bool isCatalogDue() const;
    /// Sets count from 1.
    void sendCollectCatalogSetReward(int set, Once<Prize> answered);
    void sendCollectCatalogAllReward(Once<Prize> answered);
    /// A new, empty catalogue takes the place of the collected one.
    void sendGenerateCatalog();

private:
    static Value readBook(const Value& reply);
    void onCollectedBook(const Value& reply) const;
    void installScreens();

    Claim set_{*this, "magic_merge_collect_catalog_set_reward",
               [this](const Value& reply) { tellReply(reply); }};
    Claim catalog_{*this, "magic_merge_collect_catalog_all_reward",
                   [this](const Value& reply) { onCollectedBook(reply); }, Refusal::usual, readBook};
    Pending<> newCatalog_;
};
