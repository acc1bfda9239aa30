#pragma once

#include "engine/core/Value.h"

/// What the screens that ask for cards and send them share. A base of CollectionControl.
class CollectionFriends {
public:
    /// Cards that a player may send in a day, and may still send today.
    static int getSendLimit() { return 5; }
    static int getSendCardLeft();

    /// A list of {user_id, nick_name, note, state}; `state` is 1 for the chosen friend.
    void setRealFriendsData(const Value& list) { friends_ = list; }
    Value getRealFriendsData() const { return friends_.isTable() ? friends_ : Value::table(); }
    /// Marks this friend as the chosen one.
    void updateRealFriendsData(const Value& user_id);
    /// The friends whose display name contains the text, ignoring case. Null for an empty text.
    Value getSearchFriendsData(std::string_view text) const;
    static std::string getFriendDisplayName(const Value& entry);

private:
    Value friends_;
};
