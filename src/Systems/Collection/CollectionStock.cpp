/*
 * Answers what the player holds: gift points, store points, wild cards and stored packs. The
 * figures come from the collection's data on each call. The store's red point joins two
 * conditions, enough points for the dearest item and a hiding time kept on the device. Both wild
 * card getters first drop expired cards, so positions in the stock can shift between calls.
 */
#include "src/Systems/Collection/CollectionStock.h"

#include "src/Common/ServerClock.h"
#include "src/Model/User.h"
#include "src/Model/libMM.h"
#include "src/Systems/Collection/CollectionBlock.h"
#include "src/Systems/Collection/CollectionControl.h"

#include <cmath>

namespace {

constexpr const char* SHOP_RED_HIDE_TS_KEY = "collection_shop_red_hide_ts";

int giftFigure(const char* field, bool use_system_data)
{
    return CollectionBlock::count(CollectionControl::getInstance().getData(use_system_data)[field]);
}

bool canAffordDearestItem()
{
    int cost = CollectionStock::getStoreMaxTokenCost();
    // An empty store has a dearest cost of 0, which any balance would meet, so 0 counts as not
    // affordable.
    return cost > 0 && CollectionStock::getStoreTokenCount() >= cost;
}

bool isWildAlive(const Value& expiry)
{
    return expiry.number() > 0 && ServerClock::getTsLeftTimeNew(expiry) > 0;
}

/// Drops the expired wild cards at the head of the stock, and returns it.
Value updateWildEndTs()
{
    // Cards are tested from the head until one is alive, so the stock must be ordered by expiry,
    // soonest first.
    Value stock = CollectionBlock::get()["wild_stock"];
    while (stock.length() > 0 && !isWildAlive(stock[1])) stock.removeItem(1);
    return stock;
}

} // namespace

// --- Gifts ---

int CollectionStock::getGiftCurPoints(bool use_system_data)
{
    return giftFigure("exc_points", use_system_data);
}

int CollectionStock::getGiftTarPoints(bool use_system_data)
{
    int target = giftFigure("exc_target", use_system_data);
    // A target that is not positive is replaced, so getGiftProgress() can divide by it.
    return target > 0 ? target : 999;
}

int CollectionStock::getGiftCount(bool use_system_data)
{
    return giftFigure("exc_count", use_system_data);
}

double CollectionStock::getGiftProgress(bool use_system_data)
{
    int target = getGiftTarPoints(use_system_data);
    // Points beyond a full ring start the next one: 250 points with a target of 100 show 50
    // percent, and exactly 200 show 0.
    return 100.0 * (getGiftCurPoints(use_system_data) % target) / target;
}

// --- The point store ---

Value CollectionStock::getStoreData()
{
    return CollectionBlock::get()["point_store"];
}

int CollectionStock::getStoreTokenCount()
{
    return CollectionBlock::count(CollectionBlock::get()["store_points"]);
}

int CollectionStock::getStoreMaxTokenCost()
{
    int most = 0;
    for (const Value& row : getStoreData().list()) most = std::max(most, CollectionBlock::count(row[1]));
    return most;
}

bool CollectionStock::canShowShopRedPoint()
{
    if (CollectionSeason::isSeasonCompleted() || !canAffordDearestItem()) return false;
    return ServerClock::getNewServerTime() / 1000 >= libMM::getTimeForKey(SHOP_RED_HIDE_TS_KEY, libMM::kDay);
}

void CollectionStock::markShopOpened()
{
    constexpr double kDay = 86'400;
    // A visit without enough points sets no hiding time, so the red point can still appear later
    // that day.
    if (!canAffordDearestItem()) return;
    double nextDay = User::getInstance().getNextDayTs();
    // The known day change may already have passed. Whole days are then added until it is no
    // longer behind the clock: 90,000 seconds overdue round up to two days, or 172,800 seconds.
    double overdue = std::max(0.0, std::floor(ServerClock::getNewServerTime() / 1000) - nextDay);
    libMM::setIntegerForKey(SHOP_RED_HIDE_TS_KEY, nextDay + kDay * std::ceil(overdue / kDay));
}

// --- Wild cards ---

int CollectionStock::getWildCardCount()
{
    return static_cast<int>(updateWildEndTs().length());
}

double CollectionStock::getWildEndTs(int idx)
{
    // Positions count from 1, after the expired cards are gone. A position without a living card
    // gives 0.
    Value expiry = updateWildEndTs()[idx];
    return isWildAlive(expiry) ? expiry.number() : 0;
}

// --- Stored packs ---

Value CollectionStock::getStoredCardPack()
{
    return checkHasStored() ? CollectionBlock::get()["store_card"] : Value::table();
}

bool CollectionStock::checkHasStored()
{
    return CollectionBlock::get()["store_card"].isTable();
}

// A table of packs can exist with nothing in it, so checkHasStored() is not enough. Counts of 0
// and 2 add up to 2 and can be collected, while all zeros cannot.
bool CollectionStock::checkCanStored()
{
    double packs = 0;
    for (const Value& count : getStoredCardPack().list()) packs += count.number();
    return packs > 0;
}
