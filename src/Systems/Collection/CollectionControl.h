#pragma once

#include "engine/core/Singles.h"
#include "src/Controllers/Download/DownloadResource.h"
#include "src/Systems/Collection/CollectionAlbum.h"
#include "src/Systems/Collection/CollectionDownloads.h"
#include "src/Systems/Collection/CollectionEvents.h"
#include "src/Systems/Collection/CollectionFlights.h"
#include "src/Systems/Collection/CollectionFriends.h"
#include "src/Systems/Collection/CollectionGuideSteps.h"
#include "src/Systems/Collection/CollectionPopups.h"
#include "src/Systems/Collection/CollectionSeason.h"
#include "src/Systems/Collection/CollectionSetItems.h"
#include "src/Systems/Collection/CollectionSpines.h"
#include "src/Systems/Collection/CollectionStock.h"
#include "src/Systems/Collection/CollectionTips.h"
#include "src/Systems/CommonRewards/Claim.h"

/// The card collection: an album that the player fills from packs won anywhere in the game. This class has
/// its lock, its packages and its commands; each base has one further job.
class CollectionControl : public Controller,
                          public CollectionAlbum,      // cards, sets, and what the player has seen of them
                          public CollectionSeason,     // the season, its task and its new lines
                          public CollectionStock,      // points, gifts, wild cards, stored packs
                          public CollectionFriends,    // sending and asking for cards
                          public CollectionGuideSteps, // the progress of the guides
                          public CollectionDownloads,  // thumbnails and the sets' packages
                          public CollectionPopups,     // opening screens
                          public CollectionFlights,    // flights into the sidebar icon
                          public CollectionSetItems,   // tiles of sets
                          public CollectionSpines,     // shared animations
                          public CollectionTips,       // bubbles
                          public Single<CollectionControl> {
public:
    CollectionControl();
    void reset() override;

    int getUnlockLevel() const;
    bool isUnlock() const { return levelsToUnlock() <= 0; }
    /// Unlocked, and the packages of getResource() are on the device.
    bool isAvailable() const { return isUnlock() && packages_.hasDownloadEnd(); }
    static DownloadResource::List getResource();
    /// For the red badge of the ways in: the packs and gifts that wait, else RedPointTools::kExclamation when
    /// there is something new to see.
    int getRedCount() const;

    /// True until the album has been opened once in this run.
    bool isFirstEnter() const { return isFirstEnter_; }
    void setEnterFlag() { isFirstEnter_ = false; }
    void setEnterNode(Handle<Node> node) { enterNode_ = std::move(node); }
    Node* getEnterNode() const { return enterNode_.get(); }

    // --- Commands ---
    // Each is a Claim: the callback finds the block up to date, gets a prize that isRefused() when the server
    // said no, and is dropped when no reply comes. The prize's flyFrom() pays it and shows its cards.

    /// Turns a wild card into a missing card of an unlocked set. ON_CONSUME_WILD_CARD follows.
    void sendConsumeWildCard(CardInfo card, Once<Prize> answered);
    /// Opens one waiting gift, for popupCollectGiftDialog(). ON_COLLECT_GIFT follows.
    void sendCollectGift(Once<Prize> answered);
    /// Opens all stored packs.
    void sendCollectPack(Once<Prize> answered);
    /// Buys the row `index` (from 1) of getStoreData() `num` times. UPDATE_MAIN and BUY_CARD_STORE_PRODUCT
    /// come before the callback, which ends as Spending says.
    void sendBuyCardStoreProduct(int index, int num, const Once<Prize>& answered);

private:
    int levelsToUnlock() const;
    bool isDownloadResLevelAvailable() const { return levelsToUnlock() <= 20; }
    bool isNeedForceDownload() const { return levelsToUnlock() < 5; }

    void providePorts();
    void onLogin(const Value& reply);
    void onRefreshDay();
    void onEnterLobby(const Value& reply);
    void onKeepalive(const Value& reply);
    void onBlockReplaced();
    void checkSeasonChangeAndDownload();
    static Value withExchangedCard(const Value& reply);
    void onBuyCardStoreProduct(const Value& reply);

    std::optional<int> lastSeason_;
    bool isFirstEnter_ = true;
    Handle<Node> enterNode_;
    DownloadResource packages_{
        {.getResource = getResource,
         .isDownloadResLevelAvailable = [this] { return isDownloadResLevelAvailable(); },
         .isNeedForceDownload = [this] { return isNeedForceDownload(); }}};
    CardInfo exchangedCard_; // what the latest wild card was to become
    Claim consumeWildCard_{*this, "consume_wild_card", {}, Refusal::usual, withExchangedCard};
    Claim collectGift_{*this, "exchange_extra_card_prize", {}, [](const Value& reply) {
                           return Refusal::usual(reply) || !reply["card_system"];
                       }};
    Claim collectPack_{*this, "collect_store_card", {}, Refusal::unlessEmpty};
    Claim buyProduct_{*this, "buy_card_store_product",
                      [this](const Value& reply) { onBuyCardStoreProduct(reply); }};
};
