/*
 * Sends card requests and cards to friends, and settles each when its answer comes. Every send
 * waits in a Pending of its own; the answer handlers finish it, after which the caller's callback
 * runs or is dropped. The two Pendings carry opposite flags: true means accepted for a request,
 * but refused for a sent card.
 */
#include "src/Systems/Inbox/InboxFriends.h"

#include "src/Event/EventCenter.h"
#include "src/Model/DataCenter.h"
#include "src/Systems/Collection/CollectionControl.h"
#include "src/Systems/CommonRewards/Spending.h"
#include "src/UI/Banner.h"

namespace {

void tellFriendsRefusal(const Value& reply)
{
    Banner::show(reply["error"].text() == "daily_limit" ? "You have reached today's limit."
                                                        : "That did not work. Please try again.");
    Balance::getInstance().refresh();
}

} // namespace

Value InboxFriends::getRealFriendsData()
{
    // Gives an empty table while the block has not arrived, so callers can list and count without
    // a check.
    Value friends = DataCenter::get("user.friend_system.friends");
    return friends.isTable() ? friends : Value::table();
}

std::string InboxFriends::getFriendNote(const Value& user_id)
{
    Value friends = getRealFriendsData();
    for (const Value& entry : friends.list())
        if (entry["user_id"] == user_id) return entry["note"].text();
    return "";
}

std::string InboxFriends::getFriendPicture(const Value& entry)
{
    constexpr int64_t kHeads = 3;
    // Keeps the number within the three portraits: 0 gives head_1 and 7 gives head_3.
    return "inbox/nopack/head_" + std::to_string(std::clamp<int64_t>(entry["head"].integer(), 1, kHeads)) +
           ".png";
}

void InboxFriends::sendRequestCard(const Value& request, Once<> accepted)
{
    auto answered = [accepted](bool isAccepted) {
        if (isAccepted) accepted();
    };
    // One request at a time. Returning here leaves the waiting one untouched and does not call
    // `accepted`.
    if (request_.waiting()) return Banner::show("Your last request is still on its way.");
    auto unanswered = [] { Banner::show("No answer yet. Please check your connection."); };
    request_.send("request_friend_card", request, {answered, unanswered});
}

void InboxFriends::onRequestCard(const Value& reply, bool isRefused)
{
    // An answer that nothing waits for any more is ignored.
    if (!request_.waiting()) return;
    request_.finish(!isRefused);
    if (isRefused) return tellFriendsRefusal(reply);
    EventCenter::pushEvent(EVENTNAMES::INBOX::SEND_CARD_REQUEST);
}

void InboxFriends::sendCard(const Value& request, const Once<>& sent)
{
    // Counts the copies anew at each call, and gives 0 for a card the album does not know.
    auto copies = [card = CollectionAlbum::getCardInfo(Value::list({request["set_id"], request["index"]}))] {
        return card ? CollectionControl::getInstance().getCardNum(card->set_idx, card->card_idx) : 0;
    };
    Once<bool> ended([sent](bool isRefused) { isRefused ? sent.drop() : sent(); }, [sent] { sent.drop(); });
    Spending::getInstance().start(copies, ended, [&](const Once<bool>& answered) {
        // Kept because onSendCard takes the card's set and index from here, not from the reply.
        sent_ = request;
        sending_.send("send_friend_card", request, answered);
    });
}

void InboxFriends::onSendCard(const Value& reply, bool isRefused)
{
    // With no send under way, sent_ may not belong to this answer, so just the balance is
    // refreshed.
    if (!sending_.waiting()) return Balance::getInstance().refresh();
    if (isRefused) {
        tellFriendsRefusal(reply);
        return sending_.finish(true);
    }
    auto& collection = CollectionControl::getInstance();
    int set_idx = collection.convertSetId(sent_["set_id"]),
        card_idx = static_cast<int>(sent_["index"].integer());
    // The reply's `copies` is the number left. Holding 3 when it says 2 gives 1, so one copy is
    // deleted and the counts agree. Holding 2 already gives 0 and nothing is deleted. Holding 5
    // still leaves 2 after the deletion, and the refresh fetches the true state.
    auto surplus = [&] { return collection.getCardNum(set_idx, card_idx) - reply["copies"].number(); };
    if (surplus() > 0) collection.deleteCardNum(set_idx, card_idx); // unless a newer block has come first
    if (surplus() != 0) Balance::getInstance().refresh();
    EventCenter::pushEvent(EVENTNAMES::INBOX::SEND_CARD, {{"set_idx", set_idx}, {"card_idx", card_idx}});
    // Comes last, so the album is up to date and SEND_CARD has been pushed before `sent` runs.
    sending_.finish(false);
}
