#pragma once

#include "src/Network/Pending.h"

/// The player's friends (`user.friend_system`), and the cards that are asked of them and sent to them. Their
/// answers come as gifts. A base of InboxControl.
class InboxFriends {
public:
    /// A list of {user_id, nick_name, note, head}.
    static Value getRealFriendsData();
    static int getFriendsCount() { return static_cast<int>(getRealFriendsData().length()); }
    /// The name that the player has given this friend; empty for none.
    static std::string getFriendNote(const Value& user_id);
    /// The portrait of a friend's entry, in the package "inbox".
    static std::string getFriendPicture(const Value& entry);

    // When one of these fails, a banner says so.

    /// {uid, set_id, index}; without `uid` all friends are asked. INBOX::SEND_CARD_REQUEST follows.
    /// `accepted` is dropped when the request fails, and while another one is under way.
    void sendRequestCard(const Value& request, Once<> accepted);
    /// {uid, set_id, index}. The album loses a copy, and INBOX::SEND_CARD follows. `sent` ends as Spending
    /// says.
    void sendCard(const Value& request, const Once<>& sent);

protected:
    void onRequestCard(const Value& reply, bool isRefused);
    void onSendCard(const Value& reply, bool isRefused);

private:
    Pending<bool> request_, sending_;
    Value sent_; // the fields of the latest card that was sent
};
