/*
 * Registers a maker for each of the two inbox rows, and both build the same node with a different
 * title and prize type. The row sums up its part of the mail for display; its button collects
 * nothing itself but opens INBOX_COLLECT_DIALOG with the same prize type, and the request is sent
 * from there.
 */
#include "src/Common/ClassRegistry.h"
#include "src/Systems/Activity/Activities/LuckyLumo/LuckyLumoController.h"
#include "src/Systems/Activity/Generic/ActivityMailRow.h"
#include "src/Systems/CommonRewards/CommonRewardLayout.h"
#include "src/UI/UICommonButton.h"

namespace {

/// One of the inbox's two rows for an ended raffle: the prizes of its missions, or those of its draws.
class LuckyLumoMailItem : public Node {
public:
    LuckyLumoMailItem(const char* prize_type, const char* title, const Value& mail)
    {
        auto& raffle = LuckyLumoController::getInstance();
        Node& root = createActivityMailRow(*this, "inbox/ui/mail_item", raffle.getActivityName());
        root.need<Label>("title").setText(title);
        root.need("collect_node.check").setVisible(false);
        Node& well = root.need("well");
        // The well and the prizes move together, because the prizes are fitted to the well's width
        // below.
        for (Node* part : {&well, &root.need("prizes")}) part->setPosition(-26, -24);
        CommonRewardLayout::fill(root.need("prizes"),
                                 LuckyLumoController::mergeRewardsConfig2(mail[prize_type]),
                                 {.cell = {.size = 104}, .spacing = 0, .maxWidth = well.width() - 16});
        // The tap's closure keeps prize_type as a bare pointer. That holds because both makers
        // pass string literals, which outlive the row.
        UICommonButton::create(
            root.need("collect_node"),
            {"COLLECT",
             [&raffle, prize_type] {
                 raffle.openDialogByKey("INBOX_COLLECT_DIALOG", {{"prize_type", prize_type}});
             },
             3});
    }
};

const ClassRegistry::Entry luckyLumoMailItems[] = {
    {"lucky_lumo/InboxMissionItem",
     [](const Value& mail, const Once<>&) {
         return std::make_shared<LuckyLumoMailItem>("mission_prize", "Raffle Missions", mail);
     }},
    {"lucky_lumo/InboxRaffleItem", [](const Value& mail, const Once<>&) {
         return std::make_shared<LuckyLumoMailItem>("raffle_prize", "Raffle Draws", mail);
     }}};

} // namespace
