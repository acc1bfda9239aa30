/*
 * Shows the time left for the deal in the events center, with a button that leads to its main
 * dialog. The registry entry at the end builds the page under the name by which it is requested.
 */
#include "engine/text/Label.h"
#include "src/Common/ClassRegistry.h"
#include "src/Systems/Activity/Activities/TotemDeal2025/TotemDealActController.h"
#include "src/Systems/Activity/ActivityCenterControl.h"
#include "src/UI/Labels/CountDownLabel.h"
#include "src/UI/Popup/CreatorNode.h"
#include "src/UI/UICommonButton.h"

namespace {

/// The deal's page in the events center.
class TotemDealCenterPage : public CreatorNode {
public:
    TotemDealCenterPage() : CreatorNode("activities/totem_deal_2025/ui/center_page")
    {
        // The label asks for the time left again as it runs, and the lower bound keeps it at zero
        // once the event has ended.
        CountDownLabel::start(root().need<Label>("time_label"), [] {
            return std::max(
                0.0, ActivityCenterControl::getInstance().getActivityLeftTime(TotemDealActController::kName));
        });
        UICommonButton::create(root().need("go_node"),
                               {"LET'S GO", [this] {
                                    // The page hides before the main dialog opens, so the two are
                                    // not stacked.
                                    hide();
                                    TotemDealActController::getInstance().openMainDialog();
                                }});
    }
};

const ClassRegistry::Entry totemDealCenterPage("totem_deal_2025/ActivityCenterDialog",
                                               [](const Value&, const Once<>&) {
                                                   return std::make_shared<TotemDealCenterPage>();
                                               });

} // namespace
