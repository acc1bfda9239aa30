// CardStampChallengeController.h lists the fields of the state. A row of the calendar with the state
// {"version": 0} runs the challenge without its deluxe track.

#include "server/commands/CardStampChallenge/CardStampChallenge.h"

#include "rules/Games.h"
#include "server/EventRules.h"
#include "server/Levels.h"
#include "server/Product.h"
#include "server/commands/Pass/PassMail.h"

namespace {

constexpr int kStampChallenge = Games::kCardStampChallenge;
constexpr int kStampChallengeFromLevel = 100;
// The deluxe track's cash is written as shares of kPack, so it follows the price. The shares add
// up to 1.46 packs.
constexpr double kDeluxePrice = 9.99, kPack = packCash(kDeluxePrice);
// From zero, 60 tokens reach level 3, which needs 45, but not level 4, which needs 70.
constexpr double kTrialTokensSpent = 60;

// A field left at 0 is no part of the prize; stampDescriptor() then leaves its key out.
struct StampPrize {
    double cash = 0;
    int pack = 0; // 1 a normal card pack, 2 a golden one
    int wildCards = 0;
};
struct StampLevel {
    // Totals, not steps: level 3 comes at 45 tokens in all. They must rise from row to row, since
    // addSpentTokens() stops at the first level that is not reached.
    double tokens; // spent since the run began
    StampPrize free, deluxe;
};
// clang-format off
constexpr StampLevel kStampLevels[] = {
    {10,  {.cash = 0.1},               {.cash = 0.06 * kPack}},
    {25,  {.cash = 0.2},               {.pack = 2}},
    {45,  {.pack = 1},                 {.cash = 0.08 * kPack}},
    {70,  {.cash = 0.3},               {.cash = 0.06 * kPack, .pack = 2}},
    {100, {.pack = 1},                 {.cash = 0.12 * kPack}},
    {140, {.cash = 0.5},               {.wildCards = 1}},
    {190, {.pack = 2},                 {.cash = 0.18 * kPack}},
    {250, {.cash = 0.8},               {.cash = 0.12 * kPack, .pack = 2}},
    {320, {.pack = 2},                 {.cash = 0.24 * kPack}},
    {400, {.cash = 2, .wildCards = 1}, {.cash = 0.6 * kPack, .wildCards = 1}},
};
// clang-format on

struct StampTrack {
    // The number by which a request names the track. takeStampPrizes() also knows the deluxe track
    // by its 2.
    int p_type;
    // Keys of the state's lists for this track, both indexed by level from 1.
    const char *prizes, *flags;
};
constexpr StampTrack kStampTracks[] = {{1, "prize_list", "can_collect_flag"},
                                       {2, "pur_prize_list", "pur_collect_flag"}};

Value stampDescriptor(const StampPrize& prize)
{
    Value descriptor = Value::table();
    if (prize.cash > 0) descriptor.set("cash", prize.cash);
    if (prize.pack > 0) descriptor.set("card", Value::list({0, prize.pack}));
    if (prize.wildCards > 0) descriptor.set("wild_card", prize.wildCards);
    return descriptor;
}

/// The free track is told in coins. Those of a level follow the player's own level until it is reached.
void priceFreeTrack(Call& call, const Value& state)
{
    // `level` counts the levels reached, so as an index from 0 it points at the first one not
    // reached. With 3 reached, rows 3 to 9 are priced anew into entries 4 to 10, and entries 1 to
    // 3 keep the prizes they had.
    for (int level = static_cast<int>(state["level"].integer()); level < std::ssize(kStampLevels); ++level) {
        Value prize = Value::table();
        PassMail::merge(call, prize, stampDescriptor(kStampLevels[level].free));
        state["prize_list"].set(level + 1, prize);
    }
}

void addSpentTokens(const Value& state, double tokens)
{
    state.set("token", state["token"].number() + tokens);
    // One call may pass several levels: 20 tokens and 30 more make 50, which takes the player from
    // level 1 to level 3. After the last level has() ends the loop, while `token` still grows.
    for (int next = static_cast<int>(state["level"].integer()) + 1;
         state["level_limit"].has(next) && state["level_limit"][next].number() <= state["token"].number();
         ++next) {
        state.set("level", next);
        // The deluxe flag goes up without a purchase too, so a later purchase opens the levels
        // already reached. In a run without the deluxe track its list of flags is empty, and has()
        // skips it.
        for (const StampTrack& track : kStampTracks)
            if (state[track.flags].has(next)) state[track.flags].set(next, 1);
    }
}

/// Empty when the challenge does not run for this player.
Value stampChallengeOf(Call& call)
{
    return call.player().level < kStampChallengeFromLevel ? Value() : call.activity(kStampChallenge);
}

/// Marks the waiting prizes that `isWanted` as collected, and returns their sum.
Value takeStampPrizes(Call& call, const Value& state,
                      const std::function<bool(int p_type, int level)>& isWanted)
{
    Value sum = Value::table();
    for (const StampTrack& track : kStampTracks) {
        // Without the purchase the deluxe flags are left at 1, and their prizes can still be taken
        // after it.
        if (track.p_type == 2 && state["is_purchase"] != 1) continue;
        for (int level = 1; state[track.flags].has(level); ++level) {
            // A flag of 1 is a waiting prize; 0 is a level that is not reached or is already
            // collected.
            if (state[track.flags][level] != 1 || !isWanted(track.p_type, level)) continue;
            // Lowering the flag is what keeps a prize from being paid twice, whether by a second
            // request or by the mail at the end.
            state[track.flags].set(level, 0);
            PassMail::merge(call, sum, state[track.prizes][level]);
        }
    }
    return sum;
}

/// {c_type, index, p_type}. `c_type` 1 collects the level `index` of the track `p_type`, 2 all that waits.
Value collectStampPass(Call& call)
{
    Value state = stampChallengeOf(call), asked = call.fields;
    if (!state) return call.refuse("no_activity");
    Value prize = takeStampPrizes(call, state, [&asked](int p_type, int level) {
        return asked["c_type"] == 2 ||
               (asked["c_type"] == 1 && asked["p_type"] == p_type && asked["index"] == level);
    });
    // An unreached level, a collected one, a deluxe level without the purchase and an unknown
    // `c_type` all end up here with an empty sum.
    return prize.empty() ? call.refuse("no_reward") : call.grant(prize);
}

// Both the shop's offer and the product described in the state come from here, so they can't
// differ in price.
Offer deluxeTrackOffer()
{
    return coinOffer(1, kDeluxePrice, 0.15);
}

std::vector<Offer> deluxeTrackOffers(Call& call)
{
    Value state = stampChallengeOf(call);
    // A run without the deluxe track has nothing to sell, and a track that is bought already is
    // not offered again.
    if (state["version"].number() <= 0 || state["is_purchase"] == 1) return {};
    return {deluxeTrackOffer()};
}

const Product deluxeTrack("csc_pass", kStampChallenge,
                          {deluxeTrackOffers, [](Call& call, Order&, const Value&) {
                               // Nothing is paid out here. The purchase only lets
                               // takeStampPrizes() reach the second track, with the flags that
                               // earlier levels have raised.
                               call.activity(kStampChallenge).set("is_purchase", 1);
                           }});

void beginStampChallenge(Call&, const Value& state)
{
    // A state without a version gets 1 and so the deluxe track; a 0 from the calendar stays 0.
    state.set("version", state["version"].number(1));
    bool hasDeluxe = state["version"].number() > 0;
    for (const char* count : {"level", "token", "is_purchase"}) state.set(count, 0);
    for (const char* list : {"level_limit", "prize_list", "can_collect_flag", "pur_collect_flag"})
        state.set(list, Value::table());
    for (const StampLevel& level : kStampLevels) {
        state["level_limit"].add(level.tokens);
        state["can_collect_flag"].add(0);
        // The empty list of a run without the deluxe track is what stops the loops that ask has()
        // for a level.
        if (hasDeluxe) state["pur_collect_flag"].add(0);
    }
}

void priceStampChallenge(Call& call, const Value& state)
{
    // Relies on the `level` and the `prize_list` that beginStampChallenge() has set.
    priceFreeTrack(call, state);
    // The list starts empty each time, as add() would otherwise append ten more prizes when the
    // state is priced again.
    state.set("pur_prize_list", Value::table());
    if (state["version"].number() <= 0) return;
    for (const StampLevel& level : kStampLevels) state["pur_prize_list"].add(stampDescriptor(level.deluxe));
    state.set("product", deluxeTrack.describe(deluxeTrackOffer()));
}

void endStampChallenge(Call& call, const Value& state, const Value& mail)
{
    // Every waiting prize is wanted, yet deluxe ones are still left out if the track was not
    // bought.
    Value left = takeStampPrizes(call, state, [](int, int) { return true; });
    if (!left.empty()) PassMail::add(call, mail, "prize", left);
}

const EventRules stampChallengeRules(kStampChallenge, {.begin = beginStampChallenge,
                                                       .price = priceStampChallenge,
                                                       .end = endStampChallenge,
                                                       .supply = [](Call&, const Value& state) {
                                                           addSpentTokens(state, kTrialTokensSpent);
                                                       }});
const Command collectStampPassCommand("collect_csc_pass", collectStampPass, Command::Grants);

} // namespace

void CardStampChallenge::countTokens(Call& call, double tokens, const Value& reply)
{
    Value state = stampChallengeOf(call);
    if (!state || tokens <= 0) return;
    // Pricing comes before the tokens: a level reached by this move is fixed at the player's
    // present level, and priceFreeTrack() passes over it from then on. The other way round, it
    // would keep an older price.
    priceFreeTrack(call, state);
    addSpentTokens(state, tokens);
    EventRules::tell(call, kStampChallenge, reply);
}
