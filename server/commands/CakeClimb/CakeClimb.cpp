// The rules of the cake climb. Spins whip up cream tokens, which now and then rise in a bubble together with
// other gifts. They carry the player up the day's cake. At the day's end a settlement waits in the inbox: the
// gifts that were not collected, and the rewards for stage and podium. Their rank tokens raise the cake
// level; with the last level the player joins the ranking, which pays at the end of the event. The state:
//
//   total_token1, token1_target, stage   today's cream, the stages' increments, 0 to 5 or 6 on the podium
//   total_token2, token2_target, level   rank tokens, the levels' increments, 0 to 7
//   stage_prize, stage_rank_prize        descriptors for the stages 1 to 5 and the podium's three places
//   daily_gift                           the descriptor for everybody who has collected cream
//   bubble_prize                         descriptors that wait to be collected
//   rank_token1, rank_prize, ranking     see PassRanking
//
// What only the server needs lies in the player's block "cake_climb".

#include "rules/CakeClimb/CakeClimbRules.h"
#include "rules/Pass/RankBands.h"
#include "server/EventRules.h"
#include "server/Guides.h"
#include "server/Levels.h"
#include "server/commands/CakeClimb/CakeRoom.h"
#include "server/commands/Pass/PassMail.h"
#include "server/commands/Pass/PassRanking.h"

#include <cmath>

