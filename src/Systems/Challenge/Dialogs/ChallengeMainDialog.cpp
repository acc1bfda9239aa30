/*
 * Builds the ladder's main dialog in its constructor, with one of two layouts depending on whether
 * the ladder has extra prizes. That same flag chooses how the prizes and the mission are drawn:
 * one prize, a level prize beside an extra one, or the endless prize at the top level. When a
 * promotion closes, the opener's callback may be handed on to a guide popup.
 */
#include "src/Systems/Challenge/Dialogs/ChallengeMainDialog.h"

#include "engine/draw/Sprite.h"
#include "src/Common/FONTS.h"
#include "src/HControllers/Jukebox.h"
#include "src/Model/DataCenter.h"
#include "src/Systems/Challenge/ChallengeArt.h"
#include "src/Systems/Challenge/ExtraPrizeItem.h"
#include "src/Systems/Challenge/PrizePair.h"
#include "src/UI/CreatorUITools.h"
#include "src/UI/Popup/Popup.h"
#include "src/UI/Popup/PopupController.h"
#include "src/UI/SpineTools.h"

namespace {

const Popup<ChallengeMainDialog> challengeMainPopup(ChallengeConfig::kMainPopup, {ChallengeConfig::kName});

// Completed with the mission's type for the upper block, and with "1" or "2" for the one added
// after it.
constexpr const char* kMissionBlocks = "challenge/ui/node_label_";
constexpr PrizePair::Place kLeftOfPlus{-40, 0.42f};

/// Each "%s" takes the next of the amounts.
std::string withAmounts(std::string text, std::initializer_list<std::string> amounts)
{
    // "Win %s at %s" with "10" and "5K" becomes "Win 10 at 5K". Amounts without a place are
    // dropped, and places without an amount stay as they are.
    for (const std::string& amount : amounts)
        if (size_t at = text.find("%s"); at != std::string::npos) text.replace(at, 2, amount);
    return text;
}

} // namespace

ChallengeMainDialog::ChallengeMainDialog(const Value& params)
    : ChallengeLadderDialog(ChallengeControl::getInstance().showsExtraPrize() ? "challenge/ui/challenge_main2"
                                                                              : "challenge/ui/challenge_main",
                            params),
      isPromotion_(params["from"] == "extra_prize")
{
    // Marked as soon as the dialog is built, so the promotion counts however the player leaves it.
    if (isPromotion_) ladder_.markExtraPrizePromotionShown();
    addDecoration();
    startCountdown(ChallengeRules::kSettleSeconds);
    onClick("root.btn_close", [this] {
        Jukebox::playMusic("common_btn_close_music");
        hide();
    });
    showGrandPrize(root().need("node_coins.sprt_coin"), root().need<Label>("node_coins.label_coins"), 475);
    showProgress(bar_, progress_.need<Label>("label_progress"));

    if (!hasExtraPrizeFlag) {
        Node& sparkle = progress_.need("spine_lizi");
        sparkle.changeParent(bar_.getProgressBar(), false);
        // Set after the move, as the position is measured in the new parent.
        sparkle.setPosition(216, 16);
        ChallengeArt::createCommonReward(ladder_.getLevelPrize(), prize_);
    } else if (ladder_.isMaxLevel()) {
        createEndlessReward();
    } else {
        createCurReward();
    }
    if (const ChallengeConfig::Mission* mission = ladder_.getMissionConfig()) showMission(*mission);
}

void ChallengeMainDialog::addDecoration()
{
    bool isSpins = ladder_.getMissionType() == ChallengeRules::kSpinMission;
    SpineTools::addSpineAnimation(
        root().need("spine_decoration"),
        {.file = isSpins ? "challenge/spines/spin_challenge/ad" : "challenge/spines/main/Challenge_tc",
         .animateName = isSpins ? "animation" : "ani2_1",
         .isLoop = true});
}

