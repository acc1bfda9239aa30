/*
 * Decides whether the mask over the ladder's header shows, and what it says. refresh() works this
 * out anew from the permission kept by setAllowed(), the theme's bet and the ladder's state, then
 * chooses the locked or unlocked look and fills in the bet the player needs.
 */
#include "src/Systems/Challenge/Header/ChallengeBetMask.h"

#include "engine/text/Label.h"
#include "src/Common/FONTS.h"
#include "src/SlotGameTheme/core/BaseSlotControl.h"
#include "src/Systems/Activity/ActivityCenterControl.h"
#include "src/Systems/Challenge/ChallengeArt.h"
#include "src/Systems/Challenge/ChallengeControl.h"
#include "src/UI/CreatorUI/CreatorLayout.h"

std::string ChallengeBetMask::withTargetBet(std::string text, double factor)
{
    // A target of 1000 with a factor of 1.1 gives 1100. Only the first "%s" is replaced, so the
    // "10% bet" in a text stays untouched.
    double bet = ChallengeControl::getInstance().getMissionInfo()["target_bet"].number() * factor;
    if (size_t place = text.find("%s"); place != text.npos)
        text.replace(place, 2, FONTS::formatByExactLength(bet, 5, {}, false));
    return text;
}

void ChallengeBetMask::setAllowed(bool isAllowed)
{
    isAllowed_ = isAllowed;
    refresh();
}

void ChallengeBetMask::refresh()
{
    const ChallengeControl& ctl = ChallengeControl::getInstance();
    auto theme = CurrentScene::getThemeCtl<BaseSlotControl>();
    // Without a theme the bet counts as 0, which is below any positive target.
    bool isTooLow = (theme ? theme->getCurBet() : 0) < ctl.getTargetBet();
    bool canRaiseBet = !theme || !theme->isInFG();
    bool countsBets = ctl.getMissionType() != ChallengeRules::kLevelUpMission;
    node().setVisible(isAllowed_ && isTooLow && canRaiseBet && countsBets && !ctl.isCompleted());
    // A hidden mask keeps its old texts; they are set again by the refresh that shows it.
    if (!node().isVisible()) return;
    node().need("unlocked_node").setVisible(ctl.isUnlock());
    node().need("locked_node").setVisible(!ctl.isUnlock());
    node().need<Label>("locked_node.label_left").setText(withTargetBet("Spin at %s or higher to play!"));
    refreshMaskUnlockNode();
}

void ChallengeBetMask::refreshMaskUnlockNode()
{
    Node& row = node().need("unlocked_node.node_layout");
    bool isBigWin = ChallengeControl::getInstance().getMissionType() == ChallengeRules::kBigWinMission;
    // The spine can be null, and the row then goes without it.
    if (Skeleton* token =
            ChallengeArt::createSpine(isBigWin ? "item_light" : "item_light2", row.need("node_spine"))) {
        if (isBigWin) token->play("ani1_1", true);
        token->setScale(0.6f);
    }
    bool isRaised = ActivityCenterControl::getIsAnyExtraCoinRateActivityAvailable();
    auto& firstLine = node().need<Label>("unlocked_node.label1");
    firstLine.setVisible(isRaised);
    firstLine.setText(withTargetBet("Spin at %s (with an extra 10% bet) or", 1.1));
    // When the rate is raised the sentence starts in label1 and ends here; otherwise this label
    // holds all of it, and the row moves back to 0.
    row.need<Label>("label2").setText(isRaised
                                          ? "higher for a chance to collect"
                                          : withTargetBet("Spin at %s or higher for a chance to collect"));
    row.setPosition(0, isRaised ? -16 : 0);
    // Comes last, since the new text changes the width of the row.
    row.component<CreatorLayout>()->updateLayout();
}
