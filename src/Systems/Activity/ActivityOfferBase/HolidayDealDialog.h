#pragma once

#include "src/Controllers/Purchase/Commodity.h"
#include "src/Systems/Activity/ActivityDialogsCreator.h"

class CommonMulNode2;

/// Sells the store's deal, `user.store_info.deal`, in a holiday's colours. It stays open when the holiday's
/// time runs out, but not into a new day. Its result is true after a purchase.
class HolidayDealDialog : public ActivityBaseDialogCreator {
public:
    /// `layout` is for a holiday with art of its own; it needs the nodes of the shared one.
    HolidayDealDialog(const std::string& activityName, const Value& data,
                      std::string_view layout = kSharedLayout,
                      Commodity commodity_info = Commodity_Config::DEAL);

    void show(double delay = 0) override;

private:
    static constexpr std::string_view kSharedLayout = "activity_common/ui/holiday_deal";

    void launchCountDown() override {}
    void onShow() override;
    void initSelf();
    void onClickBuy();

    const Value deal_;
    const double multiplier_;
    const Commodity commodity_;
    CommonMulNode2& mul_node;
};
