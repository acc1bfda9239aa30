// A sign-in has a reward for each day of its run, which can be collected on that day only. Its state:
// `rewards` (a descriptor for each day), `day`, `signed_days`, `is_sign` (1 once today's is collected), and
// `first_day` for a player who reached the sign-in's level during its run.

#include "server/Achievements.h"
#include "server/Days.h"
#include "server/EventRules.h"

#include <list>

namespace {

struct DayPrize {
    double cash, chips;
};
constexpr DayPrize kWeekdayPrizes[] = {{0.4, 0}, {0.2, 20}, {0.5, 0}, {0.2, 40}, {0.6, 0}, {0.4, 30}};
constexpr DayPrize kGrandPrize = {1.5, 100}; // of each seventh day, and of the last

Value descriptorOf(const DayPrize& prize)
{
    return {{"cash", prize.cash > 0 ? Value(prize.cash) : Value()},
            {"chips", prize.chips > 0 ? Value(prize.chips) : Value()}};
}

void beginSignIn(Call&, const Value& state)
{
    int64_t days = (state["end_ts"].integer() - state["start_ts"].integer() - 1) / Days::kSeconds + 1;
    Value rewards = Value::table();
    for (int64_t day = 1; day <= days; ++day)
        rewards.add(descriptorOf(day == days || day % 7 == 0 ? kGrandPrize : kWeekdayPrizes[day % 7 - 1]));
    state.set("rewards", rewards);
    state.set("signed_days", Value::table());
}

template <int level>
void offerTodaysReward(Call& call, const Value& state)
{
    if (call.player().level < level) state.set("first_day", state["day"]);
    state.set("is_sign", state["signed_days"].placeOf(state["day"]) == 0 ? 0 : 1);
}

/// Null when it is collected, or the player is below the sign-in's level.
template <int level>
Value waitingReward(Call& call, const Value& state)
{
    return state["is_sign"] == 0 && call.player().level >= level ? state["rewards"][state["day"]] : Value();
}

template <int level>
Value signIn(Call& call, const Value& state)
{
    Value reward = waitingReward<level>(call, state);
    if (!reward.exists()) return call.refuse("no_reward");
    state.set("is_sign", 1);
    state["signed_days"].add(state["day"]);
    Achievements::count(call.player(), "sign_ins");
    Value reply = call.grant(reward), paid = reward.deepCopy();
    if (paid.has("cash")) paid.set("coins", reply["win"]); // a dollar may be worth more tomorrow
    paid.set("cash", {});
    state["rewards"].set(state["day"], paid);
    return reply;
}

/// The state's day is the last one on which the player was there.
template <int level>
void mailWaitingReward(Call& call, const Value& state, const Value& mail)
{
    Value reward = waitingReward<level>(call, state);
    if (!reward.exists()) return;
    Value prize = mail["prize"].isTable() ? mail["prize"] : Value::table();
    for (const auto& [kind, amount] : reward.fields())
        prize.set(kind, prize[kind].number() + amount.number());
    mail.set("prize", prize);
}

template <int level>
std::list<EventRules> signInsFromLevel(std::initializer_list<int> ids)
{
    std::list<EventRules> rules;
    for (int id : ids)
        rules.emplace_back(id,
                           EventRules::Hooks{.begin = beginSignIn,
                                             .end = mailWaitingReward<level>,
                                             .newDay = offerTodaysReward<level>,
                                             .collect = signIn<level>},
                           CodePlace::current());
    return rules;
}

// The levels are those of the client's registry.
const auto earlySignIns = signInsFromLevel<2>({5003104, 5003304, 5003704, 5003904, 5004104, 5004204, 5004304,
                                               5004604, 5004704, 5004804, 5004904, 5005104, 5005304});
const auto lateSignIns =
    signInsFromLevel<100>({5001804, 5002004, 5002204, 5002304, 5002904, 5003204, 5003804, 5005404, 5005504,
                           5005704, 5006004, 5006104, 5006204, 5006304, 5007604});

} // namespace
