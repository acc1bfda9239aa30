// A long pass sells its levels one after the other for tokens, which spins earn; two levels cost money
// instead. Levels pay points, and points reach milestones. After the last level, tokens become points.
// BaseLongPassControl.h lists the fields of its state.

#include "rules/HolidayShop/HolidayShopRows.h"
#include "rules/Pass/LongPassRows.h"
#include "server/Achievements.h"
#include "server/EventRules.h"
#include "server/Levels.h"
#include "server/Product.h"
#include "server/Rewards.h"
#include "server/commands/HolidayShop/HolidayShop.h"
#include "server/commands/Pass/PassMail.h"
#include "server/commands/Pass/PassRanking.h"

#include <cmath>

namespace {

constexpr int kLongPassFromLevel = 100;
constexpr double kTokensPerPoint = 100;
constexpr double kTokensPerSpin = 2.5; // at the default bet
constexpr double kFewestTokens = 5;    // that a spin hands out; less is saved up
constexpr double kTrialTokens = 2500;
constexpr PassRanking::Contest kLongPassContest{"point", 1, 400};

struct LongPassPrize {
    double cash = 0, chips = 0;
    int pack = 0; // 1 a normal card pack, 2 a golden one
    int wildCards = 0;
};
struct LongPassLevel {
    double tokens, dollars, points;
    LongPassPrize prize;
};
struct Milestone {
    double points;
    LongPassPrize prize;
};

// The points add up to the last milestone. A stretch of token levels has at most seven rewards, which is
// what the collect-all dialog can show beside the points.
// clang-format off
constexpr LongPassLevel kLongPassLevels[] = {
    {20, 0, 2, {.cash = 0.1}},    {25, 0, 3, {.chips = 20}},    {30, 0, 3, {.cash = 0.2}},
    {35, 0, 4, {.pack = 1}},      {40, 0, 4, {.cash = 0.3}},    {45, 0, 4, {.chips = 40}},
    {50, 0, 5, {.cash = 0.5}},    {0, 1.99, 20, {.cash = 1.2 * packCash(1.99), .pack = 2}},
    {60, 0, 7, {.cash = 0.5}},    {70, 0, 8, {.chips = 60}},    {80, 0, 8, {.pack = 1}},
    {90, 0, 8, {.cash = 0.8}},    {100, 0, 8, {.chips = 80}},   {110, 0, 8, {.cash = 1}},
    {120, 0, 8, {.pack = 2}},     {0, 4.99, 40, {.cash = 1.2 * packCash(4.99), .chips = 300}},
    {150, 0, 25, {.cash = 1.5}},  {180, 0, 30, {.chips = 150}}, {220, 0, 35, {.pack = 2}},
    {300, 0, 70, {.cash = 8, .wildCards = 1}},
};
// clang-format on
/// The client's bar has its dots at these shares of the last milestone.
constexpr Milestone kMilestones[] = {
    {25, {.chips = 50}}, {60, {.pack = 2}}, {100, {.cash = 3}}, {300, {.wildCards = 1}}};

std::string pointKeyOf(int id)
{
    return std::to_string(id) + "_point";
}

Value longPassDescriptor(const LongPassPrize& prize)
{
    Value descriptor = Value::table();
    if (prize.cash > 0) descriptor.set("cash", prize.cash);
    if (prize.chips > 0) descriptor.set("chips", prize.chips);
    if (prize.pack > 0) descriptor.set("card_list", Value::list({Value::list({0, prize.pack})}));
    if (prize.wildCards > 0) descriptor.set("wild_card", prize.wildCards);
    return descriptor;
}

Value prizeOfLevel(int id, const LongPassLevel& level)
{
    Value prize = longPassDescriptor(level.prize);
    prize.set(pointKeyOf(id), level.points);
    return prize;
}

Offer offerOfLevel(int id, int number)
{
    const LongPassLevel& level = kLongPassLevels[number - 1];
    return {number, level.dollars, prizeOfLevel(id, level)};
}

void addPoints(const Value& state, double points)
{
    state.set("point", state["point"].number() + points);
}

// --- Tokens for levels, points for milestones. Each returns what is to be paid, empty for nothing ---

Value takeLevels(Call& call, const Value& state, bool isOneOnly)
{
    Value prize = Value::table();
    do {
        int next = static_cast<int>(state["level"].integer()) + 1;
        double price = state["level_up_limit"][next].number();
        if (price <= 0 || price > state["token"].number()) break;
        state.set("token", state["token"].number() - price);
        state.set("level", next);
        Achievements::count(call.player(), "pass_rewards");
        PassMail::merge(call, prize, state["sale_prize"][next]);
    } while (!isOneOnly);
    return prize;
}

Value convertTokens(int id, const Value& state)
{
    double price = state["endless_limit"].number(), points = std::floor(state["token"].number() / price);
    state.set("token", state["token"].number() - points * price);
    return points > 0 ? Value{{pointKeyOf(id), points}} : Value();
}

Value takeMilestone(const Value& state, const Value& index)
{
    if (state["collect_flag"][index] != 0 || state["point"].number() < state["point_limit"][index].number())
        return {};
    state["collect_flag"].set(index, 1);
    return state["point_prize"][index];
}

/// {id, p_type, c_type, index}. `p_type` 1 spends tokens: on the next level for `c_type` 1, else on all that
/// they can buy. `p_type` 2 collects the milestone `index`.
Value collectHolidaySale(Call& call)
{
    int id = call.fields["id"].countUpTo(INT32_MAX);
    Value state =
        std::ranges::count(LongPassRows::kAll, id, &LongPassRows::Row::id) ? call.activity(id) : Value();
    if (!state || call.player().level < kLongPassFromLevel) return call.refuse("no_activity");

    bool isEndless = state["level"].number() >= static_cast<double>(state["level_up_limit"].length());
    bool isOneOnly = call.fields["c_type"] == 1;
    Value prize;
    if (call.fields["p_type"] == 2)
        prize = takeMilestone(state, call.fields["index"]);
    else if (call.fields["p_type"] == 1)
        prize = isEndless && !isOneOnly ? convertTokens(id, state) : takeLevels(call, state, isOneOnly);
    Value reply = prize.empty() ? call.refuse("no_reward") : call.grant(prize);
    EventRules::tell(call, id, reply);
    return reply;
}

/// All long passes that run get the same number, since the reply has one field for it.
void earnLongPassTokens(Call& call, const Value& reply)
{
    Player& player = call.player();
    auto isRunning = [&call](const auto& pass) { return call.activity(pass.id).exists(); };
    Value result = reply["list"][1];
    if (!result.isTable() || player.level < kLongPassFromLevel ||
        std::ranges::none_of(LongPassRows::kAll, isRunning))
        return;
    double saved = player.of("long_pass")["saved"].number() +
                   kTokensPerSpin * call.stake.paid / Levels::defaultBet(player);
    double tokens = saved >= kFewestTokens ? std::floor(saved) : 0;
    player.of("long_pass").set("saved", saved - tokens);
    if (tokens == 0) return;
    result.set("delta_holiday_sale_token", tokens);
    for (const auto& pass : LongPassRows::kAll) {
        Value state = call.activity(pass.id);
        if (!state) continue;
        state.set("token", state["token"].number() + tokens);
        EventRules::tell(call, pass.id, result, "activity_data_updated");
    }
}

// --- A run ---

void beginLongPass(int id, const Value& state)
{
    for (const char* list : {"level_up_limit", "point_limit", "point_prize", "collect_flag"})
        state.set(list, Value::table());
    for (const char* count : {"level", "token", "point"}) state.set(count, 0);
    for (const LongPassLevel& level : kLongPassLevels) state["level_up_limit"].add(level.tokens);
    for (const Milestone& milestone : kMilestones) {
        state["point_limit"].add(milestone.points);
        state["point_prize"].add(longPassDescriptor(milestone.prize));
        state["collect_flag"].add(0);
    }
    state.set("endless_limit", kTokensPerPoint);
    state.set("endless_prize", {{pointKeyOf(id), 1}});
}

void priceLongPass(int id, const Product& product, const Value& state)
{
    for (const char* list : {"sale_prize", "product"}) state.set(list, Value::table());
    for (const LongPassLevel& level : kLongPassLevels) {
        state["sale_prize"].add(level.tokens > 0 ? prizeOfLevel(id, level) : Value{{"product", 1}});
        int number = static_cast<int>(state["sale_prize"].length());
        if (level.tokens == 0) state["product"].add(product.describe(offerOfLevel(id, number)));
    }
}

/// Beside a holiday shop, the milestones' chips are its tokens.
void payMilestonesInShopTokens(const Value& state)
{
    for (const Value& prize : state["point_prize"].list()) {
        if (!prize.has("chips")) continue;
        prize.set(HolidayShopRows::kTokenKey, prize["chips"].number() * HolidayShop::kTokensPerChip);
        prize.set("chips", {});
    }
}

/// The tokens that are left buy their levels, whose points still count for the milestones.
void endLongPass(int id, Call& call, const Value& state, const Value& mail)
{
    if (call.player().level < kLongPassFromLevel) return;
    Value prize = takeLevels(call, state, false);
    addPoints(state, prize[pointKeyOf(id)].number());
    prize.set(pointKeyOf(id), {});
    for (int index = 1; state["point_limit"].has(index); ++index)
        PassMail::merge(call, prize, takeMilestone(state, index));
    if (!prize.empty()) PassMail::add(call, mail, "all_pass", prize);
    PassRanking::mailPrize(call, state, mail);
}

/// Only the next level is for sale.
std::vector<Offer> longPassOffers(int id, Call& call)
{
    Value state = call.activity(id);
    int next = static_cast<int>(state["level"].integer()) + 1;
    if (call.player().level < kLongPassFromLevel || state["level_up_limit"][next] != 0) return {};
    return {offerOfLevel(id, next)};
}

/// The lines that enter one long pass. Hooks are plain functions, so the id is a template parameter.
template <int id>
struct LongPassLines {
    static void buyLevel(Call& call, Order& order, const Value&)
    {
        call.activity(id).set("level", order.offer.index);
        Achievements::count(call.player(), "pass_rewards");
    }
    static void bookPoints(Call& call, const Value& points, const Value& reply)
    {
        Value state = call.activity(id);
        if (!state) return;
        addPoints(state, points.number());
        reply.set("delta_holiday_point", points);
    }
    static void bookTokens(Call& call, const Value& tokens, const Value& reply)
    {
        Value state = call.activity(id);
        if (!state) return;
        state.set("token", state["token"].number() + tokens.number());
        reply.set("delta_" + std::to_string(id) + "_token", tokens);
        EventRules::tell(call, id, reply, "activity_data_updated");
    }
    static void begin(Call& call, const Value& state)
    {
        beginLongPass(id, state);
        if (HolidayShop::isOpenUntil(call, state["end_ts"].integer())) payMilestonesInShopTokens(state);
        PassRanking::begin(call, state, kLongPassContest);
    }
    static void price(Call&, const Value& state) { priceLongPass(id, product(), state); }
    static void end(Call& call, const Value& state, const Value& mail) { endLongPass(id, call, state, mail); }
    static void supply(Call&, const Value& state) { state.set("token", kTrialTokens); }
    static const Product& product()
    {
        static const Product levels("holiday_sale", id,
                                    {[](Call& call) { return longPassOffers(id, call); }, buyLevel});
        return levels;
    }

    const Product& levels = product();
    const Grant points{pointKeyOf(id).c_str(), bookPoints};
    const Grant tokens{(std::to_string(id) + "_token").c_str(), bookTokens};
    const EventRules rules{
        id,
        {.begin = begin, .price = price, .end = end, .supply = supply, .collectMail = PassMail::collect},
        CodePlace::current()};
};

template <size_t... Rows>
std::tuple<LongPassLines<LongPassRows::kAll[Rows].id>...> linesOfLongPasses(std::index_sequence<Rows...>)
{
    return {};
}

const auto longPassLines = linesOfLongPasses(std::make_index_sequence<std::size(LongPassRows::kAll)>());
const Command collectHolidaySaleCommand("collect_holiday_sale", collectHolidaySale, Command::Grants);
const Addition longPassAtSpin("batch_spin", earnLongPassTokens);

} // namespace
