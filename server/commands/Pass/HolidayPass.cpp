// The rules of all holiday passes. The state of one:
//
//   level, token, total_token    the level reached, the tokens towards the next, and all tokens
//   level_up_token               what each level needs
//   free_prize, free_flag        each level's reward, and 1 once it is collected; the same for pro and deluxe
//   purchase_flag                [pro, deluxe]: 1 once the track is bought
//   holiday_pass                 the offers [pro, deluxe, both], also those that are no longer for sale
//   piggy, max_piggy             the coin box and its capacity, in cash
//   piggy_level                  how often it has grown: by piggy_level_up_coins, for piggy_up_token tokens

#include "server/commands/Pass/HolidayPass.h"

#include "rules/Pass/HolidayPassRows.h"
#include "server/Achievements.h"
#include "server/EventRules.h"
#include "server/Levels.h"
#include "server/Product.h"
#include "server/Rewards.h"
#include "server/commands/HolidayShop/HolidayShop.h"
#include "server/commands/Pass/PassMail.h"
#include "server/commands/Pass/PassRanking.h"

#include <algorithm>
#include <cmath>
#include <tuple>

namespace {

// Tracks and offers are numbered apart: pro is track 2 but offer 1. `purchase_flag` has no entry
// for the free track, so a track's slot there is its number less one.
constexpr int kFreeTrack = 1, kProTrack = 2, kDeluxeTrack = 3;
constexpr int kProOffer = 1, kDeluxeOffer = 2, kBothOffer = 3;
constexpr double kProPrice = 4.99, kDeluxePrice = 9.99, kBothPrice = 12.99;
constexpr double kPro = packCash(kProPrice), kDeluxe = packCash(kDeluxePrice); // what a track holds is more
constexpr double kBuyAllTokens = 300, kPassLeaderScore = 14'000;
constexpr double kPassTrialTokens = 1300; // rewards wait, and the leaderboard is open

// The unit of `amount` goes with the kind: cash is turned into coins only when the reward is
// merged into a sum, chips and wild cards are plain counts.
struct PassReward {
    enum Kind { Cash, Chips, Card, Wild } kind;
    double amount; // of a card: 1 normal, 2 golden
};
// `tokens` is the step from the level before, not a running total. The steps 100, 100, 150 put
// level 3 at 350 tokens, and all rows together come to 4600.
struct PassLevel {
    double tokens;
    PassReward free, pro, deluxe;
};

using enum PassReward::Kind;
// clang-format off
constexpr PassLevel kPassLevels[HolidayPassRows::kLevels] = {
    {100, {Cash, 0.1},  {Cash, 0.08 * kPro}, {Cash, 0.06 * kDeluxe}},
    {100, {Chips, 20},  {Chips, 60},         {Card, 2}},
    {150, {Cash, 0.15}, {Card, 1},           {Chips, 150}},
    {150, {Card, 1},    {Cash, 0.1 * kPro},  {Cash, 0.08 * kDeluxe}},
    {200, {Cash, 0.2},  {Chips, 100},        {Card, 1}},
    {200, {Chips, 30},  {Card, 1},           {Chips, 250}},
    {250, {Cash, 0.25}, {Cash, 0.14 * kPro}, {Cash, 0.12 * kDeluxe}},
    {300, {Card, 1},    {Card, 2},           {Wild, 1}},
    {300, {Cash, 0.3},  {Chips, 150},        {Card, 2}},
    {350, {Chips, 40},  {Cash, 0.2 * kPro},  {Cash, 0.2 * kDeluxe}},
    {400, {Cash, 0.4},  {Card, 2},           {Chips, 400}},
    {450, {Card, 1},    {Chips, 200},        {Cash, 0.26 * kDeluxe}},
    {500, {Chips, 60},  {Cash, 0.3 * kPro},  {Wild, 1}},
    {550, {Card, 2},    {Wild, 1},           {Card, 2}},
    {600, {Cash, 1},    {Cash, 0.6 * kPro},  {Cash, 0.6 * kDeluxe}},
};
// clang-format on

/// Beside a holiday shop, the chips of every second level are its tokens.
Value describePassReward(const PassReward& reward, bool paysShopTokens)
{
    // PassMail::add divides by the same factor, so an uncollected reward turns back into the chips
    // of the table.
    if (reward.kind == Chips && paysShopTokens)
        return {{"store", reward.amount * HolidayShop::kTokensPerChip}};
    // The pair becomes one item of `card_list` when PassMail::merge adds it to a sum.
    if (reward.kind == Card) return {{"card", Value::list({0, reward.amount})}};
    return {{reward.kind == Cash ? "cash" : reward.kind == Chips ? "chips" : "wild_card", reward.amount}};
}

// Gives names such as `pro_flag`. Every number but 1 and 2 ends up as deluxe, so a track from a
// request must have its range checked before.
std::string trackField(int64_t track, const char* suffix)
{
    return (track == kFreeTrack ? "free" : track == kProTrack ? "pro" : "deluxe") + std::string(suffix);
}

bool hasPassTrack(const Value& state, int64_t track)
{
    return track == kFreeTrack || state["purchase_flag"][Value(track - 1)] == 1;
}

// The offer for both tracks and the Grant of PassLines must use the same key, or the tokens bought
// would not reach the pass. Id 7 gives "7_token".
std::string passTokenKey(int id)
{
    return std::to_string(id) + "_token";
}

// --- Purchases ---

std::vector<Offer> allPassOffers(int id)
{
    // Multiplied by the pack cash of its own price, kBothPacks comes to 0.1 * (kPro + kDeluxe), as
    // much as the two single offers together, though the price is lower.
    constexpr double kPacks = 0.1, kBothPacks = kPacks * (kPro + kDeluxe) / packCash(kBothPrice);
    return {coinOffer(kProOffer, kProPrice, kPacks), coinOffer(kDeluxeOffer, kDeluxePrice, kPacks),
            coinOffer(kBothOffer, kBothPrice, kBothPacks, {{passTokenKey(id), kBuyAllTokens}})};
}

// The offer for both goes as soon as either track is bought. After pro, only deluxe is left; after
// deluxe, only pro; without a running pass, none.
std::vector<Offer> openPassOffers(Call& call, int id)
{
    Value state = call.activity(id);
    std::vector<Offer> offers = allPassOffers(id);
    std::erase_if(offers, [&](const Offer& offer) {
        return !state || (offer.index != kDeluxeOffer && hasPassTrack(state, kProTrack)) ||
               (offer.index != kProOffer && hasPassTrack(state, kDeluxeTrack));
    });
    return offers;
}

// The offer for both passes both tests. Rewards of levels already reached can be collected at
// once, since their flags are still 0 and only the track was lacking.
void unlockPassTracks(const Value& state, int offer)
{
    if (offer != kDeluxeOffer) state["purchase_flag"].set(1, 1);
    if (offer != kProOffer) state["purchase_flag"].set(2, 1);
}

// Describes all three offers, sold or not, because an offer is found by its index: the lines below
// rely on allPassOffers returning them in the order 1, 2, 3.
Value describePassOffers(int id)
{
    Value offers = Value::table();
    for (const Offer& offer : allPassOffers(id))
        offers.add(Product::ofItem(id * int64_t{10'000} + 1)->describe(offer));
    // These two are typed in, not worked out from kPassLevels, so a change of the rewards does not
    // move them.
    offers[kProOffer].set("value", 39); // dollars, with chips and cards
    offers[kDeluxeOffer].set("value", 89);
    offers[kBothOffer].set("buy_all_token", kBuyAllTokens);
    return offers;
}

// --- A run ---

void beginPass(Call& call, const Value& state)
{
    // The loop below only appends, so it needs empty lists; entries of an earlier run would push
    // the new ones out of place.
    for (const char* list : {"level_up_token", "free_flag", "pro_flag", "deluxe_flag"})
        state.set(list, Value::table());
    double rankScore = 0;
    for (const PassLevel& level : kPassLevels) {
        // The length is read before the level is added, so exactly the first kRankLevel steps
        // count. With a rank level of 3 the score would be 100 + 100 + 150 = 350.
        if (state["level_up_token"].length() < HolidayPassRows::kRankLevel) rankScore += level.tokens;
        state["level_up_token"].add(level.tokens);
        for (int track : {kFreeTrack, kProTrack, kDeluxeTrack}) state[trackField(track, "_flag")].add(0);
    }
    // From empty to full the box grows 10 / 0.5 = 20 times, which takes 20 * 200 = 4000 tokens
    // after the last level.
    state.set("max_piggy", 10);
    state.set("piggy_up_token", 200);
    state.set("piggy_level_up_coins", 0.5);
    state.set("purchase_flag", Value::list({0, 0}));
    // Has to follow the lines above, since addTokens reads the level steps and the numbers of the
    // coin box from the state.
    HolidayPass::setTokens(state, 0);
    PassRanking::begin(call, state, {"total_token", rankScore, kPassLeaderScore});
}

// Writes only the offers and the rewards of the levels. Tokens, levels and flags stay as they are.
void pricePass(Call& call, const Value& state, int id)
{
    state.set("holiday_pass", describePassOffers(id));
    bool hasShop = HolidayShop::isOpenUntil(call, state["end_ts"].integer());
    // The members must be listed in the order of the track numbers, as `track` merely counts
    // along. The length of `prizes` is the number of levels before this one, so it is odd at
    // levels 2, 4, 6: there chips may become shop tokens, while the 100 chips of pro level 5 stay
    // chips.
    for (int track = kFreeTrack; auto reward : {&PassLevel::free, &PassLevel::pro, &PassLevel::deluxe}) {
        Value prizes = Value::table();
        for (const PassLevel& level : kPassLevels)
            prizes.add(describePassReward(level.*reward, hasShop && prizes.length() % 2 == 1));
        state.set(trackField(track++, "_prize"), prizes);
    }
}

/// Marks the reward as collected and adds it to the sum, if the player may have it.
void takePassReward(Call& call, const Value& state, int64_t track, int64_t level, const Value& sum)
{
    // The range comes first, because track and level may be straight from the request and
    // trackField would take an unknown track for deluxe.
    if (track < kFreeTrack || track > kDeluxeTrack || !hasPassTrack(state, track)) return;
    Value flags = state[trackField(track, "_flag")];
    if (level > state["level"].integer() || flags[Value(level)] != 0) return;
    // Once this is 1, the test above turns down any further try, so a reward enters a sum only
    // once.
    flags.set(level, 1);
    Achievements::count(call.player(), "pass_rewards");
    PassMail::merge(call, sum, state[trackField(track, "_prize")][Value(level)]);
}

// Can simply try every level of every track, as takePassReward skips those not reached, not bought
// or already collected.
void takeAllPassRewards(Call& call, const Value& state, const Value& sum)
{
    for (int track : {kFreeTrack, kProTrack, kDeluxeTrack})
        for (int level = 1; level <= HolidayPassRows::kLevels; ++level)
            takePassReward(call, state, track, level, sum);
}

/// {id, c_type}: 1 collects the reward of the level `index` on the track `p_type`, 2 all that wait.
Value collectHolidayPass(Call& call)
{
    int id = call.fields["id"].countUpTo(INT32_MAX);
    Value state = call.activity(id), sum = Value::table();
    // The id may belong to an event of another kind. Only a state that pricePass has filled has
    // this field.
    if (!state["holiday_pass"]) return call.refuse("no_activity");
    if (call.fields["c_type"] == 1)
        takePassReward(call, state, call.fields["p_type"].integer(), call.fields["index"].integer(), sum);
    if (call.fields["c_type"] == 2) takeAllPassRewards(call, state, sum);

    // The sum stays empty for an unknown `c_type` as well as for a reward that may not be taken,
    // so both are refused alike.
    Value reply = sum.empty() ? call.refuse("no_reward") : call.grant(sum);
    EventRules::tell(call, id, reply);
    return reply;
}

// Fills the mail with up to three prizes: uncollected rewards, the coin box and the leaderboard
// prize. A prize that would be empty gets no entry.
void endPass(Call& call, const Value& state, const Value& mail)
{
    Value left = Value::table();
    takeAllPassRewards(call, state, left);
    if (!left.empty()) {
        // `left` has been through PassMail::merge already. Its coins and card list pass a second
        // time unchanged, and only shop tokens are still turned into chips.
        PassMail::add(call, mail, "all_pass", left);
        mail.set("purchase_flag", state["purchase_flag"].deepCopy());
    }
    // The box fills for everybody, but is paid out only if at least one track was bought.
    bool hasBought = hasPassTrack(state, kProTrack) || hasPassTrack(state, kDeluxeTrack);
    if (hasBought && state["piggy"].number() > 0)
        PassMail::add(call, mail, "piggy", {{"cash", state["piggy"]}});
    PassRanking::mailPrize(call, state, mail);
}

// --- Tokens ---

void payPassTokens(Call& call, int id, double tokens, const Value& reply)
{
    Value state = call.activity(id);
    if (!state) return;
    HolidayPass::addTokens(state, tokens);
    // With several running passes this is set once for each, to the same amount; it is not their
    // sum.
    reply.set("delta_holiday_pass_token", tokens);
    EventRules::tell(call, id, reply, "activity_data_updated");
}

/// Stakes earn tokens at any bet. They are saved up until there are enough to be worth showing, and all
/// running passes get the same.
void earnPassTokens(Call& call, const Value& reply)
{
    // A stake of 1.3 times the default bet earns 10.4 tokens. The second makes 20.8, of which 20
    // are paid and 0.8 is kept for later.
    constexpr double kTokensAtUsualBet = 8, kLeastPaid = 20;
    std::vector<int> running;
    for (const auto& pass : HolidayPassRows::kAll)
        if (call.player().level >= pass.playerLevel && call.activity(pass.id)) running.push_back(pass.id);
    // Stakes made while no pass runs earn nothing, but what was saved before stays for the next
    // pass.
    if (running.empty()) return;

    // Kept with the player and not in a pass, so the remainder is shared by all passes and
    // outlives each of them.
    Value saved = call.player().of("holiday_pass");
    double earned =
        saved["tokens"].number() + kTokensAtUsualBet * call.stake.paid / Levels::defaultBet(call.player());
    double paid = earned >= kLeastPaid ? std::floor(earned) : 0;
    saved.set("tokens", earned - paid);
    if (paid == 0) return;
    for (int id : running) payPassTokens(call, id, paid, reply["list"][1]);
}

/// The lines of one pass. A template, since hooks are not told which event they serve.
template <int Id>
struct PassLines {
    static void begin(Call& call, const Value& state) { beginPass(call, state); }
    static void price(Call& call, const Value& state) { pricePass(call, state, Id); }
    // On a fresh pass 1300 tokens give level 7, which takes 1150, and leave 150 of the 300 for
    // level 8.
    static void supply(Call&, const Value& state) { HolidayPass::addTokens(state, kPassTrialTokens); }
    static std::vector<Offer> offers(Call& call) { return openPassOffers(call, Id); }
    // Only opens the tracks. The tokens of the offer for both come separately, as a reward that
    // goes through `pay`.
    static void bought(Call& call, Order& order, const Value&)
    {
        unlockPassTracks(call.activity(Id), order.offer.index);
    }
    static void pay(Call& call, const Value& tokens, const Value& reply)
    {
        payPassTokens(call, Id, tokens.number(), reply);
    }

    const EventRules rules{
        Id,
        {.begin = begin, .price = price, .end = endPass, .supply = supply, .collectMail = PassMail::collect},
        CodePlace::current()};
    const Product product{"holiday_pass", Id, {offers, bought}};
    const Grant grant{passTokenKey(Id).c_str(), pay};
};

// Makes one PassLines for each row of kAll, so a new row is all that a further pass needs here.
// The tuple is built directly in the constant below, without copying or moving its members.
template <size_t... Rows>
std::tuple<PassLines<HolidayPassRows::kAll[Rows].id>...> linesOfPasses(std::index_sequence<Rows...>)
{
    return {};
}

const auto holidayPassLines = linesOfPasses(std::make_index_sequence<std::size(HolidayPassRows::kAll)>());
const Command collectHolidayPassCommand("collect_holiday_pass", collectHolidayPass, Command::Grants);
const Addition passTokensAtSpin("batch_spin", earnPassTokens);

} // namespace

// Starts from zero and counts again, so the result does not depend on earlier progress. The flags
// of collected rewards are left alone.
void HolidayPass::setTokens(const Value& state, double tokens)
{
    for (const char* count : {"level", "token", "total_token", "piggy", "piggy_level"}) state.set(count, 0);
    addTokens(state, tokens);
}

// Spends the tokens step by step. On a fresh pass 230 tokens pay for two levels at 100 each:
// `level` is 2, `token` 30 and `total_token` 230.
void HolidayPass::addTokens(const Value& state, double tokens)
{
    // Never reduced by levels or the box, and still growing when both are full, since the
    // leaderboard uses it as the score.
    state.set("total_token", state["total_token"].number() + tokens);
    double left = state["token"].number() + tokens;
    int level = static_cast<int>(state["level"].integer());
    // Lists count from 1, so `level + 1` is the step to the next level. The bound is tested first,
    // as there is no step after the last.
    for (; level < HolidayPassRows::kLevels && left >= state["level_up_token"][level + 1].number(); ++level)
        left -= state["level_up_token"][level + 1].number();

    double step = state["piggy_up_token"].number(), capacity = state["max_piggy"].number();
    // With all levels reached, 450 tokens make the box grow twice, from 0 to 1, and leave 50.
    while (level == HolidayPassRows::kLevels && left >= step && state["piggy"].number() < capacity) {
        left -= step;
        state.set("piggy_level", state["piggy_level"].number() + 1);
        state.set("piggy",
                  std::min(capacity, state["piggy"].number() + state["piggy_level_up_coins"].number()));
    }
    state.set("level", level);
    // A full box has no use for further tokens, so the rest is dropped instead of piling up.
    state.set("token", state["piggy"].number() < capacity ? left : 0);
}
