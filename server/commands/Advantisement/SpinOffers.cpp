#include "engine/core/StoredTime.h"
#include "rules/Slots/WinTiers.h"
#include "server/commands/Advantisement/Adverts.h"

#include <algorithm>
#include <cmath>

namespace {

constexpr double kLossBets = 40, kRestoredShare = 0.1;
constexpr int64_t kBigWinPause = 3 * 60, kRestorePause = 10 * 60; // seconds between two offers

/// Keeps the offer until it is collected, declined or replaced. False while the last one of its type, or a
/// declined one of either type, is too recent.
bool makeSpinOffer(Call& call, const std::string& type, double coins, int64_t pause)
{
    Value state = Adverts::state(call);
    bool hasAdvertsLeft = state["today_ads"].integer() < AdvertRules::WATCH_UPPER_LIMIT;
    int64_t earliest =
        std::max(storedTime(state["next_" + type].integer(), call.now(), pause),
                 storedTime(state["quiet_until"].integer(), call.now(), Adverts::kQuietAfterDecline));
    if (!hasAdvertsLeft || call.now() < earliest) return false;
    state.set("next_" + type, call.now() + pause);
    state["offers"].set(type, coins);
    return true;
}

void offerMoreOfBigWin(Call& call, const Value& reply)
{
    const Call::Stake& stake = call.stake;
    auto reached =
        std::ranges::count_if(WinTiers::kBets, [&](double bets) { return stake.win >= bets * stake.bet; });
    if (stake.bet <= 0 || reached == 0 || !Adverts::mayWatch(call.player())) return;
    double coins = std::round(stake.win * AdvertRules::kBigWinPercent[reached - 1] / 100);
    if (!makeSpinOffer(call, "big_win", coins, kBigWinPause)) return;
    reply.set("win_ads_type", reached - 1);
    reply.set("win_ads_coins", coins);
}

/// What the player is down by since he was last ahead, or was last offered a part of it.
double bookLoss(Call& call)
{
    Value state = Adverts::state(call);
    state.set("lost", std::max(0.0, state["lost"].number() + call.stake.paid - call.stake.win));
    return state["lost"].number();
}

/// A win that belongs to free games or a bonus game is looked at when it is collected.
void makeOffersAtSpin(Call& call, const Value& reply)
{
    Value result = reply["list"][1];
    if (!result.isTable() || !Adverts::mayWatch(call.player())) return;
    double lost = bookLoss(call), restored = std::round(lost * kRestoredShare);
    if (call.stake.isFree || result["free_game"] || result["bonus_game"]) return;
    offerMoreOfBigWin(call, result);
    if (call.stake.win > 0 || lost < kLossBets * call.stake.bet) return;
    if (!makeSpinOffer(call, "coin_restore", restored, kRestorePause)) return;
    Adverts::state(call).set("lost", 0);
    result.set("lose_ads_coins", restored);
}

/// There is nothing to note: every offer outlasts a lost connection, also when this message was lost with it.
Value setAdsDisconnection(Call&)
{
    return Value::table();
}

const Command adsDisconnectionCommand("set_ads_disconnection", setAdsDisconnection);
const Addition spinOfferAdditions[] = {{"batch_spin", makeOffersAtSpin},
                                       {"collect_coins", offerMoreOfBigWin}};

} // namespace
