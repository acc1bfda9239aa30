/*
 * Presents the outcome of a finished clash and sends the request that collects its reward. The
 * kind of reward shown is fixed at construction, but the server's reply decides how it is paid:
 * crowns fly to the ladder, and other prizes fly from the reward node. The theme's header is
 * forced on for this, with its earlier state kept in BigGuyClashControl. That state is restored
 * when the dialog closes or, if crowns are flying, after they have been counted.
 */
#include "engine/core/Text.h"
#include "engine/draw/Sprite.h"
#include "src/Common/FONTS.h"
#include "src/SlotGameTheme/core/BaseSlotControl.h"
#include "src/Systems/Activity/ActivityBase/EventLayout.h"
#include "src/Systems/ActivitySidebar/ActivitySidebarController.h"
#include "src/Systems/BigGuyClash/BigGuyClashControl.h"
#include "src/Systems/BigGuyClash/ClashLook.h"
#include "src/Systems/BigGuyClash/ClashResultDialog.h"
#include "src/Systems/Challenge/ChallengeControl.h"
#include "src/Systems/HeaderFooter/HeaderFooterControl.h"
#include "src/UI/ActionTools.h"
#include "src/UI/Popup/HandsFree.h"
#include "src/UI/Popup/Popup.h"
#include "src/UI/Popup/PopupController.h"
#include "src/UI/UICommonButton.h"

namespace {

/// Shows who has won, and pays the player's share: as crowns, or as coins once the ladder's period is over.
class BigGuyClashCollectRewardDialog : public ClashResultDialog {
public:
    BigGuyClashCollectRewardDialog() : ClashResultDialog("big_guy_clash/ui/collect_reward_dialog")
    {
        constexpr float kWinnerHead = 175, kLoserHead = 115;
        auto [hasWon, crowns] = clash_.getPKResult();
        root().need(hasWon ? "lose_node" : "win_node").setVisible(false);
        // The winner gets the larger head, whichever side that is.
        showSides(root().need(hasWon ? "win_node" : "lose_node").need("play_info_node"), "head_node",
                  hasWon ? kWinnerHead : kLoserHead, hasWon ? kLoserHead : kWinnerHead);
        showJar();
        showReward(crowns);
        HandsFree::taps(
            UICommonButton::create(root().need("collect_node"), {"COLLECT", [this] { onCollect(); }, 2}));
    }

protected:
    /// A feature may have hidden the theme's header, which the prize flies to.
    void onShow() override
    {
        auto theme = CurrentScene::getThemeCtl<BaseSlotControl>();
        if (auto header = HeaderFooterControl::getInstance().getCurHeader(); header && theme) {
            // Tests whether a state has been saved, not whether it is true. A saved one is kept,
            // because by now the header may be visible just because this code turned it on.
            if (!clash_._collectRewardOrigHeaderShow)
                clash_._collectRewardOrigHeaderShow = header->isVisible();
            theme->setHeaderEnable(true);
        }
        ClashResultDialog::onShow();
        ClashLook::playSound(clash_.getPKResult().hasWon ? "won" : "lost");
    }

    void onClose() override
    {
        ClashResultDialog::onClose();
        // Flying crowns still need the header, so flyCrowns sees to restoring it in that case.
        if (!fliesCrowns_) clash_.tryRestoreHeaderAfterCollectReward();
    }

    // Back closes the dialog only after a request has failed; until then the player has to
    // collect.
    bool closesOnBack() const override { return hasFailed_; }

private:
    void showJar()
    {
        Node& jars = root().need("jar_node");
        // Higher indexes share the third jar: an index of 5 still shows jar 3.
        int jar = std::min(clash_.getMaxCrownIndex(), 3);
        ActionTools::showOnlyChild(jars, format("jar_%d_%d", jar, clash_.getChallengeType()));
        // showOnlyChild has just hidden this node along with the other jars.
        jars.need("sp").setVisible(true);
        ClashLook::shine(jars, jar);
    }

