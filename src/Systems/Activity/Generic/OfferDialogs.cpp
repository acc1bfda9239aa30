#include "src/Systems/Activity/Generic/OfferDialogs.h"

#include "src/Systems/Activity/ActivityBuyAllBase/BuyAllDialog.h"
#include "src/Systems/Activity/ActivityOfferBase/HolidayDealDialog.h"
#include "src/Systems/Activity/ActivityQueries.h"

std::shared_ptr<CreatorNode> makeOfferDialog(const std::string& activityName, const Value& data)
{
    const ActivityConfigEntry* entry = ActivityQueries::getActivityConfig(activityName);
    Value state = entry ? entry->state() : Value();
    if (state["holiday_deal"]) return std::make_shared<HolidayDealDialog>(activityName, data);
    if (!state["product_info"].empty()) return std::make_shared<BuyAllDialog>(activityName, data);
    return nullptr;
}
