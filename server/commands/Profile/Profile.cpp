/*
 * Lets a player change his name and the items his profile wears, and remembers his biggest win.
 * The items and the win share the record `profile`, while the name belongs to the player himself.
 * An update is checked in full on a copy before anything is stored, and its reply has the same
 * fields that a login gets.
 */
#include "engine/core/Text.h"
#include "rules/Profile/ProfileItems.h"
#include "server/Command.h"

#include <algorithm>

namespace {

constexpr const char* kProfileRecord = "profile";

void tellProfile(Call& call, const Value& reply)
{
    reply.set("nick_name", call.player().name);
    // A kind with nothing stored is told as its `first` item.
    for (const auto* kind : ProfileItems::kKinds)
        reply.set(kind->field, call.player().data[kProfileRecord][kind->field].integer(kind->first));
}

bool isFitName(const std::string& name)
{
    // The limit counts code points, not bytes, so a name in a non-Latin script may be as long as a
    // Latin one.
    std::u32string letters = decodeUtf8(name);
    auto isUnfit = [](char32_t c) { return c < U' ' || (c >= 0x7F && c < 0xA0) || c == 0xFFFD; };
    return !letters.empty() && letters.size() <= ProfileItems::kLongestName &&
           std::ranges::none_of(letters, isUnfit);
}

/// Changes what the request names, or nothing when any of it is not allowed.
Value updateUserInfo(Call& call)
{
    Player& player = call.player();
    std::string name = call.fields.has("nick_name") ? trim(call.fields["nick_name"].text()) : player.name;
    if (!isFitName(name)) return call.refuse("bad_name");
    // The copy also carries `biggest_win`, which would be lost if the record were built anew from
    // the items.
    Value worn = player.of(kProfileRecord).deepCopy();
    for (const auto* kind : ProfileItems::kKinds) {
        Value asked = call.fields[kind->request];
        if (!asked.exists()) continue;
        int64_t id = asked.integer(-1);
        // The `first` item of a kind needs no ownership.
        if (id != kind->first && !kind->isOwned(player.data[kind->list], id)) return call.refuse("not_owned");
        worn.set(kind->field, id);
    }
    player.name = name;
    player.data.set(kProfileRecord, worn);
    Value reply = Value::table();
    tellProfile(call, reply);
    return reply;
}

Value winRecord(Call& call)
{
    return {{"biggest_win", call.player().data[kProfileRecord]["biggest_win"].number()}};
}

void keepWinRecord(Call& call, const Value&)
{
    Value record = call.player().of(kProfileRecord);
    record.set("biggest_win", std::max(record["biggest_win"].number(), call.stake.win));
}

const Command updateUserInfoCommand("update_user_info", updateUserInfo);
const Command winRecordCommand("get_profile_win_record", winRecord);
const Addition profileAtLogin("login", tellProfile);
const Addition winRecordAtSpin("batch_spin", keepWinRecord),
    winRecordAtCollect("collect_coins", keepWinRecord);

} // namespace