/// A player's first promotion is followed by the guide that shows him the extra prize in the header, which
/// has none to show in the round's last minutes.
void ChallengeMainDialog::onClose()
{
    if (!isPromotion_ || !hasExtraPrizeFlag || ladder_.isMaxLevel() || ladder_.inSettleTime()) return;
    // The guide stores this 1 itself when it shows, so a promotion that closes without opening it
    // leaves the chance to the next.
    if (DataCenter::get(ChallengeConfig::kExtraGuideShown) == 1) return;
    // takeClosed() runs before onClosed() sets the new callback, so the opener's is held in the
    // lambda. It is called at once if the header is missing by then; otherwise the guide gets it,
    // and the opener waits for that popup too. Nothing here refers to this dialog.
    onClosed([closed = takeClosed()](const Value& result) {
        if (!ChallengeControl::getInstance().getChallengeNode()) return closed(result);
        PopupController::getInstance().popupDialogDirectly(ChallengeConfig::kExtraGuidePopup, {}, closed);
    });
}

// --- The mission ---

void ChallengeMainDialog::showMission(const ChallengeConfig::Mission& mission)
{
    SpineTools::addSpineAnimation(
        progress_.need("token_parent"),
        {.file = mission.spine_icon.path, .animateName = mission.spine_icon.anim_idle, .isLoop = true});
    // The layout with extra prizes builds its text from separate blocks instead of the one label
    // below.
    if (hasExtraPrizeFlag) return showExtraPrizeMission(mission);
    root()
        .need<Label>("label_content")
        .setText(withAmounts(mission.desc_dialog,
                             {ChallengeConfig::parser(ladder_.getTarExp()), targetBetText()}));
}

void ChallengeMainDialog::showExtraPrizeMission(const ChallengeConfig::Mission& mission)
{
    CreatorUITools& layouts = CreatorUITools::getInstance();
    Node& blocks = root().need("node_label");
    std::string type = std::to_string(mission.type);
    // A mission type without a layout of its own gets no upper block and keeps the default
    // background.
    if (layouts.hasLayout(kMissionBlocks + type)) {
        Node& upper = blocks.add(layouts.createUi(kMissionBlocks + type));
        auto& target = upper.need<Label>("label_content3");
        target.setText(withAmounts(target.text(), {ChallengeConfig::parser(ladder_.getTarExp())}));
        if (mission.type == ChallengeRules::kSpinMission)
            upper.need<Label>("label_content2")
                .setText("Spin at " + targetBetText() + " or higher to collect!");
        root().need<Sprite>("sprt_bg2").setPicture("#challenge/textures/challenge_main/bg_" + type + ".png");
    }
    blocks.add(layouts.createUi(kMissionBlocks + std::string(ladder_.isMaxLevel() ? "2" : "1")));
}

std::string ChallengeMainDialog::targetBetText() const
{
    return FONTS::formatByExactLength(ladder_.getMissionInfo()["target_bet"].number(), 5, {}, false);
}

// --- The prizes of a ladder with extra prizes ---

void ChallengeMainDialog::createCurReward()
{
    Value extra = ladder_.getExtraPrize();
    if (extra.empty()) return;
    // The extra prize is about 104 wide around its origin, so at 55 in full size it reaches from
    // about 3 to 107, clear of the smaller level prize on the left.
    PrizePair pair = PrizePair::addTo(prize_, kLeftOfPlus, {55, 1});
    ChallengeArt::createCommonReward(ladder_.getLevelPrize(), pair.left);
    // Only the prize is passed; the item takes the end of its countdown from the ladder.
    pair.right.add(std::make_shared<ExtraPrizeItem>(ExtraPrizeItem::Params{.extra_prize = extra}));
}

void ChallengeMainDialog::createEndlessReward()
{
    bar_.setPicture("#challenge/textures/endless_item/progress.png", {29, 0, 2, 23});
    // The track below is 10 larger in both directions, 443 x 33 against 433 x 23, so change the
    // two sizes together.
    bar_.setSize({433, 23});
    progress_.need("sprt_track").setSize({443, 33});

    Value prize = ladder_.getEndlessPrize();
    // A single reward stands alone at 0.52, larger than the 0.42 of a pair, and the progress moves
    // to make room. Several rewards are split over the two places, and an empty prize draws
    // nothing.
    if (prize.count() == 1) {
        ChallengeArt::createCommonReward(prize, prize_);
        prize_.setScale(0.52f);
        prize_.setPosition(180, 5);
        progress_.setPosition(40, progress_.y());
    } else if (!prize.empty()) {
        prize_.setPosition(225, prize_.y()); // beside the longer bar
        PrizePair::addTo(prize_, kLeftOfPlus, {55, kLeftOfPlus.scale}).showSplit(prize);
    }
}
