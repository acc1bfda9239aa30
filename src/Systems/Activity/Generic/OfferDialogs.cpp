/*
 * Chooses the shared dialog for an activity that sells something, by its id and then by the
 * products in its state.
 */
#include "src/Systems/Activity/Generic/OfferDialogs.h"

#include "src/Systems/Activity/ActivityBuyAllBase/BuyAllDialog.h"
#include "src/Systems/Activity/ActivityOfferBase/HolidayDealDialog.h"
#include "src/Systems/Activity/ActivityQueries.h"

#include <algorithm>

std::shared_ptr<CreatorNode> makeOfferDialog(const std::string& activityName, const Value& data)
{
    const ActivityConfigEntry* entry = ActivityQueries::getActivityConfig(activityName);
    if (!entry) return nullptr;
    // The id is asked first, so a listed deal gets its own dialog even if its state has
    // `product_info` too.
    if (isHolidayDeal(entry->id())) return std::make_shared<HolidayDealDialog>(activityName, data);
    if (!entry->state()["product_info"].empty()) return std::make_shared<BuyAllDialog>(activityName, data);
    return nullptr;
}

bool isHolidayDeal(int activityId)
{
    // The ids must stay in ascending order, because the binary search below relies on it. An id
    // added out of order could be missed, or hide others.
    constexpr int kDeals[] = {40032, 40033, 40034, 40035, 40037, 40044, 40046, 40049, 40054, 40056, 40059,
                              40062, 40064, 40066, 40070, 40074, 40077, 40080, 40083, 40087, 40093, 40096,
                              40099, 40102, 40105, 40112, 40117, 40120, 40123, 40126, 40130, 40135, 40140,
                              40145, 40150, 40151, 40155, 40161, 40167, 40172, 40177, 40182, 40187};
    return std::ranges::binary_search(kDeals, activityId);
}