    void showReward(double crowns)
    {
        std::string name = isCoinView_ ? "coin_node" : "token_node";
        ActionTools::showOnlyChild(reward_, name);
        Node& row = reward_.need(name);
        root().need("convert_node").setVisible(isCoinView_);
        if (isCoinView_) {
            double coins = Rewards::described({{"cash", crowns * ClashRules::kExchangeRate}})
                               .amountOf(RewardKind::Coins);
            row.need<Label>("lbl").setText(FONTS::formatCoinsByCount(coins));
            root()
                .need<Label>("convert_node.token_lbl")
                .setText(FONTS::formatByCount4(crowns, 3, false, true));
        } else {
            row.need<Sprite>("icon").setPicture(
                ClashLook::picture(format("collect_reward/icon_%d", clash_.getChallengeType())));
            row.need<Label>("lbl").setText(FONTS::formatByCount4(crowns, 7, false, true));
        }
        // Comes after the texts are set, as their widths decide the layout.
        EventLayout::adaptRootContent(row, 530, 10);
    }

    static void reopenForCoins()
    {
        if (!PopupController::getInstance().checkPopupListHasAct(BigGuyClashControl::COLLECT_REWARD_DIALOG))
            BigGuyClashControl::getInstance().popupCollectRewardDialog(OpenStyle::Front);
    }

    void onCollect()
    {
        enableButtons(false);
        // The ladder's period can end while crowns are on show. isCoinView_ cannot change, so this
        // dialog closes without sending anything and a new one opens in the coin view.
        if (!isCoinView_ && clash_.hasClashData() && clash_.checkChallengeTimeEnded()) {
            refreshesHeader_ = false;
            onRemoved(reopenForCoins);
            return hide();
        }
        // The reply may come after the dialog is gone, so both callbacks test the handle before
        // using it.
        Handle<BigGuyClashCollectRewardDialog> self(*this);
        auto answered = [self](const Prize& prize) {
            if (self && !self->isHiding()) self->onCollectClashReward(prize);
        };
        auto unanswered = [self] {
            if (!self || self->isHiding()) return;
            // Without clash data there is nothing left to collect. Otherwise the button comes back
            // for another try, and Back is allowed.
            if (!self->clash_.hasClashData()) return self->hide();
            self->hasFailed_ = true;
            self->enableButtons(true);
        };
        clash_.requestCollectReward({answered, unanswered});
    }

    /// The reply says what is paid, whichever view is shown.
    void onCollectClashReward(const Prize& prize)
    {
        if (prize.isRefused()) return hide();
        if (prize.reply()["crown_transfer"] != 1) return flyCrowns(prize.reply());
        // An empty prize closes the dialog at once; otherwise it stays open until the flight has
        // ended.
        prize.empty() ? hide() : prize.flyFrom(reward_, [this] { hide(); });
    }

    void flyCrowns(const Value& reply)
    {
        // The start point is read while the reward is still on screen. fliesCrowns_ must be set
        // before hide, because onClose checks it.
        Vec2 start = reward_.need("token_node.icon").worldCenter();
        fliesCrowns_ = true;
        hide(); // first, since this brings the ladder's header back
        auto& ladder = ChallengeControl::getInstance();
        ladder.onCollectClashReward(reply);
        // With no ladder node there is no flight and no later notice, so the header is restored
        // here.
        if (!ladder.getChallengeNode()) return clash_.tryRestoreHeaderAfterCollectReward();
        ladder.tokenShowFlag = Ports::Challenge::kTokenShown;
        ladder.tryCollectToken(start, &ActivitySidebarController::getFlyLayer());
        clash_.notifyCollectCrown();
    }

    Node& reward_ = root().need("reward_node");
    const bool isCoinView_ = clash_.checkChallengeTimeEnded();
    bool hasFailed_ = false, fliesCrowns_ = false;
};

const Popup<BigGuyClashCollectRewardDialog> clashCollectRewardPopup(BigGuyClashControl::COLLECT_REWARD_DIALOG,
                                                                    {BigGuyClashControl::kPackage});

} // namespace
