/*
 * Draws and books a player's cards, pays for completed sets and tasks, and describes the
 * collection for the client. The constructor fills gaps in the stored record and brings it up to
 * date, so the other methods can rely on its tables. A card goes from draw() to receive(), which
 * changes copies, points and counters, pays what the card completes and writes its fields into the
 * reply. The record is the player's own stored table, so changes to it need no separate saving
 * step here.
 */
#include "server/commands/Collection/Album.h"

#include "engine/core/StoredTime.h"
#include "server/Achievements.h"
#include "server/Days.h"
#include "server/Income.h"
#include "server/Levels.h"

#include <algorithm>
#include <cmath>

namespace {

/// The client's `wt_multi`: the factor on the dollars of a set and of the season's task.
constexpr double kPrizeFactor = 0.12;

constexpr int kMostCopies = 3; // further ones only give points
constexpr int kNormalPoints = 2, kGoldenPoints = 5;
constexpr int64_t kWildLife = 14 * Days::kSeconds;

// Applies to packs that are not golden; a golden pack skips this chance.
constexpr double kGoldenInNormalPack = 0.1;
/// The share of packs that hold a missing card for sure: one of the first so many, which is what a set has
/// of each kind, so that sets are completed one after the other.
constexpr double kSurelyNew = 0.55;
constexpr size_t kFirstMissingNormal = 6, kFirstMissingGolden = 2;
constexpr int kBeginnersCards = 4; // a player's first cards are all new

Value albumRecordOf(Player& player, int64_t now)
{
    Value record = player.of(Album::kBlock);
    for (const char* table : {"album", "wild_stock", "task"})
        if (!record[table].isTable()) record.set(table, Value::table());
    // addPoints() compares with this target, and a missing one would count as 0 and be reached at
    // once.
    if (!record["exc_target"]) record.set("exc_target", CollectionConfig::exchangeTarget.front());
    // The season and the life of new wild cards are counted from this time, which is never earlier
    // than now.
    record.set("latest_time", std::max(now, storedTime(record["latest_time"].integer(), now)));
    return record;
}

Value rowWithoutCards()
{
    Value row = Value::table();
    for (int card = 1; card <= CollectionConfig::CARD_COUNT_EACH_SET; ++card) row.add(0);
    return row;
}

/// The first card lies in the reply itself. With a second one, both move into a list.
void addCardResult(const Value& reply, const Value& result)
{
    if (reply["new_card"]) {
        Value first = Value::table();
        for (const char* field :
             {"new_card", "delta_extra_points", "is_overflow", "card_set_win", "pack_kind"}) {
            first.set(field, reply[field]);
            // An empty value takes the field out. If `new_card` stayed, a third card would come
            // here again and replace the list with a new one.
            reply.set(field, {});
        }
        reply.set("card_list_res", Value::list({first}));
    }
    if (reply["card_list_res"]) return reply["card_list_res"].add(result);
    for (const auto& [field, value] : result.fields()) reply.set(field, value);
}

} // namespace

// The record must be made before the season, which reads its `latest_time`. Both use the
// parameters, since player_ and now_ are declared later and are not yet set at this point.
Album::Album(Player& player, int64_t now)
    : record(albumRecordOf(player, now)), season(record["latest_time"].integer()), player_(player), now_(now)
{
    catchUp();
}

void Album::catchUp()
{
    // New wild cards are added at the end, so the loop looks at the first entry and stops at one
    // that still lasts.
    Value wild = record["wild_stock"];
    while (wild.length() > 0 && wild[1].integer() <= now_) wild.removeItem(1);
    // Compared before the day is overwritten below. Any other day resets the count, also an
    // earlier one.
    if (record["day"].integer() != Days::of(now_)) record.set("daily", 0);
    record.set("day", Days::of(now_));
    if (task().isOutdated()) task().begin(missing());
    if (!hasStore()) return;
    // What was gathered for gifts is not lost when the store replaces them.
    increase("store_points",
             record["exc_points"].number() + record["exc_count"].number() * record["exc_target"].number());
    // Without these zeros, the next Album made for the player would add the same points again. For
    // example, 30 points and 2 gifts at a target of 100 become 30 + 2 * 100 = 230 store points,
    // once.
    record.set("exc_points", 0);
    record.set("exc_count", 0);
}

void Album::increase(const char* field, double amount)
{
    record.set(field, record[field].number() + amount);
}

