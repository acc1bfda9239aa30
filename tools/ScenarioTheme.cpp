/*
 * Adds script steps for entering a slot theme and for comparing coins between client and server.
 * The comparison reads the client's user directly and finds the same player on the scenario's
 * server by the user's id, so it is meant for a player who has logged in.
 */
#include "engine/Text.h"
#include "src/Common/Config.h"
#include "src/Model/User.h"
#include "src/SlotGameTheme/core/BaseSlotControl.h"
#include "src/SlotGameTheme/core/ThemeEntrance.h"
#include "tools/Scenario.h"
#include "tools/ScenarioServer.h"

#include <stdexcept>

namespace {

void visit(Scenario&, Scenario::Line& line)
{
    int themeid = static_cast<int>(line.number());
    if (!ThemeEntrance::getInstance().enterTheme(themeid)) throw std::runtime_error("there is no such theme");
}

/// The client pays what the player saw, the server what it knows of.
void expectCoins(Scenario& scenario, Scenario::Line& line)
{
    const User& user = User::getInstance();
    auto player = scenario.server().server().players().get(user.getUserID());
    // Without an amount the server's coins become the wanted number, so the check is whether both
    // sides agree. With 900 on the client and 1000 on the server, a bare coins fails, and so does
    // coins 900, because both must have the amount.
    double wanted = line.empty() ? player->coins : line.number();
    if (user.getCoins() != wanted || player->coins != wanted)
        throw std::runtime_error(
            format("the client has %.0f coins, the server %.0f", user.getCoins(), player->coins));
}

const bool areAdded = [] {
    Scenario::addStep("visit", "visit THEME: enters a slot theme, as a tap on its icon does", visit);
#ifdef VEXA_QA
    // The step exists only in builds that define VEXA_QA; elsewhere a script using it fails as
    // with an unknown word.
    Scenario::addStep("qa", "qa: slot themes have the testers' button; before it is entered",
                      [](Scenario&, Scenario::Line&) { Config::ZRV_PACKAGE_ENABLED = true; });
#endif
    Scenario::addExpectation(
        "coins", "coins [AMOUNT]: client and server have so many for the player; without one, as many",
        expectCoins);
    return true;
}();

} // namespace
