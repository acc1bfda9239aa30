/*
 * Reads the player's boost tickets, works out what they are worth, and sends the two requests that
 * use them up: raising a jackpot and turning an expired ticket into coins. boostJackpot remembers
 * the jackpot, ticket and expected win, because onBoosted needs them when a reply leaves them out.
 * Tickets are read afresh from the stored stock on each call, and markSpent takes a used one out
 * of it.
 */
#include "src/Systems/JackpotBoost/JackpotBoostControl.h"

#include "engine/core/Text.h"
#include "rules/JackpotBoost/BoostTickets.h"
#include "src/Common/Feature.h"
#include "src/Common/ServerClock.h"
#include "src/Event/EventCenter.h"
#include "src/Model/DataCenter.h"
#include "src/Model/PrizeDataGenerator.h"
#include "src/Network/Keeper.h"

#include <algorithm>
#include <cmath>

namespace {

/// 0.29 times 100 is a hair below 29.
double percentOf(double multiplier)
{
    return std::floor(multiplier * 100 + 1e-9);
}

} // namespace

const Feature<JackpotBoostControl> jackpotBoostFeature;
const KeptBlock boostBlock{"jp_boost_stock"};

JackpotBoostControl::JackpotBoostControl()
    : convert_(*this, "collect_expired_jp_boost", [](const Value& reply) {
          EventCenter::pushEvent(EVENTNAMES::THEME::THEME_JP_BOOST_COLLECT_EXPIRED, reply);
      })
{
    on("collect_theme_jp", [this](const Value& reply) { onBoosted(reply, Refusal::unlessEmpty(reply)); });
}

double JackpotBoostControl::Ticket::secondsLeft() const
{
    // The clock is divided by 1000 to match the expiry's seconds. A ticket without expiry gives a
    // negative number here, so isExpired tests for an expiry first.
    return expiry.value_or(0) - ServerClock::getNewServerTime() / 1000;
}

double JackpotBoostControl::Ticket::coinsWhenExpired() const
{
    constexpr double kConvertible[] = {5, 10, 15, 20, 25, 50, 100};
    // Only the listed percentages convert: 0.25 becomes 25 and is priced, 0.3 becomes 30 and
    // yields 0.
    if (std::ranges::count(kConvertible, percentOf(multiplier)) == 0) return 0;
    return PrizeDataGenerator::getCommonCoins(
               {{"cash", BoostTickets::kCashPerPercent * percentOf(multiplier)}})["coins"]
        .number();
}

std::vector<JackpotBoostControl::Ticket> JackpotBoostControl::tickets()
{
    std::vector<Ticket> all;
    // Fields count from 1: id, multiplier, and an expiry that may be absent.
    for (const Value& ticket : DataCenter::get("user.jp_boost_stock").list())
        all.push_back({ticket[1], ticket[2].toNumber(),
                       ticket[3] ? std::optional(ticket[3].toNumber()) : std::nullopt});
    std::ranges::stable_sort(all, {}, [](const Ticket& ticket) {
        // A ticket without expiry sorts as 0 and so comes before the dated ones. The last ticket
        // therefore has the latest expiry, which the sidebar icon relies on.
        return std::pair(ticket.expiry.value_or(0), -ticket.multiplier);
    });
    return all;
}

std::string JackpotBoostControl::percentText(double multiplier)
{
    return format("+%.0f%%", percentOf(multiplier));
}

double JackpotBoostControl::boosted(double jp_win, double multiplier)
{
    return std::round(jp_win * (1 + multiplier));
}

void JackpotBoostControl::boostJackpot(const Value& jp_index, double jp_win, const Ticket& ticket,
                                       Once<Value> boosted)
{
    boostedIndex_ = jp_index;
    boostedTicket_ = ticket.id;
    // The class name is needed because the parameter `boosted` hides the function. A win of 1000
    // with 0.25 gives 1250.
    boostedWin_ = JackpotBoostControl::boosted(jp_win, ticket.multiplier);
    boost_.send("collect_theme_jp", {{"jp_index", jp_index}, {"boost_id", ticket.id}}, std::move(boosted));
}

/// The reply may tell no jackpots: then the ticket says what the chosen one pays. When it tells no tickets,
/// the chosen one is spent; else it may be an earlier one, whose reply was lost.
void JackpotBoostControl::onBoosted(const Value& reply, bool isRefused)
{
    if (isRefused) return boost_.finish({});
    // With no request waiting, boostedTicket_ does not belong to this reply, so nothing is
    // removed.
    if (boost_.waiting() && !reply.has("jp_boost_stock")) markSpent(boostedTicket_);
    EventCenter::pushEvent(EVENTNAMES::THEME::THEME_JP_BOOST_COLLECT, reply);
    boost_.finish(reply.at("bonus_game.broadcast_jp")[boostedIndex_]["jp_win"].number(boostedWin_));
}

void JackpotBoostControl::collectExpired(const Ticket& ticket, Once<Prize> collected)
{
    convert_.send({{"boost_id", ticket.id}}, std::move(collected), [id = ticket.id] { markSpent(id); });
}

// Writes back the whole stock without this ticket. An id that is not in it changes nothing.
void JackpotBoostControl::markSpent(const Value& id)
{
    Value left = Value::table();
    for (const Value& other : DataCenter::get("user.jp_boost_stock").list())
        if (other[1] != id) left.add(other);
    Keeper::take("", {{"jp_boost_stock", left}});
}
