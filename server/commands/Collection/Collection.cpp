/*
 * Adds the album's block to login, keepalive and spin replies, and runs four commands that use up
 * a wild card, a gift, the stored packs or store points. Each command builds an Album for the
 * player and the call's time, refuses before it changes anything, then takes the cost from the
 * record and hands out the prize. The replies share the record's `told` string: telling the album
 * stores it, and a later change is found by comparing with it.
 */
#include "engine/core/Text.h"
#include "server/Achievements.h"
#include "server/Guides.h"
#include "server/commands/Collection/Album.h"

namespace {

constexpr double kGiftCash = 1;
constexpr double kWildInGift = 0.1, kGoldenInGift = 0.25;

// --- The block ---

/// What changes in a block without a reward.
std::string albumStateOf(const Album& album)
{
    // An unlocked album in period 3 with 12 sets gives "1 3 12", so an unlock, a new period or a
    // newly opened line changes the text.
    return format("%d %d %d", album.isUnlocked(), album.season.period(), album.season.setCount());
}

void tellAlbum(Call& call, const Value& reply)
{
    Album album(call.player(), call.now());
    album.record.set("told", albumStateOf(album));
    album.tell(reply);
}

void tellAlbumChange(Call& call, const Value& reply)
{
    Album album(call.player(), call.now());
    if (reply["day_flag"] || album.record["told"].text() != albumStateOf(album)) tellAlbum(call, reply);
}

void tellUnlock(Call& call, const Value& reply)
{
    // Only a level-up in the batch's first result can tell the album, and the block goes into that
    // result, not into the outer reply.
    if (Value result = reply["list"][1]; result["levelup"]) tellAlbumChange(call, result);
}

const Addition albumAdditions[] = {
    {"login", tellAlbum}, {"keepalive", tellAlbumChange}, {"batch_spin", tellUnlock}};

// --- Commands ---

Value consumeWildCard(Call& call)
{
    Album album(call.player(), call.now());
    int set_idx = CollectionConfig::convertSetId(call.fields["set_id"]);
    int64_t index = call.fields["index"].integer();
    if (album.record["wild_stock"].empty()) return call.refuse("no_wild_card");
    if (set_idx < 1 || set_idx > album.unlockedSets() || index < 1 ||
        index > CollectionConfig::CARD_COUNT_EACH_SET)
        return call.refuse("no_such_card");
    CardInfo card{set_idx, static_cast<int>(index)};
    // Has to come before the wild card is removed, so that a refusal costs nothing.
    if (album.copiesOf(card) > 0) return call.refuse("card_owned");

    album.record["wild_stock"].removeItem(1);
    Achievements::count(call.player(), "wild_cards");
    Value reply = Value::table();
    album.receive(card, reply);
    album.tell(reply);
    return reply;
}

Value exchangeGift(Call& call)
{
    Album album(call.player(), call.now());
    if (album.record["exc_count"].number() < 1) return call.refuse("no_gift");
    album.record.set("exc_count", album.record["exc_count"].number() - 1);
    // While `next_cards` has entries, a wild outcome falls through to a pack. With it empty the
    // odds are 10% wild, 22.5% golden and 67.5% normal; otherwise they are 25% golden and 75%
    // normal.
    if (call.random().chance(kWildInGift) && album.record["next_cards"].empty())
        return call.grant({{"cash", kGiftCash}, {"wild_card", 1}});
    PackKind kind = call.random().chance(kGoldenInGift) ? PackKind::Golden : PackKind::Normal;
    return call.grant({{"cash", kGiftCash}, {"card", Value::list({0, kind})}});
}

Value collectStoredPacks(Call& call)
{
    Album album(call.player(), call.now());
    // Taken before the field is cleared, since the grant below still reads the counts from it.
    Value stored = album.record["store_card"];
    if (!album.isUnlocked()) return call.refuse("locked");
    if (!stored) return call.refuse("no_packs");
    album.record.set("store_card", {});
    auto packs = [&](PackKind kind) { return Value::list({kind, stored[static_cast<int>(kind)].number()}); };
    return call.grant({{"card_pack", Value::list({packs(PackKind::Normal), packs(PackKind::Golden)})},
                       {"wild_card", stored[static_cast<int>(PackKind::Wild)]}});
}

Value buyStoreProduct(Call& call)
{
    Album album(call.player(), call.now());
    Value row = album.pointStore()[call.fields["index"].number()];
    int64_t num = call.fields["num"].integer(1);
    if (!row || num < 1 || num > CollectionConfig::kMostBoughtAtOnce) return call.refuse("no_product");
    // Three of a product at 200 points need 600, so a player with 500 would be left with -100 and
    // is refused with the points untouched.
    int64_t left = album.record["store_points"].integer() - row[1].integer() * num;
    if (left < 0) return call.refuse("not_enough_points");
    album.record.set("store_points", left);

    Value prize = Value::table();
    for (const auto& [key, value] : row[2].fields()) {
        // A card prize becomes one pack entry of its kind and the number bought. Other prizes are
        // multiplied: 50 chips bought 3 times are 150.
        if (key == "card")
            prize.set("card_pack", Value::list({Value::list({value[2], num})}));
        else
            prize.set(key, value.number() * static_cast<double>(num));
    }
    Value reply = call.grant(prize);
    album.tell(reply);
    return reply;
}

const Command albumCommands[] = {{"consume_wild_card", consumeWildCard, Command::Grants},
                                 {"exchange_extra_card_prize", exchangeGift, Command::Grants},
                                 {"collect_store_card", collectStoredPacks, Command::Grants},
                                 {"buy_card_store_product", buyStoreProduct, Command::Grants}};

// clang-format off
const Guide albumGuides[] = {
    {"card", [](Call& call, int64_t step, const Value&) { call.player().of(Album::kBlock).set("guide", step); }},
    {"card_extra", [](Call& call, int64_t step, const Value&) { call.player().of(Album::kBlock).set("guide_extra", step); }},
    {"card_wild", [](Call& call, int64_t step, const Value&) { call.player().of(Album::kBlock).set("guide_wild", step); }},
};
// clang-format on

} // namespace
