/*
 * Keeps the friend list for the screens that trade cards, searches it and marks the chosen friend
 * in its entries, and opens the dialogs for asking and sending. What is left for today is worked
 * out at each call from the player's data, so nothing here has to be reset when the day changes.
 */
#include "src/Systems/Collection/CollectionFriends.h"

#include "src/Model/libMM.h"
#include "src/Systems/Collection/CollectionAlbum.h"
#include "src/Systems/Collection/CollectionBlock.h"
#include "src/UI/Banner.h"
#include "src/UI/Popup/PopupController.h"

#include <cctype>

namespace {

Value tradeDataOf(CardInfo card)
{
    return {{"set_idx", card.set_idx},
            {"card_idx", card.card_idx},
            {"card_name", CollectionAlbum::getCardName(card.set_idx, card.card_idx)}};
}

} // namespace

int CollectionFriends::getSendCardLeft()
{
    // One card more than the limit still leaves 0, not -1.
    int sent = CollectionBlock::count(DataCenter::get("user.friend_system.today_send_card"));
    return std::max(0, getSendLimit() - sent);
}

int CollectionFriends::getAskCardLeft()
{
    int asked = CollectionBlock::count(DataCenter::get("user.friend_system.today_ask_card"));
    return std::max(0, getAskLimit() - asked);
}

void CollectionFriends::updateRealFriendsData(const Value& user_id)
{
    // Without an id the present choice stays; an id that is not in the list clears it.
    if (!user_id.exists()) return;
    for (const Value& entry : friends_.list())
        if (entry.isTable()) entry.set("state", entry["user_id"] == user_id ? 1 : 0);
}

Value CollectionFriends::getSearchFriendsData(std::string_view text) const
{
    if (text.empty()) return {};
    // Compares byte by byte, so "AN" finds "Diana". The letters are unsigned because
    // std::tolower() is undefined for the negative values that a plain char can hold.
    auto isSameLetter = [](unsigned char a, unsigned char b) { return std::tolower(a) == std::tolower(b); };
    Value found = Value::table();
    for (const Value& entry : friends_.list()) {
        // Searches the name on display: a friend with a note is not found by the nick name.
        std::string name = getFriendDisplayName(entry);
        if (!std::ranges::search(name, text, isSameLetter).empty()) found.add(entry);
    }
    return found;
}

std::string CollectionFriends::getFriendDisplayName(const Value& entry)
{
    for (const char* field : {"note", "nick_name"})
        if (std::string name = entry[field].toText(); !name.empty()) return name;
    return "PLAYER";
}

void CollectionFriends::popupAskCardDialog(CardInfo card)
{
    if (getAskCardLeft() <= 0) return Banner::show("You can ask for another card tomorrow.");
    PopupController::getInstance().popupDialogDirectly("collection_ask_card_popup", tradeDataOf(card));
}

void CollectionFriends::popupSendCardDialog(CardInfo card)
{
    constexpr const char* kOfferSeen = "collection_exchange_offer_open";
    auto& popups = PopupController::getInstance();
    popups.popupDialogDirectly("collection_send_card_popup", tradeDataOf(card));
    // The offer opens after the send dialog and so lies over it. It counts as seen once it has
    // been requested, not when it closes.
    if (libMM::getIntegerForKey(kOfferSeen) != 0) return;
    popups.popupDialogDirectly("collection_exchange_offer");
    libMM::setIntegerForKey(kOfferSeen, 1);
}

void CollectionFriends::popupPickCardDialog(Purpose purpose)
{
    PopupController::getInstance().popupDialogDirectly("collection_pick_card_popup", {{"purpose", purpose}});
}
