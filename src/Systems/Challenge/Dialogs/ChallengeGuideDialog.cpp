/*
 * Fills the star guide's layout in the constructor: the countdown, the grand prize, the level's
 * progress and its prize. PLAY, the mask and the way out come from the base.
 */
#include "src/Systems/Challenge/Dialogs/ChallengeGuideDialog.h"

#include "src/Event/EventCenter.h"
#include "src/Systems/Challenge/ChallengeArt.h"
#include "src/Systems/ThemeSuspensionHeader/SuspensionHeaderControl.h"
#include "src/UI/Popup/Popup.h"

static const Popup<ChallengeGuideDialog> firstStarPopup(ChallengeConfig::kGuidePopup,
                                                        {ChallengeConfig::kName});

ChallengeGuideDialog::ChallengeGuideDialog(const Value& params)
    : ChallengeLadderDialog("challenge/ui/first_star_challenge", params)
{
    // With 0 the clock runs to the very end of the round, while the main dialog's stops
    // kSettleSeconds before it.
    startCountdown(0);
    // The next ladder may come before the time is up.
    EventCenter::registerObjectEvent(
        EVENTNAMES::HEADER::UPDATE_SUSPENSION_HEADER, [this](const Value&) { expire(); }, *this);
    showGrandPrize(root().need("reward_node.coin"), root().need<Label>("reward_node.coins_label"), 626);

    Node& block = root().need("title_progress");
    auto& bar = block.need<SpriteBar>("progress");
    showProgress(bar, block.need<Label>("progress_label"));
    bar.changeIntoClip(block.need("progress_particle"));
    ChallengeArt::createCommonReward(ladder_.getLevelPrize(), block.need("node_prize"));
}
