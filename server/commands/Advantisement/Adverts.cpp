#include "server/commands/Advantisement/Adverts.h"

#include "engine/core/StoredTime.h"
#include "server/Days.h"
#include "server/Product.h"

#include <algorithm>
#include <cmath>

namespace {

constexpr int kObservedBelowLevel = 3;
// Seconds until free coins are offered again.
constexpr int64_t kPauseAfterLobbyOffer = 3 * 3600, kPauseAfterOutOfCoins = 60;
constexpr const char* kDailyCounts[] = {"today_ads",      "marquee_ads",       "accumulate_count",
                                        "time_bonus_ads", "daily_mission_ads", "card_ads",
                                        "stamp_ads",      "spin_buff_ads",     "late_draws"};

struct MarqueeCell {
    const char* kind;
    double amount, chance;
};
constexpr MarqueeCell kMarqueeCells[] = {{"cash", 0.1, 0.24}, {"chips", 10, 0.18}, {"cash", 0.5, 0.07},
                                         {"chips", 50, 0.04}, {"cash", 0.15, 0.2}, {"chips", 20, 0.1},
                                         {"cash", 2, 0.01},   {"cash", 0.25, 0.16}};

/// By the number of the day's adverts that earns them (AdvertRules::REWARD_PART).
Value accumulatePrizes()
{
    return {{"3", {{"cash", 0.3}}}, {"6", {{"chips", 50}}}, {"10", {{"cash", 1}}}};
}

Value marqueePrizes()
{
    Value prizes = Value::table();
    for (const MarqueeCell& cell : kMarqueeCells) prizes.add({{cell.kind, cell.amount}});
    return prizes;
}

int drawMarqueeCell(Random& random)
{
    double place = random.real();
    int number = 1;
    for (const MarqueeCell& cell : kMarqueeCells) {
        if ((place -= cell.chance) < 0) return number;
        ++number;
    }
    return 1;
}

int64_t countOf(const Call& call, const char* counter)
{
    return Adverts::state(call)[counter].integer();
}

/// Some adverts are offered again and again. Their coins halve with each of the day's first tens, so that
/// nobody lives on them.
double freeCoinsCash(const Call& call)
{
    constexpr int64_t kMostHalvings = 4;
    return 0.2 / std::pow(2, std::min(kMostHalvings, countOf(call, "today_ads") / 10));
}

void countUp(const Call& call, const char* counter)
{
    Adverts::state(call).set(counter, countOf(call, counter) + 1);
}

/// A player who has lost the right to watch is still paid for one advert, which may have been running.
bool mayBePaid(const Call& call)
{
    return Adverts::mayWatch(call.player()) || Adverts::state(call)["was_offered"];
}

bool isBelowDailyLimit(const Call& call)
{
    return countOf(call, "today_ads") < AdvertRules::WATCH_UPPER_LIMIT;
}

/// Grants a prize of one kind, doubled while the booster runs.
Value grantBoosted(Call& call, const Value& prize)
{
    int factor = Adverts::boosterFactor(call);
    Value boosted = prize.deepCopy();
    for (const auto& [kind, amount] : prize.fields()) {
        if (amount.isNumber()) boosted.set(kind, amount.number() * factor);
        if (factor > 1)
            for (const Value& entry : amount.list()) boosted[kind].add(entry);
    }
    Value reply = call.grant(boosted);
    if (factor > 1) reply.set("double_reward", {{"multi", factor}});
    return reply;
}

/// Counts a watched advert. The prize of a step is a reply of its own, with the balances after both.
Value withAdvertCounted(Call& call, const Value& reply)
{
    Adverts::state(call).set("was_offered", {});
    countUp(call, "today_ads");
    countUp(call, "accumulate_count");
    if (Value prize = accumulatePrizes()[std::to_string(countOf(call, "accumulate_count"))])
        reply.set("accumulate_reward", grantBoosted(call, prize));
    return reply;
}

/// The multiplier that the wheel's next turn shows. Asking again does not change it.
double nextWheelRate(Call& call)
{
    constexpr double kRates[] = {1.5, 1.5, 1.5, 1.5, 2, 2, 2, 2.5, 2.5, 3};
    Value state = Adverts::state(call);
    if (!state["wheel_rate"]) state.set("wheel_rate", kRates[call.random().whole(0, std::size(kRates) - 1)]);
    return state["wheel_rate"].number();
}

Value drawMarquee(Call& call)
{
    bool isFree = countOf(call, "marquee_ads") == 0;
    // An advert before the day's free draw has begun the day before, and takes none of today's draws.
    bool isFromYesterday = isFree && call.fields["is_ads"] == 1 && countOf(call, "late_draws") == 0;
    if (isFromYesterday) isFree = false;
    if (countOf(call, "marquee_ads") >= AdvertRules::MARQUEE_MAX_COUNT) return call.refuse("no_draws");
    if (!isFree && !isBelowDailyLimit(call)) return call.refuse("daily_limit");
    countUp(call, isFromYesterday ? "late_draws" : "marquee_ads");
    int cell = drawMarqueeCell(call.random());
    Value reply = grantBoosted(call, marqueePrizes()[cell]);
    reply.set("marquee_res", cell);
    return isFree ? reply : withAdvertCounted(call, reply);
}

/// Uses up what the placement offers. Null when it offers nothing now.
Value takeOffer(Call& call, const std::string& type)
{
    Value state = Adverts::state(call);
    if (type == "big_win" || type == "coin_restore") {
        Value coins = state["offers"][type];
        state["offers"].set(type, {});
        return coins ? Value{{"coins", coins}} : Value();
    }
    if (type == "card") {
        if (countOf(call, "card_ads") > 0) return {};
        countUp(call, "card_ads");
        return {{"card_list", Value::list({Value::list({0, 1})})}};
    }
    if (type == "enter_lobby" || type == "ooc") {
        // The pause only spaces the offers. A player whose client had not heard of it has still watched.
        state.set("enter_lobby_ts",
                  call.now() + (type == "ooc" ? kPauseAfterOutOfCoins : kPauseAfterLobbyOffer));
    } else if (type != "theme") {
        return {};
    }
    return {{"cash", freeCoinsCash(call) * call.player().data["vip"]["vip_mul"].number(1)}};
}

/// It is not answered, since the client would take a reply for that of a request that pays.
Value declineOffer(Call& call, const std::string& type)
{
    if (type == "big_win" || type == "coin_restore" || type == "enter_lobby") takeOffer(call, type);
    if (type == "enter_lobby") Adverts::state(call).set("is_untold", true);
    if (type == "big_win" || type == "coin_restore")
        Adverts::state(call).set("quiet_until", call.now() + Adverts::kQuietAfterDecline);
    return {};
}

Value payAdvert(Call& call)
{
    std::string type = call.fields["type"].text();
    if (!mayBePaid(call)) return call.refuse("no_adverts");
    if (type == "marquee") return drawMarquee(call);
    if (!isBelowDailyLimit(call)) return call.refuse("daily_limit");
    Value prize = takeOffer(call, type);
    return prize ? withAdvertCounted(call, grantBoosted(call, prize)) : call.refuse("no_offer");
}

Value getRewardFromAds(Call& call)
{
    if (call.fields["close"] == 1) return declineOffer(call, call.fields["type"].text());
    return Adverts::payOnce(call, payAdvert);
}

Value getAdsWheelRes(Call& call)
{
    if (call.fields["type"] != "cash_bonus" || !Adverts::hasTimeBonusWheel(call))
        return call.refuse("no_wheel");
    return {{"ads_wheel_rate", nextWheelRate(call) * Adverts::boosterFactor(call)}};
}

/// Only a player who has the switch can use it. The client also sends 0 when the booster ends, which is not
/// the player's wish.
Value updateAdsSetting(Call& call)
{
    if (AdvertRules::hasSwitch(Adverts::userType(call.player())) && call.fields["from"] != "booster_end")
        Adverts::setUserType(call.player(),
                             call.fields["switch"] == 1 ? AdUserType::SwitchedOn : AdUserType::SwitchedOff);
    return {{"user_ads_type", Adverts::userType(call.player())}};
}

void tellAdvertNews(Call& call, const Value& reply)
{
    Value state = Adverts::state(call);
    bool isNews = reply["day_flag"] || reply["daily_config"] || state["is_untold"] ||
                  state["told_type"] != Value(Adverts::userType(call.player()));
    if (isNews && !call.guest.isKicked) Adverts::tell(call, reply);
}

void tellAdvertsAtLevelUp(Call& call, const Value& reply)
{
    if (Value result = reply["list"][1]; result["levelup"]) Adverts::tell(call, result);
}

/// Who has bought something may switch adverts off, unless it was the booster that doubles them.
void giveAdvertSwitch(Call& call, Order& order, const Value& reply)
{
    if (order.type != "double_ad_rewards" && Adverts::userType(call.player()) == AdUserType::On)
        Adverts::setUserType(call.player(), AdUserType::SwitchedOn);
    reply.set("user_ads_type", Adverts::userType(call.player()));
}

const Command advertCommands[] = {
    {"get_reward_from_ads", getRewardFromAds, Command::Grants},
    {"get_ads_wheel_res", getAdsWheelRes},
    {"update_ads_setting", updateAdsSetting},
};
const Addition advertAdditions[] = {
    {"login", Adverts::tell},      {"get_reward_from_ads", Adverts::tell}, {"update_usertype", Adverts::tell},
    {"keepalive", tellAdvertNews}, {"batch_spin", tellAdvertsAtLevelUp},
};
const Product::Listener advertSwitchAtPurchase(giveAdvertSwitch);

} // namespace

