/*
 * Answers the commands of the achievement screen: showing it, collecting prizes, spending tokens,
 * choosing favourites and taking the client's reports. Each handler puts an AchievementLedger over
 * the player's data, refuses what does not hold, and only then changes the stored block. Prizes go
 * through call.grant, and the Grant entries at the end book tokens and experience into that same
 * block. Replies carry the whole block, told after the changes so that it shows them.
 */
#include "server/Achievements.h"
#include "server/Days.h"
#include "server/Guides.h"
#include "server/Rewards.h"
#include "server/commands/Achievement/AchievementLedger.h"
#include "server/commands/Store/StorePacks.h"

namespace {

// The ledger writes into the table that `reply` refers to, so the value returned already holds the
// block.
Value withAchievements(Call& call, const Value& reply)
{
    AchievementLedger(call.player()).tell(reply);
    return reply;
}

/// `open` is for the main screen. It gets the news too, which the client announces if the screen never opens.
Value getAchievementInfo(Call& call)
{
    Value reply = Value::table();
    // News is forgotten once told, so it is added only when asked for. tellNews writes the block
    // only if there is news, which is why the block is told below in any case.
    if (call.fields["open"] == 1) AchievementLedger(call.player()).tellNews(reply);
    return withAchievements(call, reply);
}

// --- Collecting ---

void bookAchievementAmount(Call& call, const char* field, const char* delta, const Value& amount,
                           const Value& reply)
{
    // Both sums add to what is there, as a reply may be booked to more than once: with 100 tokens,
    // grants of 20 and 5 leave 125 and a delta of 25.
    Value block = AchievementLedger(call.player()).getAchievementData();
    block.set(field, block[field].number() + amount.number());
    reply.set(delta, reply[delta].number() + amount.number());
    withAchievements(call, reply);
}

void bookAchievementTokens(Call& call, const Value& amount, const Value& reply)
{
    bookAchievementAmount(call, "token", "delta_ach_token", amount, reply);
}

/// Raises the private level as far as the prize's experience will take it, and adds those levels' rewards.
void raisePrivateLevel(const AchievementLedger& ledger, const Value& prize)
{
    const AchievementDefinitions& definitions = ledger.definitions();
    for (int next = ledger.getPrivateLevelData() + 1; next <= definitions.privateLevelCount(); ++next) {
        const PrivateLevel& level = definitions.privateLevel(next);
        // The stored total does not include the prize yet, as call.grant books it later. With 90
        // stored, 30 in the prize and levels at 100 and 150, the sum of 120 reaches the first and
        // stops at the second.
        if (ledger.getTotalExp() + prize["ach_exp"].number() < level.total_points) return;
        ledger.getAchievementData().set("collected", next);
        // The rewards join the prize, so the caller must grant it after this and not before.
        prize.set("cash", prize["cash"].number() + level.coin);
        prize.set("ach_token", prize["ach_token"].number() + level.token);
    }
}

/// {ach_key, level}. Without a `level`, the next one is collected.
Value collectAchievement(Call& call)
{
    AchievementLedger ledger(call.player());
    auto key = AchievementKey::parse(call.fields["ach_key"].text());
    auto item = key ? ledger.getState(*key) : std::nullopt;
    if (!ledger.isOpen()) return call.refuse("locked");
    // A level that is sent must be the current one, so a late or repeated request cannot collect a
    // different level. A missing one falls back to the current level and passes.
    if (!item || item->state != AchievementStage::Collectable ||
        call.fields["level"].integer(item->cur_level) != item->cur_level)
        return call.refuse("not_reached");

    // `item` is a copy of the state from before this mark, so the lines below still read the level
    // that is being paid.
    ledger.markCollected(*item);
    ledger.forgetNews(); // the main screen is open, and shows it
    Value prize{{"ach_token", item->level().token}, {"ach_exp", item->level().exp}};
    // The title comes with the last level only, and only where the achievement has one.
    if (item->definition->title_id > 0 && item->cur_level == item->definition->levelCount())
        prize.set("title", item->definition->title_id);
    raisePrivateLevel(ledger, prize);
    Value reply = call.grant(prize);
    if (prize["cash"]) StorePacks::tell(call, reply); // the store's bonus has grown
    return reply;
}

// --- The token store ---

/// The descriptor of so many of a catalogue item.
Value timesOver(const MarketItem& item, int64_t count)
{
    Value prize = Value::table();
    for (const auto& [kind, one] : item.descriptor().fields()) {
        // Cards and stamps carry their count inside a list, where a plain product would not do: a
        // stamp entry {7, 2} taken three times becomes {7, 6}. The other kinds are numbers, so 500
        // taken three times is 1500.
        if (kind == "card")
            prize.set("card_pack", Value::list({Value::list({one[2], count})}));
        else if (kind == "stamp_list")
            prize.set(kind, Value::list({Value::list({one[1][1], one[1][2].integer() * count})}));
        else
            prize.set(kind, one.number() * static_cast<double>(count));
    }
    return prize;
}

/// A begun day counts as free, so a boost may end a little after the twentieth.
bool exceedsBoostCap(const Call& call, const Value& prize)
{
    // A boost that has ended counts as none left. With a cap of 20, a boost with 19.5 days to go
    // counts as 19, so one more day is allowed and two are not.
    int64_t left = std::max<int64_t>(0, call.player().data["vip"]["vboost_end"].integer() - call.now());
    return prize["vboost"] && left / Days::kSeconds + prize["vboost"].integer() > MarketItem::kMostBoostDays;
}

/// {index, count}, or one of {avatar}, {frame}, {background}.
Value redeemInMarket(Call& call)
{
    AchievementLedger ledger(call.player());
    const auto& market = ledger.definitions().market();
    auto item = std::ranges::find_if(market, [&](const MarketItem& offered) {
        // The item names the field it is asked for by, so an index sent as {frame} cannot match an
        // avatar. Items whose time is still to come are not found either.
        return call.fields[offered.field()] == offered.index && offered.time <= call.now();
    });
    if (!ledger.isOpen()) return call.refuse("locked");
    if (item == market.end()) return call.refuse("no_item");
    const char* owned = item->ownedList();
    if (owned && call.player().data[owned].placeOf(item->index) > 0) return call.refuse("owned");
    // Things that are owned once are sold singly, whatever count is sent.
    int64_t count = owned ? 1 : call.fields["count"].integer(1);
    // Must come before the price is worked out: a negative count would add tokens, and a huge one
    // could overflow the product.
    if (count < 1 || count > MarketItem::kMostAtOnce) return call.refuse("wrong_count");
    int64_t left = ledger.getToken() - item->price * count;
    if (left < 0) return call.refuse("not_enough_tokens");
    Value prize = owned ? item->descriptor() : timesOver(*item, count);
    if (exceedsBoostCap(call, prize)) return call.refuse("boost_cap");

    // Paid before the grant. `left` was worked out earlier, so setting it afterwards would wipe
    // out tokens that the grant books, and the block in the reply would show the old sum.
    ledger.getAchievementData().set("token", left);
    return withAchievements(call, call.grant(prize));
}

// --- Favourites, and what the client reports ---

bool hasEarned(const AchievementLedger& ledger, const FavouriteKey& seal)
{
    // A theme's seal is looked up by its task, which is the seal's level; other achievements have
    // one state for all levels, under task 0.
    auto item = ledger.getState({seal.id, seal.id.isTheme() ? seal.level : 0});
    return item && item->sealLevel() >= seal.level;
}

/// {favourite}. A slot stays empty unless it is open and gets an earned seal that no earlier slot has.
Value editFavourites(Call& call)
{
    AchievementLedger ledger(call.player());
    if (!call.fields["favourite"].isTable()) return call.refuse("no_list");
    Value list = Value::table();
    int filled = 0;
    for (int slot = 1; slot <= AchievementDefinitions::kFavouriteSlots; ++slot) {
        auto seal = FavouriteKey::parse(call.fields["favourite"][slot].text());
        // The list so far is searched, so the first of two equal seals wins: A, A, B becomes A,
        // "", B, with 2 filled. The empty text keeps later seals in their own slots.
        bool isKept = seal && hasEarned(ledger, *seal) && list.placeOf(seal->text()) == 0 &&
                      ledger.getPrivateLevelData() >= ledger.getFavouriteUnlockLevel(slot);
        list.add(isKept ? seal->text() : "");
        filled += isKept;
    }
    ledger.getAchievementData().set("favourite", list);
    // The deed keeps its highest value, so emptying slots later takes nothing back.
    Achievements::reach(call.player(), "favourites", filled);
    return withAchievements(call, Value::table());
}

/// {ach_key}. It is not answered.
Value takeReport(Call& call)
{
    AchievementLedger ledger(call.player());
    auto key = AchievementKey::parse(call.fields["ach_key"].text());
    auto item = key ? ledger.getState(*key) : std::nullopt;
    // Only achievements that count "reported" listen to the client; progress on the others comes
    // from what the server has seen.
    if (item && item->level().counts == "reported" && !ledger.notes()["is_off"]) ledger.setProgress(*item, 1);
    return {};
}

// The two commands marked Grants are those that call call.grant.
const Command achievementCommands[] = {
    {"get_achievement_info", getAchievementInfo},
    {"collect_achievement_prize", collectAchievement, Command::Grants},
    {"redeem_achievement_market", redeemInMarket, Command::Grants},
    {"edit_favourite_achievement", editFavourites},
    {"update_simple_achievement", takeReport},
};
// Both names of the tokens are booked alike, into `token` and `delta_ach_token`.
const Grant achievementGrants[] = {{"ach_token", bookAchievementTokens},
                                   {"achievementToken", bookAchievementTokens},
                                   {"ach_exp", [](Call& call, const Value& amount, const Value& reply) {
                                        bookAchievementAmount(call, "total_exp", "delta_ach_exp", amount,
                                                              reply);
                                    }}};
// The step is only stored here; the client gets it back as `guide` whenever the block is told.
const Guide achievementGuide("achievement", [](Call& call, int64_t step, const Value&) {
    AchievementLedger(call.player()).getAchievementData().set("guide", step);
});

} // namespace
