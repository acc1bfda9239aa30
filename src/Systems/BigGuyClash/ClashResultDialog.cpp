/*
 * Fills in both sides' heads and scores, and keeps the clash's header visible above the dialog
 * while it is open. Showing lifts the header into the dialog's slot and reduces it to its bar;
 * closing puts it back before anything else happens. Derived dialogs that override onShow() or
 * onClose() have to call these versions, or the header is not lifted or not returned.
 */
#include "src/Systems/BigGuyClash/ClashResultDialog.h"

#include "engine/text/Label.h"
#include "src/Common/RunningTheme.h"
#include "src/Event/EventCenter.h"
#include "src/Systems/BigGuyClash/BigGuyClashControl.h"
#include "src/Systems/BigGuyClash/BigGuyClashThemeNode.h"
#include "src/Systems/BigGuyClash/ClashLook.h"
#include "src/Systems/ThemeSuspensionHeader/SuspensionHeaderControl.h"
#include "src/UI/ThemePause.h"

ClashResultDialog::ClashResultDialog(std::string_view layout)
    : CreatorNode(layout), clash_(BigGuyClashControl::getInstance())
{
}

void ClashResultDialog::showSides(Node& sides, const char* head, float playerSize, float opponentSize)
{
    Node &player = sides.need("self_node"), &opponent = sides.need("robot_node");
    ClashLook::addPlayerHead(player.need(head), playerSize);
    player.need<Label>("lbl").setText(ClashLook::bananaText(clash_.getPlayerCurrentBanana()));
    ClashLook::addOpponentHead(opponent.need(head), opponentSize);
    opponent.need<Label>("lbl").setText(ClashLook::bananaText(clash_.getCurrentRobotProgress()));
    opponent.need<Label>("name_lbl").setText(clash_.getRobotName());
}

void ClashResultDialog::onShow()
{
    // The cast gives null for a missing node or one of another class. The dialog then opens
    // without a header.
    auto* header = dynamic_cast<BigGuyClashThemeNode*>(clash_.getBigGuyClashThemeNode().get());
    if (!header || !header->isRunning()) return;
    lifted_.lift(*header, node().need("slot_node"));
    // Lets the header keep moving in its slot while the dialog is open.
    ThemePause::resumeAllActionsOnNode(*header);
    header->showAsResult();
}

void ClashResultDialog::onClose()
{
    // Comes before the check for the theme, so the header goes back even when the theme has been
    // left. The mask and the refresh matter only inside a theme.
    lifted_.putBack();
    if (!CurrentScene::inTheme()) return;
    hideMask(0.1);
    if (refreshesHeader_)
        EventCenter::pushEvent(EVENTNAMES::HEADER::UPDATE_SUSPENSION_HEADER, {{"withSpineLight", true}});
}