namespace {

using CakeClimbRules::kId;

constexpr int kCakeFromLevel = 100;
constexpr int kFewestSpins = 4, kMostSpins = 8; // from one bubble to the next
constexpr double kCardChance = 0.3;             // that a card drawn for a bubble is not coins instead
constexpr double kFrameChance = 0.1;
constexpr double kBestInRanking = 6000;

Value notesOf(Call& call)
{
    return call.player().of("cake_climb");
}

bool isInRanking(const Value& state)
{
    return state["level"] == CakeClimbRules::kRankLevel;
}

/// Also notes the player's place, which the sidebar's icon shows.
Value standingsInRanking(Call& call, const Value& state)
{
    Value standings = PassRanking::standings(call.player(), state, call.now());
    state.set("rank_info", {{"focus", standings["focus"]}});
    return standings;
}

Value cardPack(int tier)
{
    return Value::list({Value::list({0, tier})});
}

// --- Spins ---

Value drawGift(Call& call, const std::string& kind)
{
    Random& random = call.random();
    bool isCard = kind.starts_with("card") && random.chance(kCardChance);
    if (isCard) return {{"card_list", cardPack(kind == "card_golden" ? 2 : 1)}};
    if (kind == "chips") return {{"chips", random.whole(2, 10)}};
    if (kind == "achievementToken") return {{"ach_token", random.whole(1, 3)}};
    return {{"coins", std::round(call.stake.bet * static_cast<double>(random.whole(2, 8)) / 10)}};
}

Value drawGifts(Call& call, double betInDollars)
{
    const auto& tier = CakeClimbRules::tierOf(betInDollars);
    std::vector<std::string> pool(tier.randomPool.begin(), tier.randomPool.end());
    std::erase(pool, "");
    Value gifts = Value::table();
    for (int64_t count = call.random().whole(tier.randomMin, tier.randomMax); count > 0; --count) {
        auto drawn = pool.begin() + call.random().whole(0, std::ssize(pool) - 1);
        gifts.add(drawGift(call, *drawn));
        pool.erase(drawn);
    }
    return gifts;
}

/// The event's frame, until the player owns it or it waits among the gifts or in the inbox.
bool isFrameDue(Call& call, const Value& state)
{
    if (call.player().of("inbox_expired_prize")[std::to_string(kId)]["prize"].has("frame_list")) return false;
    for (const Value& gift : state["bubble_prize"].list())
        if (gift.has("frame_list")) return false;
    return call.player().of("frame_list").placeOf(CakeClimbRules::kFrame) == 0 &&
           call.random().chance(kFrameChance);
}

void raiseBubble(Call& call, const Value& state, double cream, double betInDollars, const Value& result)
{
    Value gifts = drawGifts(call, betInDollars);
    for (const Value& gift : gifts.list()) state["bubble_prize"].add(gift.deepCopy());
    if (isFrameDue(call, state)) {
        state["bubble_prize"].add({{"frame_list", Value::list({CakeClimbRules::kFrame})}});
        gifts.add({{"frame_id", CakeClimbRules::kFrame}});
    }
    state.set("total_token1", state["total_token1"].number() + cream);
    if (isInRanking(state)) {
        state.set("rank_token1", state["rank_token1"].number() + cream);
        standingsInRanking(call, state);
    }
    CakeRoom::updateStage(call, state);
    result.set(std::to_string(kId) + "_res", {{"delta_token1", cream}, {"new_bubble_prize", gifts}});
    EventRules::tell(call, kId, result, "activity_data_updated");
}

void whipCream(Call& call, const Value& reply)
{
    Value state = call.activity(kId), notes = notesOf(call);
    if (call.stake.paid <= 0 || !state || call.player().level < kCakeFromLevel) return;
    double dollars = call.stake.bet / Levels::oneDollarCoins(call.player());
    notes.set("cream", notes["cream"].number() + CakeClimbRules::tokensOf(dollars));
    notes.set("spins", notes["spins"].number() - 1);
    if (notes["spins"].number() > 0) return;
    raiseBubble(call, state, notes["cream"].number(), dollars, reply["list"][1]);
    notes.set("cream", 0);
    notes.set("spins", call.random().whole(kFewestSpins, kMostSpins));
}

// --- Settlement ---

/// Adds a reward to a part of the mail, which the client shows, and to the `prize` that it pays. Rank tokens
/// count at once, since there may be no event left when the mail is collected.
void award(Call& call, const Value& state, const Value& mail, const char* part, const Value& reward)
{
    for (const char* sum : {part, "prize"})
        if (!mail[sum]) mail.set(sum, Value::table());
    PassMail::merge(call, mail[part], reward);
    Value paid = reward.deepCopy();
    paid.set("token2", {});
    PassMail::merge(call, mail["prize"], paid);
    state.set("total_token2", state["total_token2"].number() + reward["token2"].number());
}

void raiseLevel(const Value& state)
{
    int64_t level = state["level"].integer();
    while (level < CakeClimbRules::kRankLevel &&
           state["total_token2"].number() >= CakeClimbRules::cumulative(state["token2_target"], level + 1))
        ++level;
    state.set("level", level);
}

void awardClimb(Call& call, const Value& state, const Value& mail)
{
    int64_t place = CakeRoom::updateStage(call, state), stage = state["stage"].integer();
    award(call, state, mail, "stage_prize", state["daily_gift"]);
    for (int reached = 1; reached <= std::min<int64_t>(stage, CakeClimbRules::kStages); ++reached)
        award(call, state, mail, "stage_prize", state["stage_prize"][reached]);
    if (stage == CakeClimbRules::kPodiumStage)
        award(call, state, mail, "rank_prize", state["stage_rank_prize"][Value(place)]);
    mail.set("placing", place);
    mail.set("stage", stage);
}

void settleDay(Call& call, const Value& state, const Value& mail)
{
    bool hasClimbed = state["total_token1"].number() > 0 && !isInRanking(state);
    if (!hasClimbed && state["bubble_prize"].empty()) return;
    // The days of a run add up. Another run's settlement, which may still wait, has ended at another level.
    if (mail["level_to"] != state["level"]) mail.set("level_from", state["level"]);
    for (const Value& gift : state["bubble_prize"].list()) award(call, state, mail, "bubble_prize", gift);
    if (hasClimbed) awardClimb(call, state, mail);
    raiseLevel(state);
    mail.set("level_to", state["level"]);
}

// --- A run ---

void beginClimb(Call& call, const Value& state)
{
    auto prize = [](double cash, int token2, int chips = 0) {
        Value reward{{"cash", cash}, {"token2", token2}};
        if (chips > 0) reward.set("chips", chips);
        return reward;
    };
    for (const char* count : {"level", "stage", "total_token1", "total_token2", "rank_token1"})
        state.set(count, 0);
    state.set("token1_target", Value::list({30, 60, 90, 140, 180}));
    state.set("token2_target", Value::list({5, 15, 15, 15, 20, 20, 30}));
    state.set("daily_gift", {{"chips", 10}, {"token2", 2}});
    Value stages = Value::list({prize(0.1, 2), prize(0.2, 3), prize(0.3, 4, 20), prize(0.5, 5), prize(1, 6)});
    stages[4].set("card_list", cardPack(1));
    stages[5].set("card_list", cardPack(2));
    state.set("stage_prize", stages);
    state.set("stage_rank_prize", Value::list({prize(3, 15, 200), prize(2, 10, 100), prize(1, 6, 50)}));
    PassRanking::begin(call, state,
                       {.scoreField = "rank_token1",
                        .leastScore = CakeClimbRules::kRankEntry,
                        .leaderScore = kBestInRanking});
    Value guide = notesOf(call)["guide"];
    for (const char* field : {"guide", "guide_once"}) state.set(field, guide);
    notesOf(call).set("cream", 0);
}

/// A player may have been away for days; all that waits is in one mail.
void beginClimbDay(Call& call, const Value& state)
{
    Value inbox = call.player().of("inbox_expired_prize"), mail = inbox[std::to_string(kId)];
    if (!mail.isTable()) mail = Value::table();
    if (notesOf(call)["room"]) settleDay(call, state, mail);
    if (!mail.empty()) inbox.set(std::to_string(kId), mail);

    state.set("total_token1", 0);
    state.set("stage", 0);
    state.set("bubble_prize", Value::table());
    notesOf(call).set("spins", 1); // the day's first spin brings a bubble
    CakeRoom::open(call, state);
}

void endClimb(Call& call, const Value& state, const Value& mail)
{
    settleDay(call, state, mail);
    int64_t place = 0;
    if (Value prize = PassRanking::finalPrize(call.player(), state, place)) {
        award(call, state, mail, "rank_prize", prize);
        mail.set("rank_place", place);
    }
    notesOf(call).set("room", {});
}

Value collectSettlement(Call& call, const Value& mail)
{
    Value prize = mail["prize"];
    mail.removeAll();
    return prize.empty() ? call.refuse("no_prize") : call.grant(prize);
}

// --- Commands ---

/// 1 is the code of a request that cannot be answered.
Value refuseClimb(Call& call, const char* reason)
{
    Value reply = call.refuse(reason);
    reply.set("err_code", 1);
    return reply;
}

/// {id}
Value getCakeRoom(Call& call)
{
    Value state = call.activity(kId);
    return state ? CakeRoom::standings(call, state) : refuseClimb(call, "no_activity");
}

/// {id}
Value getCakeRanking(Call& call)
{
    Value state = call.activity(kId);
    if (!state) return refuseClimb(call, "no_activity");
    Value reply = standingsInRanking(call, state);
    reply.set("rank_prize", state["rank_prize"]);
    reply.set("rank_prize_layout", RankBands::ends());
    return reply;
}

/// {id, bubble_id_list}. Bubbles of spins have no id, so all that waits is paid.
Value collectBubbles(Call& call)
{
    Value state = call.activity(kId);
    if (!state || state["bubble_prize"].empty()) return refuseClimb(call, "no_prize");
    Value prize = Value::table();
    for (const Value& gift : state["bubble_prize"].list()) PassMail::merge(call, prize, gift);
    state.set("bubble_prize", Value::table());
    Value reply = call.grant(prize);
    EventRules::tell(call, kId, reply);
    return reply;
}

const EventRules climbRules(
    kId, {.begin = beginClimb, .end = endClimb, .newDay = beginClimbDay, .collectMail = collectSettlement});
const Addition creamAtSpin("batch_spin", whipCream);
const Command climbCommands[] = {{"get_jump_the_cake_room", getCakeRoom},
                                 {"get_jump_the_cake_ranking", getCakeRanking},
                                 {"collect_jump_the_cake_bubble_prize", collectBubbles, Command::Grants}};
const Guide climbGuide("jump_the_cake", [](Call& call, int64_t step, const Value& reply) {
    notesOf(call).set("guide", step);
    if (Value state = call.activity(kId))
        for (const char* field : {"guide", "guide_once"}) state.set(field, step);
    reply.set("jump_the_cake", {{"guide", step}});
});

} // namespace
