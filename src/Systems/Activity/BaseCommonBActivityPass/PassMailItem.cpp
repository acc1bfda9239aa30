/*
 * Builds the inbox row of an ended pass and leads the player through its prizes. One table gives
 * their order, for the lines of the row as well as for the dialogs. COLLECT opens the first
 * waiting prize's dialog, and each dialog's result decides whether openPassMailPrizes goes on. The
 * popups must have been declared by then.
 */
#include "src/Systems/Activity/BaseCommonBActivityPass/PassMailItem.h"

#include "engine/draw/Sprite.h"
#include "src/Common/ClassRegistry.h"
#include "src/Systems/Activity/BaseCommonBActivityPass/BaseInboxRewardsDialog.h"
#include "src/Systems/Activity/BaseCommonBActivityPass/BaseRankRewardsDialog.h"
#include "src/Systems/Activity/Generic/ActivityMailRow.h"
#include "src/Systems/Inbox/InboxControl.h"
#include "src/UI/CreatorUITools.h"
#include "src/UI/Popup/PopupController.h"
#include "src/UI/UICommonButton.h"

namespace {

struct PassMailPrize {
    const char *prize_type, *popupSuffix, *picture;
    const char* words; // null for the place
};
// A suffix joined to the activity's name must be the key of a declared popup, and prize_type is
// the key of the prize in the mail.
constexpr PassMailPrize kPassMailPrizes[] = {{"all_pass", "_rewards", "rewards", "Pass rewards"},
                                             {"piggy", "_box", "bank", "Bonus Bank"},
                                             {"pass_rank", "_rank_rewards", "place", nullptr}};

template <class Dialog>
void declarePassMailPopup(const std::string& name, const char* suffix)
{
    // Holds its own copy of the name, since it is called after this function has returned.
    auto create = [name](const std::string&, const Value& data) {
        return std::make_shared<Dialog>(name, data);
    };
    PopupController::declare(
        name + suffix,
        {.create = create, .packages = {{"system", "pass_common"}, {"system", "activity_common"}}});
}

/// Belongs to no row, since the inbox builds its rows anew after each prize.
void openPassMailPrizes(const std::string& name, size_t first)
{
    Value mail = InboxControl::mailOfEvent(name).content;
    // Opens at most one dialog per call. With `all_pass` and `pass_rank` in the mail, the first
    // call opens entry 0; once that is collected, the call from 1 skips `piggy` and opens entry 2,
    // and the call from 3 finds nothing left.
    for (size_t i = first; i < std::size(kPassMailPrizes); ++i) {
        if (!mail[kPassMailPrizes[i].prize_type]) continue;
        auto closed = [name, i](const Value& isCollected) {
            // A dialog closed without collecting, or an inbox that is no longer open, ends the
            // series.
            if (isCollected && PopupController::getInstance().getDialogByKey(InboxControl::kPopup))
                openPassMailPrizes(name, i + 1);
        };
        return PopupController::getInstance().popupDialogDirectly(name + kPassMailPrizes[i].popupSuffix,
                                                                  {{"prizes_data", mail}}, closed);
    }
}

} // namespace

void PassMailItem::declare(const std::string& name)
{
    declarePassMailPopup<BaseInboxRewardsDialog>(name, "_rewards");
    declarePassMailPopup<BaseRankRewardsDialog>(name, "_rank_rewards");
    const ClassRegistry::Entry row(name + "/MailItem", [name](const Value& mail, const Once<>&) {
        return std::make_shared<PassMailItem>(name, mail);
    });
}

PassMailItem::PassMailItem(const std::string& name, const Value& mail)
{
    constexpr float kLineHeight = 36;
    Node& root = createActivityMailRow(*this, "pass_common/ui/mail_item", name);
    Node& lines = root.need("prizes");
    float y = 0;
    for (const PassMailPrize& prize : kPassMailPrizes) {
        if (!mail[prize.prize_type]) continue;
        Node& line = lines.add(CreatorUITools::getInstance().createUi("pass_common/ui/mail_line"));
        line.setName(prize.prize_type);
        line.setPosition(0, std::exchange(y, y - kLineHeight));
        line.need<Sprite>("icon").setPicture("#pass_common/textures/prize/" + std::string(prize.picture) +
                                             ".png");
        line.need<Label>("label").setText(prize.words ? prize.words : BaseRankRewardsDialog::placeOf(mail));
    }
    // Centres the lines on the node's old position: after three lines y is -108, so the node moves
    // up by 36 and the middle line lands there. After one line it does not move.
    lines.setPosition(lines.x(), lines.y() - (y + kLineHeight) / 2);
    UICommonButton::create(root.need("collect_node"),
                           {"COLLECT", [name] { openPassMailPrizes(name, 0); }, 3});
}
