#include "engine/core/StoredTime.h"
#include "server/Achievements.h"
#include "server/Days.h"
#include "server/Gifts.h"
#include "server/Rewards.h"
#include "server/commands/Collection/Album.h"

// Every player has the same three friends, played by the server. After a moment they answer by gift: with the
// card that was asked for, or with a few coins for a card that they got.

namespace {

constexpr const char* kFriendSystem = "friend_system";
constexpr int64_t kSecondsToAnswer = 15;
constexpr double kThanksCash = 0.1;

struct Friend {
    int user_id;
    const char* nick_name;
    int head;
};
/// Negative ids belong to no player.
constexpr Friend kFriends[] = {{-1, "Lucky Rosa", 1}, {-2, "Captain Otto", 2}, {-3, "Juno", 3}};

const Friend* findFriend(const Value& uid)
{
    auto found = std::ranges::find(kFriends, uid.number(), &Friend::user_id);
    return found == std::end(kFriends) ? nullptr : found;
}

/// The day's counts, and `answers`: the gifts to come, each {due, name, prize}, the earliest first.
Value friendRecordOf(Call& call)
{
    Value record = call.player().of(kFriendSystem);
    if (!record["answers"].isTable()) record.set("answers", Value::table());
    if (record["day"].integer() != Days::of(call.now())) {
        record.set("day", Days::of(call.now()));
        for (const char* count : {"today_ask_card", "today_send_card"}) record.set(count, 0);
    }
    return record;
}

Value withFriends(Call& call, const Value& reply)
{
    Value record = friendRecordOf(call), friends = Value::table();
    for (const Friend& one : kFriends)
        friends.add({{"user_id", one.user_id}, {"nick_name", one.nick_name}, {"head", one.head}});
    Value block{{"friends", friends},
                {"today_ask_card", record["today_ask_card"].number()},
                {"today_send_card", record["today_send_card"].number()},
                {"asked_card", false}};
    for (const Value& answer : record["answers"].list())
        if (Value card = answer["prize"]["friend_card"][1]) block.set("asked_card", card.deepCopy());
    reply.set(kFriendSystem, block);
    return reply;
}

// --- Answers ---

void answerSoon(Call& call, const char* count, const std::string& name, const Value& prize)
{
    Value record = friendRecordOf(call);
    record.set(count, record[count].number() + 1);
    record["answers"].add({{"due", call.now() + kSecondsToAnswer}, {"name", name}, {"prize", prize}});
}

void deliverAnswers(Call& call, const Value& reply)
{
    Value answers = friendRecordOf(call)["answers"];
    bool hasNews = call.command != "keepalive" || reply["day_flag"];
    while (answers.length() > 0 &&
           storedTime(answers[1]["due"].integer(), call.now(), kSecondsToAnswer) <= call.now()) {
        Gifts::give(call, answers[1]["name"].text(), answers[1]["prize"]);
        answers.removeItem(1);
        hasNews = true;
    }
    if (hasNews) withFriends(call, reply);
}

const Addition friendAdditions[] = {{"login", deliverAnswers}, {"keepalive", deliverAnswers}};

/// [[set id, card index], tier]: a pack that holds this card.
const Grant friendCardGrant("friend_card", [](Call& call, const Value& pack, const Value& reply) {
    Album album(call.player(), call.now());
    album.receive({CollectionConfig::convertSetId(pack[1][1]), static_cast<int>(pack[1][2].integer())},
                  reply);
    album.tell(reply);
});

// --- Commands ---

/// The request's card, if it is a normal one of an unlocked set.
std::optional<CardInfo> tradableCard(const Call& call, const Album& album)
{
    int set_idx = CollectionConfig::convertSetId(call.fields["set_id"]);
    int64_t index = call.fields["index"].integer();
    if (!album.isUnlocked() || set_idx < 1 || set_idx > album.unlockedSets()) return {};
    if (index < 1 || index > CollectionConfig::kNormalCardsEachSet) return {};
    return CardInfo{set_idx, static_cast<int>(index)};
}

/// {uid, set_id, index}. Without a `uid` all friends are asked, and one of them answers.
Value requestCard(Call& call)
{
    auto refuse = [&](const char* reason) { return withFriends(call, call.refuse(reason)); };
    Album album(call.player(), call.now());
    std::optional<CardInfo> card = tradableCard(call, album);
    const Friend* asked = call.fields.has("uid")
                              ? findFriend(call.fields["uid"])
                              : &kFriends[call.random().whole(0, std::ssize(kFriends) - 1)];
    if (!asked) return refuse("no_such_friend");
    if (!card) return refuse("no_such_card");
    if (album.copiesOf(*card) > 0) return refuse("card_owned");
    if (friendRecordOf(call)["today_ask_card"].number() >= CollectionConfig::kDailyAsks)
        return refuse("daily_limit");

    Value named = Value::list({CollectionConfig::convertSetIdx(card->set_idx), card->card_idx});
    Achievements::count(call.player(), "cards_asked");
    answerSoon(call, "today_ask_card", std::string("A Card from ") + asked->nick_name,
               {{"friend_card", Value::list({named, PackKind::Normal})}});
    return withFriends(call, Value::table());
}

/// {uid, set_id, index}. The reply tells the `copies` that are left.
Value sendCard(Call& call)
{
    auto refuse = [&](const char* reason) { return withFriends(call, call.refuse(reason)); };
    Album album(call.player(), call.now());
    std::optional<CardInfo> card = tradableCard(call, album);
    const Friend* receiver = findFriend(call.fields["uid"]);
    if (!receiver) return refuse("no_such_friend");
    if (!card) return refuse("no_such_card");
    int copies = album.copiesOf(*card) - 1;
    if (copies < 1) return refuse("no_duplicate");
    if (friendRecordOf(call)["today_send_card"].number() >= CollectionConfig::kDailySends)
        return refuse("daily_limit");

    album.setCopies(*card, copies);
    Achievements::count(call.player(), "cards_sent");
    answerSoon(call, "today_send_card", std::string("Thanks from ") + receiver->nick_name,
               {{"cash", kThanksCash}});
    return withFriends(call, {{"copies", copies}});
}

const Command friendCommands[] = {{"request_friend_card", requestCard}, {"send_friend_card", sendCard}};

} // namespace
