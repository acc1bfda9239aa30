/*
 * Pays a reward descriptor: walks its keys, changes the player's data and builds the reply that
 * tells what came in. `bookAll` handles coins and chips itself and looks up other keys in a map of
 * booking functions, which `Grant` objects fill as they are constructed. Those functions change
 * the player at once, whereas coins and chips first go into the reply and are credited from it at
 * the end. `keptAtLogin` gives a client the totals to start from.
 */
#include "server/Rewards.h"

#include "rules/Store/CashCoins.h"
#include "server/Days.h"
#include "server/Income.h"
#include "server/Levels.h"

#include <algorithm>
#include <cmath>
#include <stdexcept>

namespace {

// Created at the first call, so that a `Grant` in another source file can register before this
// file's own globals exist.
std::map<std::string, Grant::Book>& grantsByKey()
{
    static std::map<std::string, Grant::Book> grants;
    return grants;
}

// An entry that is missing counts as 0, so a counter needs no setup.
void increase(const Value& table, const Value& key, const Value& amount)
{
    table.set(key, table[key].number() + amount.number());
}

/// Cash first, then the keys for coins in the client's order.
double coinsOf(const Value& descriptor, double perDollar, double multiplier)
{
    // Cash rules out the coin keys, and of these the first with a number wins: {coins: 500, coin:
    // 70} gives 500, not 570. The multiplier leaves them alone.
    if (descriptor["cash"].isNumber()) return cashCoins(descriptor["cash"].number(), perDollar, multiplier);
    return descriptor["coins"].number(descriptor["b_coins"].number(descriptor["coin"].number()));
}

/// Adds to a counter of a block; the reply gets the delta and the block.
void bookCount(Call& call, const char* block, const char* counter, const char* delta, const Value& amount,
               const Value& reply)
{
    // Comes before the block is put into the reply, which must show the new total.
    increase(call.player().of(block), counter, amount);
    increase(reply, delta, amount);
    reply.set(block, call.player().of(block));
}

/// Adds an id to a list of owned items, once.
void bookItem(Call& call, const char* list, const char* field, const Value& id, const Value& reply)
{
    Value owned = call.player().of(list);
    // `placeOf` counts from 1, so 0 means not owned yet. The reply names the id even if the player
    // had it before.
    if (owned.placeOf(id) == 0) owned.add(id);
    reply.set(field, id);
    reply.set(list, owned);
}

void bookFrame(Call& call, const Value& id, const Value& reply)
{
    bookItem(call, "frame_list", "new_frame", id, reply);
}

void bookFrames(Call& call, const Value& ids, const Value& reply)
{
    // `new_frame` is overwritten each time, so the reply names the last frame of the list, while
    // `frame_list` has them all.
    for (const Value& id : ids.list()) bookFrame(call, id, reply);
}

void bookStampPacks(Call& call, const Value& pairs, const Value& reply)
{
    Value stamps = call.player().of("stamp"), won = Value::table();
    for (const Value& pair : pairs.list()) {
        // A pair is a pack and a count. [[3, 2], [3, 1]] adds 3 to the player's "pack_3", and
        // `pack_info` tells 3 under "3", without the prefix.
        increase(stamps, "pack_" + pair[1].toText(), pair[2]);
        increase(won, pair[1].toText(), pair[2]);
    }
    reply.set("pack_info", won);
    reply.set("stamp", stamps);
}

void bookBucks(Call& call, const Value& amount, const Value& reply)
{
    increase(call.player().data, "bucks", amount);
    reply.set("delta_bucks", amount);
    reply.set("bucks", call.player().data["bucks"]);
}

Value vipBlock(const Player& player)
{
    Value vip = player.of("vip");
    // A player without a level gets 1, so the client finds one in the block.
    vip.set("level", vip["level"].number(1));
    return vip;
}

/// A boost that still runs gets longer.
void bookVipBoost(Call& call, const Value& days, const Value& reply)
{
    Value vip = vipBlock(call.player());
    // An end in the past, or none, gives way to the present. With an hour left, 2 days make 2 days
    // and an hour.
    vip.set("vboost_end",
            std::max(vip["vboost_end"].integer(), call.now()) + days.integer() * Days::kSeconds);
    reply.set("delta_vboost", days);
    reply.set("vip", vip);
}

// clang-format off
const Grant commonGrants[] = {
    {"bucks", bookBucks},
    {"vboost", bookVipBoost},
    {"stamp_list", bookStampPacks},
    {"wild_stamp", [](Call& call, const Value& count, const Value& reply) {
        bookCount(call, "stamp", "wild_stamp", "delta_wild_stamp", count, reply); }},
    {"wild_stamp_frag", [](Call& call, const Value& count, const Value& reply) {
        bookCount(call, "stamp", "wild_stamp_frag", "delta_wild_stamp_frag", count, reply); }},
    {"quest_skip", [](Call& call, const Value& count, const Value& reply) {
        bookCount(call, "quest", "skip_card_num", "delta_quest_skip", count, reply); }},
    {"head", [](Call& call, const Value& id, const Value& reply) {
        bookItem(call, "avatar_list", "avatar", id, reply); }},
    {"head_frame", bookFrame},
    {"frame", bookFrame},
    {"frame_id", bookFrame},
    {"frame_list", bookFrames},
    {"background", [](Call& call, const Value& id, const Value& reply) {
        bookItem(call, "bg_list", "new_background", id, reply); }},
    {"title", [](Call& call, const Value& id, const Value& reply) {
        bookItem(call, "title_list", "new_title", id, reply); }},
};
// clang-format on

const Addition keptAtLogin("login", [](Call& call, const Value& reply) {
    const Player& player = call.player();
    reply.set("one_dollar_coins", Levels::oneDollarCoins(player));
    reply.set("vip", vipBlock(player));
    for (const char* block :
         {"bucks", "stamp", "quest", "avatar_list", "frame_list", "bg_list", "title_list"})
        reply.set(block, player.data[block]);
});

} // namespace

Grant::Grant(const char* key, Book book)
{
    // `emplace` doesn't replace an entry, so a second `Grant` for a key is noticed here. For a
    // global one, the exception ends the program at startup.
    if (!grantsByKey().emplace(key, book).second)
        throw std::logic_error(std::string("two ways to pay ") + key);
}

Value Grant::bookAll(Call& call, const Value& descriptor, double multiplier)
{
    Player& player = call.player();
    Value reply = Value::table();
    for (const auto& [key, value] : descriptor.fields()) {
        if (value.number() < 0) throw std::logic_error("a negative reward of " + key.toText());
        // Whichever of these keys comes up, `win` is worked out from the whole descriptor and set,
        // not added. Two of them in one descriptor therefore don't pay twice.
        if (key == "cash" || key == "coins" || key == "b_coins" || key == "coin")
            reply.set("win", coinsOf(descriptor, Levels::oneDollarCoins(player), multiplier));
        else if (key == "chips")
            reply.set("delta_chips", value);
        else if (auto grant = grantsByKey().find(key.text()); grant != grantsByKey().end())
            grant->second(call, value, reply);
        else
            throw std::logic_error("nobody pays the reward " + key.toText());
    }
    call.reply(reply);
    // Credits what the reply says, so the balance and the client's `win` agree. Without a `win`
    // this adds 0.
    player.coins += reply["win"].number();
    Income::note(player, call.feature, reply["win"].number());
    player.chips += reply["delta_chips"].number();
    return reply;
}
