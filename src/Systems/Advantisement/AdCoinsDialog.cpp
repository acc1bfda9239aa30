/*
 * Offers coins for an advert and pays them out in the same dialog. `offer` must run before an
 * advert can be watched, since haveLookedAd uses the nodes it stores. Once the reward is there,
 * flyCoins shows the amount, doubling it on screen if the booster applies, and collectCoins sends
 * the coins off, moves the day's bar and hides the dialog.
 */
#include "src/Systems/Advantisement/AdCoinsDialog.h"

#include "src/Common/FONTS.h"
#include "src/Model/PrizeDataGenerator.h"
#include "src/UI/ActionTools.h"
#include "src/UI/BackKey.h"
#include "src/UI/Labels/LabelNumRoll.h"
#include "src/UI/Labels/LabelTools.h"

AdCoinsDialog::AdCoinsDialog(const Look& look, std::string dialogType, double coins)
    : AdBaseCreatorNode(look.layout, std::move(dialogType), look.accHolder, look.tagY),
      coinNode_(root().need(look.coinNode)), coinLabel_(coinNode_.need<Label>(look.coinLabel))
{
    // The parameter has been moved from and hides the method of the same name, hence `this->`.
    ctl.recordOfferShown(this->dialogType());
    auto& roll = LabelNumRoll::of(coinLabel_);
    roll.nrInit(
        coins, 25, [digits = look.digits](double value) { return FONTS::formatCoinsByCount(value, digits); },
        [this](double) { layOutCoins(); });
    roll.nrSetCurValue(coins);
    layOutCoins();
}

double AdCoinsDialog::normalPrizeCoins()
{
    // The generator works on a deep copy, so the prize kept by the control cannot change.
    Value prize = AdvantisementControl::getInstance().getNormalPrize().deepCopy();
    return PrizeDataGenerator::getStoreCoins(prize)["coins"].number();
}

void AdCoinsDialog::layOutCoins()
{
    LabelTools::adaptForTwoElement(coinNode_.need("coins"), coinLabel_, 510, 1, 16);
}

// --- The offer ---

void AdCoinsDialog::offer(Button& watch, Button& close, Node& collecting, bool tellsDecline)
{
    watch_ = Handle<Node>(watch);
    close_ = Handle<Node>(close);
    collecting_ = collecting;
    tellsDecline_ = tellsDecline;
    collecting.setVisible(false);
    watch.mark("sound", "common_press_button_open");
    watch.onClick([this] { watchAd(); });
    close.onClick([this] { decline(); });
}

void AdCoinsDialog::onShow()
{
    BackKey::listen(*this, [this] {
        // Before `offer` has run close_ is empty, and the back key does nothing here.
        if (!isCollecting() && !isHiding() && close_) decline();
    });
}

void AdCoinsDialog::decline()
{
    if (tellsDecline_) ctl.sendOfferDeclined(dialogType());
    hide();
}

void AdCoinsDialog::haveLookedAd()
{
    // Collecting is set before the request, so the dialog cannot be closed by the back key while
    // the reply is awaited.
    setCollecting(true);
    watch_->setVisible(false);
    close_->setVisible(false);
    ActionTools::scaleShow(*collecting_);
    requestReward();
}

// --- Paying ---

void AdCoinsDialog::flyCoins()
{
    double win = reward.prize.rewards().amountOf(RewardKind::Coins);
    // The paid amount already includes the doubling. For 2000 doubled coins the label starts at
    // 1000 and rolls to 2000 at the impact, and then all 2000 fly.
    LabelNumRoll::of(coinLabel_).nrSetCurValue(reward.isDoubled() ? win / 2 : win);
    layOutCoins();
    if (!reward.isDoubled()) return collectCoins();
    auto rollUp = [this, win] { LabelNumRoll::of(coinLabel_).nrStartRoll(win / 2, win, 1); };
    after(0.5, [this, rollUp] {
        playDoubleAdBoost(coinNode_, DOUBLE_AD_COIN_SPINE, rollUp, [this] { collectCoins(); });
    });
}

void AdCoinsDialog::collectCoins()
{
    reward.prize.flyFrom(coinNode_, [this] { updateAcc([this] { hide(); }); });
}
