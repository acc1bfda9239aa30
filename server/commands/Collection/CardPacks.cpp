#include "server/Rewards.h"
#include "server/commands/Collection/Album.h"

namespace {

/// Adds to a list of counts by PackKind.
void countPacks(const Value& owner, const char* list, PackKind kind, int64_t count)
{
    if (!owner[list]) owner.set(list, Value::list({0, 0}));
    int place = static_cast<int>(kind);
    owner[list].set(place, owner[list][place].integer() + count);
}

/// While the collection is locked, packs are stored unopened.
void bookPacks(Call& call, PackKind kind, int64_t count, const Value& reply)
{
    if (count <= 0) return;
    Album album(call.player(), call.now());
    if (!album.isUnlocked()) {
        countPacks(album.record, "store_card", kind, count);
        if (kind == PackKind::Wild)
            reply.set("new_store_card_wild", count);
        else
            countPacks(reply, "new_store_card", kind, count);
    } else if (kind == PackKind::Wild) {
        for (int64_t card = 0; card < count; ++card) album.addWildCard();
        reply.set("delta_wild_card", count);
    } else {
        for (int64_t pack = 0; pack < count; ++pack)
            album.receive(album.draw(kind, call.random()), reply, kind);
    }
    album.tell(reply);
}

PackKind packOfTier(const Value& tier)
{
    return tier.number() > 1 ? PackKind::Golden : PackKind::Normal;
}

/// [0, tier]
void bookOnePack(Call& call, const Value& pack, const Value& reply)
{
    bookPacks(call, packOfTier(pack[2]), 1, reply);
}

void bookPackList(Call& call, const Value& packs, const Value& reply)
{
    for (const Value& pack : packs.list()) bookOnePack(call, pack, reply);
}

/// A list of [tier, count].
void bookPackCounts(Call& call, const Value& pairs, const Value& reply)
{
    for (const Value& pair : pairs.list()) bookPacks(call, packOfTier(pair[1]), pair[2].integer(), reply);
}

void bookWildCards(Call& call, const Value& count, const Value& reply)
{
    bookPacks(call, PackKind::Wild, count.integer(), reply);
}

/// Every second level from 4 on brings packs, and every fifth from 21 on. A beginner gets more, and so his
/// first set by about level 20.
int normalPacksOfLevel(int64_t level)
{
    constexpr int64_t kLastOfBeginner = 20;
    if (level < 4 || level % (level <= kLastOfBeginner ? 2 : 5) != 0) return 0;
    if (level > 4 && level <= kLastOfBeginner) return 3;
    return level % 10 == 0 ? 2 : 1;
}

/// Every tenth level adds a golden pack. They all wait with the stored packs, which the client opens when the
/// spin is over.
void giveLevelUpPacks(Call& call, const Value& reply)
{
    Value result = reply["list"][1];
    if (!result["levelup"]) return;
    Album album(call.player(), call.now());
    int64_t level = call.player().level;
    for (int64_t passed = level - result["levelup"][1]["levels_gained"].integer(1) + 1; passed <= level;
         ++passed) {
        int packs = normalPacksOfLevel(passed);
        if (packs == 0) continue;
        countPacks(album.record, "store_card", PackKind::Normal, packs);
        countPacks(album.record, "store_card", PackKind::Golden, passed % 10 == 0);
    }
    album.tell(result);
}

const Addition packsAtLevelUp("batch_spin", giveLevelUpPacks);
const Grant cardGrants[] = {{"card", bookOnePack},
                            {"card_list", bookPackList},
                            {"card_pack", bookPackCounts},
                            {"wild_card", bookWildCards}};

} // namespace
