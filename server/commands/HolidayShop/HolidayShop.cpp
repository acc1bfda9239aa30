// The rules of all holiday shops. Spins, a daily gift and the passes pay tokens, which buy goods. The state:
//
//   token                      the balance
//   today_token, today_limit   what playing has earned today, and the most that it can
//   is_sign, sign_prize        1 once today's gift is collected, and its descriptor
//   goods                      a list of {price, left, prize}

#include "server/commands/HolidayShop/HolidayShop.h"

#include "rules/HolidayShop/HolidayShopRows.h"
#include "server/EventRules.h"
#include "server/Levels.h"
#include "server/Rewards.h"

#include <algorithm>
#include <cmath>
#include <list>

namespace {

using HolidayShopRows::kTokenKey;

constexpr int kShopFromLevel = 100;
constexpr double kShopTokensPerSpin = 2; // at the default bet
constexpr double kSpinsPerBonus = 10;    // what the end of free games or of a bonus game counts as
constexpr double kFewestShopTokens = 8;  // that a spin hands out; less is saved up
constexpr double kShopDayLimit = 800;
constexpr double kGiftTokens = 50, kGiftPassTokens = 40, kShopTrialTokens = 1000;
constexpr double kLeftTokensPerDollar = 1000;

Value shopGoods()
{
    auto good = [](double price, int left, const Value& prize) {
        return Value{{"price", price}, {"left", left}, {"prize", prize}};
    };
    auto pack = [](int tier) { return Value{{"card_list", Value::list({Value::list({0, tier})})}}; };
    return Value::list({good(100, 5, {{"cash", 0.3}}), good(120, 5, {{"chips", 60}}), good(200, 3, pack(1)),
                        good(500, 2, pack(2)), good(900, 2, {{"cash", 4}}),
                        good(2000, 1, {{"wild_card", 1}})});
}

/// The end of the event's present run by the calendar; 0 unless it runs.
int64_t endOfRun(Call& call, int id)
{
    auto runs = call.server.calendar.activitiesAt(call.now());
    auto run = std::ranges::find(runs, id, &Calendar::Run::id);
    return run == runs.end() ? 0 : run->end;
}

/// The shop that gets the player's tokens; 0 for none.
int openShop(Call& call)
{
    if (call.player().level < kShopFromLevel) return 0;
    for (const auto& shop : HolidayShopRows::kAll)
        if (call.activity(shop.id)) return shop.id;
    return 0;
}

// --- Tokens ---

void addShopTokens(Call& call, int id, double tokens, const Value& reply)
{
    call.activity(id).set("token", call.activity(id)["token"].number() + tokens);
    EventRules::tell(call, id, reply, "activity_data_updated");
}

void grantShopTokens(Call& call, const Value& tokens, const Value& reply)
{
    int id = openShop(call);
    if (id == 0) return;
    addShopTokens(call, id, tokens.number(), reply);
    reply.set("delta_holiday_store_token", reply["delta_holiday_store_token"].number() + tokens.number());
}

void earnShopTokens(Call& call, double stake, const Value& reply)
{
    int id = stake > 0 ? openShop(call) : 0;
    if (id == 0) return;
    Value state = call.activity(id), notes = call.player().of("holiday_shop");
    double saved = notes["saved"].number() + kShopTokensPerSpin * stake / Levels::defaultBet(call.player());
    double due = saved >= kFewestShopTokens ? std::floor(saved) : 0;
    notes.set("saved", saved - due);
    double tokens = std::min(due, state["today_limit"].number() - state["today_token"].number());
    if (tokens <= 0) return;
    state.set("today_token", state["today_token"].number() + tokens);
    addShopTokens(call, id, tokens, reply);
    EventRules::tell(call, id, reply);
    reply["activity_data"].set("delta_holiday_store_token", tokens);
}

Value collectShopGift(Call& call, const Value& state)
{
    if (state["is_sign"] != 0 || call.player().level < kShopFromLevel) return call.refuse("no_reward");
    state.set("is_sign", 1);
    // Booked here, since a grant would go to the first shop when several run.
    Value rest = state["sign_prize"].deepCopy();
    rest.set(kTokenKey, {});
    state.set("token", state["token"].number() + state["sign_prize"][kTokenKey].number());
    Value reply = call.grant(rest);
    reply.set("delta_holiday_store_token", state["sign_prize"][kTokenKey]);
    return reply;
}

/// {id, index}
Value buyShopGood(Call& call)
{
    int id = call.fields["id"].countUpTo(INT32_MAX);
    Value state = std::ranges::count(HolidayShopRows::kAll, id, &HolidayShopRows::Row::id) ? call.activity(id)
                                                                                           : Value();
    if (!state || call.player().level < kShopFromLevel) return call.refuse("no_activity");
    Value good = state["goods"][call.fields["index"]];
    if (good["left"].number() < 1) return call.refuse("sold_out");
    if (state["token"].number() < good["price"].number()) return call.refuse("no_tokens");
    good.set("left", good["left"].number() - 1);
    state.set("token", state["token"].number() - good["price"].number());
    Value reply = call.grant(good["prize"]);
    EventRules::tell(call, id, reply, "activity_data_updated");
    return reply;
}

// --- A run ---

void beginShop(const HolidayShopRows::Row& shop, Call& call, const Value& state)
{
    state.set("token", 0);
    state.set("today_limit", kShopDayLimit);
    state.set("goods", shopGoods());
    state.set("sign_prize", {{kTokenKey, kGiftTokens}});
    if (endOfRun(call, shop.longPass) >= state["end_ts"].integer())
        state["sign_prize"].set(std::to_string(shop.longPass) + "_token", kGiftPassTokens);
}

void beginShopDay(Call&, const Value& state)
{
    state.set("is_sign", 0);
    state.set("today_token", 0);
}

/// Tokens that were not spent wait in the inbox, as coins.
void endShop(Call& call, const Value& state, const Value& mail)
{
    double dollars = state["token"].number() / kLeftTokensPerDollar;
    double coins = std::round(dollars * Levels::oneDollarCoins(call.player()));
    if (coins > 0) mail.set("prize", {{"coins", mail["prize"]["coins"].number() + coins}});
}

const auto holidayShopRules = [] {
    std::list<EventRules> rules;
    for (const auto& shop : HolidayShopRows::kAll)
        rules.emplace_back(
            shop.id,
            EventRules::Hooks{
                .begin = std::bind_front(beginShop, shop),
                .end = endShop,
                .supply = [](Call&, const Value& state) { state.set("token", kShopTrialTokens); },
                .newDay = beginShopDay,
                .collect = collectShopGift},
            CodePlace::current());
    return rules;
}();

const Grant shopTokenGrants[] = {{kTokenKey, grantShopTokens}, {"store", grantShopTokens}};
const Command buyShopGoodCommand("buy_holiday_store", buyShopGood, Command::Grants);
const Addition shopTokensAtSpin("batch_spin", [](Call& call, const Value& reply) {
    earnShopTokens(call, call.stake.paid, reply["list"][1]);
});
const Addition shopTokensAtCollect("collect_coins", [](Call& call, const Value& reply) {
    earnShopTokens(call, kSpinsPerBonus * call.stake.bet, reply);
});

} // namespace

bool HolidayShop::isOpenUntil(Call& call, int64_t time)
{
    return call.player().level >= kShopFromLevel &&
           std::ranges::any_of(HolidayShopRows::kAll,
                               [&](const auto& shop) { return endOfRun(call, shop.id) >= time; });
}
