/*
 * Finds the jar that the better side's bananas fill and divides its pot between the two sides.
 * settle() decides the winner first and passes that on to share(), which does not compare the
 * sides itself. Lists in the block take the place of the built-in figures once they have an entry.
 */
#include "rules/BigGuyClash/ClashRules.h"

#include <algorithm>
#include <cmath>

namespace {

std::vector<double> jarFigures(const Value& list, std::vector<double> otherwise)
{
    std::vector<double> figures;
    for (const Value& figure : list.list()) figures.push_back(figure.number());
    return figures.empty() ? otherwise : figures;
}

double potOf(const Value& block, double opponentBananas)
{
    size_t jar = ClashRules::jarOf(block, std::max(block["current"].number(), opponentBananas));
    std::vector<double> pots = ClashRules::crownList(block);
    // A jar without an entry in a shorter crown list holds nothing.
    return jar == 0 || jar > pots.size() ? 0 : pots[jar - 1];
}

double qualified(double bananas)
{
    return bananas < ClashRules::kQualifying ? 0 : bananas;
}

} // namespace

std::vector<double> ClashRules::targetList(const Value& block)
{
    return jarFigures(block["target_list"], {30, 60, 120});
}

std::vector<double> ClashRules::crownList(const Value& block)
{
    return jarFigures(block["crown_list"], {1000, 2500, 5000});
}

int ClashRules::jarOf(const Value& block, double bananas)
{
    std::vector<double> targets = targetList(block);
    auto jar = static_cast<int>(targets.size());
    while (jar > 0 && bananas < targets[jar - 1]) --jar;
    return jar;
}

ClashRules::Shares ClashRules::share(const Value& block, double opponentBananas, bool playerLeads)
{
    double player = qualified(block["current"].number()), opponent = qualified(opponentBananas);
    if (player + opponent == 0) return {};
    double pot = potOf(block, opponentBananas);
    // With 60 bananas against 40 and a pot of 2500, the leader gets 1250 + 1250 * 0.6 = 2000 and
    // the other 500. Only the leader's share is rounded down; the other takes the rest, so both
    // add up to the pot.
    double leader = std::floor(pot / 2 + pot / 2 * (playerLeads ? player : opponent) / (player + opponent));
    return playerLeads ? Shares{leader, pot - leader} : Shares{pot - leader, leader};
}

ClashRules::Result ClashRules::settle(const Value& block, double opponentBananas)
{
    double bananas = block["current"].number();
    // Equal times count for the player, and so does a missing `robot_final_ts`.
    bool wasFirst = block["update_ts"].number() <= block["robot_final_ts"].number(INFINITY);
    bool hasWon = bananas == opponentBananas ? wasFirst : bananas > opponentBananas;
    return {hasWon, share(block, opponentBananas, hasWon).player};
}
