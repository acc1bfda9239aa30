#pragma once

#include "rules/Collection/CollectionConfig.h"

/// What the screens that ask for cards and send them share. A base of CollectionControl.
class CollectionFriends {
public:
    /// Cards that a player may send in a day, and may still send today.
    static int getSendLimit() { return CollectionConfig::kDailySends; }
    static int getSendCardLeft();
    /// The same for requests.
    static int getAskLimit() { return CollectionConfig::kDailyAsks; }
    static int getAskCardLeft();

    /// A list of {user_id, nick_name, note, state}; `state` is 1 for the chosen friend.
    void setRealFriendsData(const Value& list) { friends_ = list; }
    Value getRealFriendsData() const { return friends_.isTable() ? friends_ : Value::table(); }
    /// Marks this friend as the chosen one.
    void updateRealFriendsData(const Value& user_id);
    /// The friends whose display name contains the text, ignoring case. Null for an empty text.
    Value getSearchFriendsData(std::string_view text) const;
    static std::string getFriendDisplayName(const Value& entry);

    /// "collection_ask_card_popup" {set_idx, card_idx, card_name}; a banner when no request is left today.
    static void popupAskCardDialog(CardInfo card);
    /// "collection_send_card_popup", with the same data. The first time, "collection_exchange_offer" covers
    /// it.
    static void popupSendCardDialog(CardInfo card);
    /// "collection_pick_card_popup" {purpose}: the player picks a card, and then one of those two follows.
    enum class Purpose { Ask = 1, Send };
    static void popupPickCardDialog(Purpose purpose);

private:
    Value friends_;
};
