#include "src/Systems/Collection/CollectionFriends.h"

#include "src/Systems/Collection/CollectionBlock.h"

#include <cctype>

int CollectionFriends::getSendCardLeft()
{
    int sent = CollectionBlock::count(DataCenter::get("user.friend_system.today_send_card"));
    return std::max(0, getSendLimit() - sent);
}

void CollectionFriends::updateRealFriendsData(const Value& user_id)
{
    if (!user_id.exists()) return;
    for (const Value& entry : friends_.list())
        if (entry.isTable()) entry.set("state", entry["user_id"] == user_id ? 1 : 0);
}

Value CollectionFriends::getSearchFriendsData(std::string_view text) const
{
    if (text.empty()) return {};
    auto isSameLetter = [](unsigned char a, unsigned char b) { return std::tolower(a) == std::tolower(b); };
    Value found = Value::table();
    for (const Value& entry : friends_.list()) {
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