// --- Cards ---

int Album::unlockedSets() const
{
    // One line of sets is open from the start, and each further kCardsToUnlockLine different cards
    // open another. Duplicates do not help, as `collect_count` leaves them out.
    auto lines =
        static_cast<int>(1 + record["collect_count"].integer() / CollectionConfig::kCardsToUnlockLine);
    return std::min(season.setCount(), lines * CollectionConfig::SET_COUNT_EACH_LINE);
}

int Album::copiesOf(CardInfo card) const
{
    return static_cast<int>(
        record["album"][CollectionConfig::convertSetIdx(card.set_idx)][card.card_idx].integer());
}

// The counter must change before the row does, because copiesOf() still has to give the old
// number. Going from 0 to 1 copies adds 1, from 2 to 3 adds 0, and from 1 to 0 takes 1 away.
void Album::setCopies(CardInfo card, int copies)
{
    increase("collect_count", (copies > 0) - (copiesOf(card) > 0));
    std::string id = CollectionConfig::convertSetIdx(card.set_idx);
    if (!record["album"][id]) record["album"].set(id, rowWithoutCards());
    record["album"][id].set(card.card_idx, copies);
}

bool Album::isComplete(int set_idx) const
{
    for (int card = 1; card <= CollectionConfig::CARD_COUNT_EACH_SET; ++card)
        if (copiesOf({set_idx, card}) == 0) return false;
    return true;
}

// Counts over all sets of the season, also those that are not yet open to the player.
CardTask::Missing Album::missing() const
{
    CardTask::Missing missing;
    for (int set = season.setCount(); set >= 1; --set)
        for (CardInfo card{set, 1}; card.card_idx <= CollectionConfig::CARD_COUNT_EACH_SET; ++card.card_idx)
            (card.isGolden() ? missing.golden : missing.normal) += copiesOf(card) == 0;
    return missing;
}

CardInfo Album::draw(PackKind kind, Random& random)
{
    // A prepared card is used up here, and overrides both the pack's kind and the open sets.
    if (Value next = record["next_cards"][1]) {
        record["next_cards"].removeItem(1);
        return {CollectionConfig::convertSetId(next[1]), static_cast<int>(next[2].integer())};
    }
    bool isGolden = kind == PackKind::Golden || random.chance(kGoldenInNormalPack);
    size_t most = isGolden ? kFirstMissingGolden : kFirstMissingNormal;
    std::vector<CardInfo> all, firstMissing;
    for (int set = 1, last = unlockedSets(); set <= last; ++set)
        for (CardInfo card{set, 1}; card.card_idx <= CollectionConfig::CARD_COUNT_EACH_SET; ++card.card_idx) {
            if (card.isGolden() != isGolden) continue;
            all.push_back(card);
            // Sets are walked in ascending order, so these are the missing cards of the lowest
            // sets.
            if (firstMissing.size() < most && copiesOf(card) == 0) firstMissing.push_back(card);
        }
    // With 10 different cards, a golden pack takes one of the first two missing golden cards with
    // chance 0.55. Otherwise it takes any golden card of the open sets, which may also be a
    // missing one. If none is missing, the full pool serves both cases.
    bool isNew = record["collect_count"].integer() < kBeginnersCards || random.chance(kSurelyNew);
    const auto& pool = isNew && !firstMissing.empty() ? firstMissing : all;
    return pool[static_cast<size_t>(random.whole(0, std::ssize(pool) - 1))];
}

void Album::receive(CardInfo card, const Value& reply, std::optional<PackKind> pack)
{
    std::string id = CollectionConfig::convertSetIdx(card.set_idx);
    int before = copiesOf(card);
    int points = before == 0 ? 0 : card.isGolden() ? kGoldenPoints : kNormalPoints;
    // 2 copies become 3, and 3 stay 3. The outer maximum keeps a higher number that setCopies()
    // stored, so 5 stay 5.
    setCopies(card, std::max(before, std::min(before + 1, kMostCopies)));
    addPoints(points);
    increase("daily", 1);
    Achievements::count(player_, "cards");
    Achievements::reach(player_, "cards_in_a_day", record["daily"].number());
    if (card.isGolden()) Achievements::count(player_, "golden_cards");

    Value result{{"new_card", Value::list({id, card.card_idx})},
                 {"delta_extra_points", points},
                 {"is_overflow", before >= kMostCopies}};
    if (pack) result.set("pack_kind", static_cast<int>(*pack));
    // Only a first copy can complete a set, so a duplicate in a full set pays nothing.
    if (before == 0 && isComplete(card.set_idx)) {
        result.set("card_set_win", Value::list({id}));
        pay(CollectionConfig::kSetCash);
        Achievements::count(player_, "card_sets");
    }
    // Comes after setCopies(), so that missing() no longer counts this card.
    if (before == 0) countForTask(card.isGolden(), reply);
    addCardResult(reply, result);
}

