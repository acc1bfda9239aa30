/*
 * Adds up rewards one by one and gives the totals back by name. Amounts are summed, while packs
 * are counted per reward.
 */
#include "src/Systems/Activity/BaseCommonBActivityPass/PassTotals.h"

#include <algorithm>

void PassTotals::add(const Value& reward, bool countsOtherTiers)
{
    // A negative amount counts as 0, so a total never shrinks.
    coins += std::max(0.0, reward["coins"].number());
    chips += std::max(0.0, reward["chips"].number());
    wild_card += std::max(0.0, reward["wild_card"].number());
    store += std::max(0.0, reward["store"].number());
    if (reward["card"][2] == 1) ++card_1;
    if (reward["card"][2] == 2) ++card_2;

    // Just the first stamp entry is read, as tier and amount. An entry {5, 3} adds one to
    // `stamp_4`, not three, if other tiers count, and otherwise nothing.
    Value stamps = reward["stamp_list"][1];
    if (stamps[2].number() <= 0) return;
    if (stamps[1] == 2)
        ++stamp_2;
    else if (stamps[1] == 3)
        ++stamp_3;
    else if (stamps[1] == 4 || countsOtherTiers)
        ++stamp_4;
}

double PassTotals::of(std::string_view kind) const
{
    const std::pair<std::string_view, double> totals[] = {
        {"coins", coins},     {"chips", chips},         {"card_1", card_1},
        {"card_2", card_2},   {"wild_card", wild_card}, {"stamp_2", stamp_2},
        {"stamp_3", stamp_3}, {"stamp_4", stamp_4},     {"store", store}};
    for (const auto& [name, total] : totals)
        if (name == kind) return total;
    return 0;
}
