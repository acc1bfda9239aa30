#pragma once

#include "rules/Collection/CollectionConfig.h"

#include <optional>

/// What the player holds besides cards: points, gifts, wild cards and stored packs. With `use_system_data`, a
/// query reads the client copy (CollectionAlbum). A base of CollectionControl.
class CollectionStock {
public:
    // --- Gifts for the points of duplicates ---
    static int getGiftCurPoints(bool use_system_data = false);
    /// 999 when there is no target.
    static int getGiftTarPoints(bool use_system_data = false);
    /// Gifts that wait to be collected.
    static int getGiftCount(bool use_system_data = false);
    /// Percent of the way to the next gift.
    static double getGiftProgress(bool use_system_data = false);
    static int getNextGiftTarget(int target) { return CollectionConfig::getNextGiftTarget(target); }

    // --- The point store, which replaces the gifts in later seasons ---
    /// A list of rows [price in points, reward descriptor].
    static Value getStoreData();
    static int getStoreTokenCount();
    static int getStoreMaxTokenCost();
    /// The player can afford the dearest item, and has not been in the store today.
    static bool canShowShopRedPoint();
    static void markShopOpened();

    // --- Wild cards. Asking drops those that have expired ---
    static int getWildCardCount();
    /// When the wild card at this place expires, the earliest first; 0 for none.
    static double getWildEndTs(int idx = 1);
    /// The card that the player has chosen for a wild card, kept between its dialogs.
    void setChooseWild(CardInfo card) { chosenWild_ = card; }
    std::optional<CardInfo> getChooseWild() const { return chosenWild_; }
    void clearChooseWild() { chosenWild_.reset(); }

    // --- Packs that were won while the collection was locked ---
    /// A list of counts, by PackKind.
    static Value getStoredCardPack();
    static bool checkHasStored();
    /// At least one pack waits.
    static bool checkCanStored();

private:
    std::optional<CardInfo> chosenWild_;
};
