/*
 * Keeps the open orders of a level and matches their slots with things on the board. The match is
 * stored twice, as a place in the slot and as a selected mark on the cell, and
 * refreshAllOrderNode() rewrites both together. It has to run after the board changes, since the
 * search for helpful merges skips marked cells and works from the slots left empty. The checks
 * before a merge or sale compare what would stay on the board with what all orders ask for.
 */
#include "src/Systems/Activity/Activities/MergeGame/MergeOrders.h"

#include <algorithm>

// An order without slots counts as ready.
bool MergeOrders::Order::isReady() const
{
    return std::ranges::all_of(food_list, [](const Slot& slot) { return slot.selected_food.has_value(); });
}

Value MergeOrders::Order::places() const
{
    Value list = Value::table();
    for (const Slot& slot : food_list)
        if (slot.selected_food) list.add(slot.selected_food->toValue());
    return list;
}

void MergeOrders::setMissions(const Value& mission_info)
{
    orders_.clear();
    // Numbers run from 1 until the first missing entry. Collected missions are skipped but keep
    // their number, so if the first is collected, the next order is still number 2.
    for (int number = 1; Value told = mission_info[number]; ++number) {
        if (told["collected"] == 1) continue;
        Order order{number, {}, told["prize"]};
        for (const Value& value : told["mission"].list())
            order.food_list.push_back({static_cast<int>(value.integer()), {}});
        orders_.push_back(std::move(order));
    }
    // Small orders come first and so get the first pick of the things. The stable sort keeps the
    // list's order among equals.
    std::ranges::stable_sort(orders_, {}, [](const Order& order) { return order.food_list.size(); });
    refreshAllOrderNode();
}

void MergeOrders::refreshAllOrderNode()
{
    std::vector<Place> places = board_.places();
    // Old marks go first, or cells bound last time would look taken.
    for (Place place : places) board_.cell(place).selected = false;
    for (Order& order : orders_)
        for (Slot& slot : order.food_list) {
            auto found = std::ranges::find_if(places, [&](Place place) {
                // The mark keeps one thing from serving two slots: two slots of the same value
                // need two cells.
                return board_.cell(place).value == slot.value && !board_.cell(place).selected;
            });
            slot.selected_food.reset();
            if (found == places.end()) continue;
            slot.selected_food = *found;
            board_.cell(*found).selected = true;
        }
}

// Counts filled slots too, as their things are still needed on the board.
int MergeOrders::countWanted(int value) const
{
    int count = 0;
    for (const Order& order : orders_)
        count += static_cast<int>(std::ranges::count(order.food_list, value, &Slot::value));
    return count;
}

bool MergeOrders::checkIsTargetMenu(const std::vector<Place>& leaving) const
{
    return std::ranges::any_of(leaving, [this](Place taken) {
        const MergeFood& food = board_.cell(taken);
        return board_.bindsOrders ? food.selected : countWanted(food.value) > 0;
    });
}

bool MergeOrders::areSpare(const std::vector<Place>& leaving) const
{
    // Works on a copy from which all leaving things are removed at once. With three of a value on
    // the board and two wanted, taking two leaves one, which is too few.
    MergeMap staying = board_.getNewMap();
    for (Place place : leaving) staying.at(place) = MergeMap::kEmpty;
    return std::ranges::all_of(leaving, [&](Place taken) {
        int value = board_.cell(taken).value;
        return staying.count(value) >= countWanted(value);
    });
}

int MergeOrders::getCompleteMissionCount(const Value& mission_info)
{
    int count = 0;
    for (const Value& mission : mission_info.list()) count += mission["collected"] == 1;
    return count;
}

// --- Merges that help ---

std::vector<int> MergeOrders::getUnfinishedOrderTargets() const
{
    // The set drops duplicates and sorts by value, and types above the chains are left out, as
    // they are not to be reached by these merges.
    std::set<int> targets;
    for (const Order& order : orders_)
        for (const Slot& slot : order.food_list)
            if (!slot.selected_food && MergeMap::typeOf(slot.value) <= MergeMap::kChains)
                targets.insert(slot.value);
    return {targets.begin(), targets.end()};
}

std::optional<MergeBoard::Pair> MergeOrders::findPair(int value, Dimmed dimmed) const
{
    // The top level cannot be merged further.
    if (MergeMap::levelOf(value) >= MergeMap::topLevel(MergeMap::typeOf(value))) return {};
    std::vector<Place> plain, dark;
    for (Place place : board_.places()) {
        const MergeFood& food = board_.cell(place);
        if (food.selected) continue;
        if (food.value == value) plain.push_back(place);
        if (food.value == value + MergeMap::kDimmed) dark.push_back(place);
    }
    // A dimmed thing serves just as the target, so a plain one is needed to move onto it.
    // Preferred takes such a pair at once, Allowed also weighs it against two plain ones: plain at
    // 3 and 9 with a dimmed one at 5 gives 3 onto 5.
    bool hasDark = dimmed != Dimmed::Never && !plain.empty() && !dark.empty();
    if (hasDark && (dimmed == Dimmed::Preferred || plain.size() < 2)) return {{plain[0], dark[0]}};
    if (plain.size() < 2) return {};
    // Of equal pairs, the first on the board.
    bool isDarkFirst = hasDark && MergeMap::indexOf(dark[0]) < MergeMap::indexOf(plain[1]);
    return {{plain[0], isDarkFirst ? dark[0] : plain[1]}};
}

std::optional<MergeBoard::Pair> MergeOrders::getAutoMergeList() const
{
    for (int target : getUnfinishedOrderTargets())
        for (int value = target - 1; MergeMap::levelOf(value) > 0; --value)
            if (auto pair = findPair(value, Dimmed::Preferred)) return pair;
    return {};
}

std::optional<MergeBoard::Pair> MergeOrders::getAutoMergeFallbackList() const
{
    // Low levels come first, and coins before pots within a level. Top levels are left out, as
    // they have nothing to become.
    for (int level = 1; level < MergeMap::topLevel(MergeMap::kCoins); ++level)
        for (int type : {MergeMap::kCoins, MergeMap::kPot})
            if (auto pair = findPair(type * 10 + level, Dimmed::Allowed)) return pair;
    std::vector<int> targets = getUnfinishedOrderTargets();
    for (int level = 1; level < MergeMap::topLevel(1); ++level)
        for (int type = 1; type <= MergeMap::kChains; ++type)
            if (std::ranges::count(targets, type * 10 + level) == 0)
                if (auto pair = findPair(type * 10 + level, Dimmed::Never)) return pair;
    return {};
}
