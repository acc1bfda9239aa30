/*
 * Computes coins from dollars, the player's coins per dollar and a multiplier; the store's
 * functions go through getCommonCoins with the VIP multiplier.
 */
#include "src/Model/PrizeDataGenerator.h"

#include "rules/Store/CashCoins.h"
#include "src/Model/DataCenter.h"

Value PrizeDataGenerator::getCommonCoins(const Value& prize, const Value& context)
{
    if (!prize["cash"].isNumber()) return prize;
    // A context that is itself a number wins, then its `wt_multi`, then 1.
    double multiplier = context.number(context["wt_multi"].number(1));
    double perDollar = DataCenter::get("user.one_dollar_coins").number(150'000);
    prize.set("coins", cashCoins(prize["cash"].number(), perDollar, multiplier));
    return prize;
}

Value PrizeDataGenerator::getStoreCoins(const Value& benefits)
{
    return getCommonCoins(benefits, DataCenter::get("user.vip.vip_mul"));
}

double PrizeDataGenerator::getStoreOriginCoins(double price)
{
    return getStoreCoins({{"cash", price}})["coins"].number();
}