void Album::countForTask(bool isGolden, const Value& reply)
{
    int64_t frame = task().frame();
    double cash = task().count(isGolden, missing());
    if (cash <= 0) return;
    if (!reply[kBlock]) reply.set(kBlock, Value::table());
    // Several cards in one reply may each finish a task, so their coins are summed. `won` stays
    // shared with the reply, which is how the frame set at the end still gets into it.
    Value earlier = reply[kBlock]["card_task_win"], won{{"win", earlier["win"].number() + pay(cash)}};
    reply[kBlock].set("card_task_win", won);
    // 0 stands for no frame, and one that the player already has is neither added nor told.
    if (frame == 0 || player_.data["frame_list"].placeOf(frame) > 0) return;
    player_.of("frame_list").add(frame);
    reply.set("frame_list", player_.of("frame_list"));
    won.set("frame", frame);
}

// At 1,000,000 coins to the dollar, a prize of 5 pays 5 * 0.12 * 1,000,000 = 600,000 coins.
double Album::pay(double cash)
{
    double coins = std::round(cash * kPrizeFactor * Levels::oneDollarCoins(player_));
    player_.coins += coins;
    Income::note(player_, "Collection", coins);
    return coins;
}

void Album::addWildCard()
{
    record["wild_stock"].add(record["latest_time"].integer() + kWildLife);
}

void Album::addPoints(int points)
{
    if (hasStore()) return increase("store_points", points);
    increase("exc_points", points);
    // What exceeds the target counts towards the next one: 98 points of 100 and 5 more give one
    // gift and leave 3. It is a loop because the rest may reach the next target too.
    while (record["exc_points"].number() >= record["exc_target"].number()) {
        auto target = static_cast<int>(record["exc_target"].integer());
        increase("exc_points", -target);
        increase("exc_count", 1);
        record.set("exc_target", CollectionConfig::getNextGiftTarget(target));
    }
}

// --- For the client ---

Value Album::pointStore() const
{
    if (!hasStore()) return Value::table();
    auto row = [](int price, const Value& prize) { return Value::list({price, prize}); };
    // The second item is what bookOnePack() reads as the tier when the prize is booked.
    auto pack = [](PackKind kind) { return Value{{"card", Value::list({0, kind})}}; };
    return Value::list({row(15, pack(PackKind::Normal)), row(30, {{"chips", 100}}), row(40, {{"cash", 1}}),
                        row(60, pack(PackKind::Golden)), row(150, {{"cash", 5}}),
                        row(300, {{"wild_card", 1}})});
}

Value Album::block() const
{
    Value block{{"season_num", season.number()},
                {"next_season_ts", season.end()},
                {"wt_multi", kPrizeFactor},
                {"store_card", record["store_card"].deepCopy()}};
    if (!isUnlocked()) return block;

    Value album = Value::table();
    for (int set = 1, last = season.setCount(); set <= last; ++set) {
        std::string id = CollectionConfig::convertSetIdx(set);
        // The client gets a row for each set of the season, while the record stays without the
        // empty ones. Copies keep the reply apart from later changes to the record.
        album.set(id, record["album"][id] ? record["album"][id].deepCopy() : rowWithoutCards());
    }
    block.set("album", album);
    block.set("open_info", season.openInfo());
    block.set("task_info", task().info());
    block.set("wild_stock", record["wild_stock"].deepCopy());
    block.set("point_store", pointStore());
    for (const char* count : {"collect_count", "exc_points", "exc_target", "exc_count", "store_points",
                              "daily", "guide", "guide_extra", "guide_wild"})
        block.set(count, record[count].number());
    return block;
}

void Album::tell(const Value& reply) const
{
    // Must be read first, since the fresh block replaces the one in which countForTask() left it.
    Value taskWin = reply[kBlock]["card_task_win"];
    reply.set(kBlock, block());
    reply[kBlock].set("card_task_win", taskWin);
}
