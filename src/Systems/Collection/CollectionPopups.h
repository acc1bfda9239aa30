#pragma once

#include "src/Systems/CommonRewards/Prize.h"
#include "src/UI/Popup/PopupController.h"

/// Opens the collection's screens. Each comment names the popup's key and its data. A base of
/// CollectionControl.
///
/// `closed` runs once: after the screen and all that it leads to, or at once when it cannot be shown. Only
/// where a comment says so is it dropped instead.
class CollectionPopups {
public:
    /// The album gives itself this name in the running scene.
    static constexpr const char* kAlbumNodeName = "collection_main";
    static bool isAlbumOpen();

    // --- The album and its pages ---
    /// "collection_main_popup" {from}. Never a second album.
    static void popupCollectionDialog(OpenStyle style, const Value& params = {}, Once<Value> closed = {});
    /// "collection_set_popup" {set_idx, parent}. Dropped while `parent` has children, or the collection is
    /// not available.
    static void popupCollectionSetDialog(OpenStyle style, int set_idx, Node& parent, Once<Value> closed = {});
    /// "collection_card_popup" {set_idx, card_idx, is_new}.
    static void popupCollectCardDialog(OpenStyle style, const Value& params, Once<Value> closed = {});
    /// "collection_wild_use_popup" and "collection_wild_confirm_popup".
    static void popupWildUseDialog(OpenStyle style, const Value& params = {}, Once<Value> closed = {});
    static void popupWildConfirmDialog(OpenStyle style, const Value& params = {}, Once<Value> closed = {});
    /// "collection_rules_popup" {index}.
    static void popupRuleDialog(OpenStyle style, const Value& params = {}, Once<Value> closed = {});
    /// "CollectionShop" {from}.
    static void popupShopDialog(OpenStyle style, const Value& params = {}, Once<Value> closed = {});

    // --- Stored packs: "CollectionStoredDialog" ---
    /// At the tail of the queue, and at once.
    static void popupCollectionStoredDialog(Once<Value> closed = {});
    static void popupCollectionStoredDialogForce(Once<Value> closed = {});
    /// The same, but only while packs wait.
    static void checkCollectStoredCard(Once<Value> closed = {});
    /// `taken` is true when the dialog closed without a result; false when with the result false, or when
    /// there is nothing to show. Any other result drops it.
    static void checkCollectStoredCardForce(Once<bool> taken);

    // --- Rewards ---
    // The coins of a completed set and of the season's task reach their dialogs as `prize`, a PrizeParcel.
    // The dialog calls flyFrom() on it and credits nothing itself. The prize is empty when its coins have
    // been credited already.

    /// "collection_collect_pack_popup", or "collection_collect_multi_pack_popup" for a `card_list_res` or a
    /// `card_list` of more than two: {data, from, is_direct, card_list, extra_set_win, skip_wild,
    /// need_update_main, not_fly}. `data` is a Prize's cardData(). The dialog ends with collectMultiSet(),
    /// which gets its close callback; then "collection_season_prize_popup" {win, frame, prize} may follow.
    void popupCollectPackDialog(OpenStyle style, const Value& params, const Once<>& closed = {});
    /// "collection_collect_gift_popup": `params` {parent, gift_node_pos, skip} with the gift's reply as
    /// `data` and the gift as `prize`, which is flown with RewardChain::Options::skipsCards. It ends like a
    /// pack. `closed` says whether the gift held a new card.
    void popupCollectGiftDialog(OpenStyle style, const Prize& gift, const Value& params,
                                const Once<bool>& closed = {});
    /// "collection_collect_set_popup" {set_idx, prize}.
    void popupCollectSetDialog(OpenStyle style, int set_idx, const Once<>& closed = {});
    /// The same for each set index, one after the other.
    void collectMultiSet(OpenStyle style, std::vector<int> sets, const Once<>& closed = {});

private:
    Once<Value> thenSeasonPrize(const Value& reply, bool mayFollow, const Once<>& closed);
    Value cardPrizeOf(const std::string& key) const;

    /// The `card_prizes` of the rewards being shown. Their close callbacks own them.
    std::vector<std::weak_ptr<const Value>> cardPrizes_;
};
