/*
 * Compares the stock of Jackpot Boosts and gives the player one for a scenario.
 */
#include "engine/core/Clock.h"
#include "tools/holdings/Holding.h"
#include "tools/scenario/Scenario.h"
#include "tools/scenario/ScenarioServer.h"

#include <cmath>

namespace {

const Holding boostTickets("jp_boost_stock");

void giveBoostTicket(Scenario& scenario, Scenario::Line& line)
{
    // The multiplier is read before the seconds, as the line has them. The expiry is rounded down
    // to whole seconds: 60 from 1000.7 is 1060.
    double multiplier = line.number(), expiry = std::floor(Clock::wall() + line.number());
    scenario.server().change([=](Player& player) {
        Value stock = player.of("jp_boost_stock");
        // Given tickets get negative ids counted from the stock's length: -1 in an empty stock, -3
        // after two others.
        stock.add(Value::list({-1.0 - static_cast<double>(stock.length()), multiplier, expiry}));
    });
}

const bool ticketStep = [] {
    Scenario::addStep(
        "ticket", "ticket MULTIPLIER SECONDS: the player has a Jackpot Boost that expires then; before start",
        giveBoostTicket);
    return true;
}();

} // namespace