AdUserType Adverts::userType(const Player& player)
{
    Value given = player.data["adverts"]["type"];
    if (auto type = static_cast<AdUserType>(given.integer()); type != AdUserType::Observed) return type;
    if (acquisitionOf(player) == Acquisition::HH) return AdUserType::Never;
    if (acquisitionOf(player) == Acquisition::LL) return AdUserType::On;
    return given || player.level < kObservedBelowLevel ? AdUserType::Observed : AdUserType::On;
}

void Adverts::setUserType(Player& player, AdUserType type)
{
    player.of("adverts").set("type", type);
}

bool Adverts::mayWatch(const Player& player)
{
    return AdvertRules::canWatch(userType(player));
}

Value Adverts::state(const Call& call)
{
    Value state = call.player().of("adverts");
    if (!state["offers"].isTable()) state.set("offers", Value::table());
    if (state["day"] == Value(Days::of(call.now()))) return state;
    state.set("day", Days::of(call.now()));
    for (const char* counter : kDailyCounts) state.set(counter, 0);
    return state;
}

void Adverts::tell(Call& call, const Value& reply)
{
    Value own = state(call);
    Value block{
        {"marquee_prize", marqueePrizes()},
        {"accumulate_prize", accumulatePrizes()},
        {"normal_prize", {{"cash", freeCoinsCash(call)}}},
        {"enter_lobby_ts", storedTime(own["enter_lobby_ts"].integer(), call.now(), kPauseAfterLobbyOffer)}};
    for (const char* counter : kDailyCounts) block.set(counter, own[counter]);
    describeBooster(call, block);
    reply.set("advertisement", block);
    reply.set("user_ads_type", userType(call.player()));
    own.set("told_type", userType(call.player()));
    own.set("is_untold", {});
    if (mayWatch(call.player())) own.set("was_offered", true);
}

Value Adverts::payOnce(Call& call, Command::Answer pay)
{
    constexpr size_t kWatchesKept = 50;
    Value watch = call.fields["watch_id"];
    if (!watch.isNumber()) return pay(call);
    Value paid = call.player().of("paid_adverts");
    Value reply = paid.placeOf(watch) > 0 ? call.refuse("already_paid") : pay(call);
    if (!call.isRefused) paid.add(watch);
    if (paid.length() > kWatchesKept) paid.removeItem(1);
    return reply;
}

bool Adverts::hasTimeBonusWheel(const Call& call)
{
    return mayBePaid(call) && isBelowDailyLimit(call) && countOf(call, "time_bonus_ads") == 0;
}

Value Adverts::grantWithWheel(Call& call, double coins)
{
    double rate = nextWheelRate(call);
    state(call).set("wheel_rate", {});
    countUp(call, "time_bonus_ads");
    Value reply = withAdvertCounted(call, grantBoosted(call, {{"coins", std::round(coins * rate)}}));
    reply.set("ads_wheel_rate", rate * boosterFactor(call));
    tell(call, reply);
    return reply;
}
