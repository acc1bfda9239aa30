/*
 * Takes the prize out of the popup's data and pays it once. A tap, the button's own timer and the
 * back key lead to onClickCollect, which sends the coins flying and then lets the subclass finish
 * in onCollected.
 */
#include "src/Systems/Collection/Prizes/CollectionPrizeDialog.h"

#include "src/Common/FONTS.h"
#include "src/Systems/CommonRewards/PrizeParcel.h"
#include "src/UI/BackKey.h"
#include "src/UI/Labels/LabelTools.h"
#include "src/UI/UICommonButton.h"

CollectionPrizeDialog::CollectionPrizeDialog(std::string_view layout, const Value& params)
    : CollectionRewardDialog(layout), prize_(PrizeParcel::unwrap(params["prize"]))
{
}

double CollectionPrizeDialog::coinsOr(double otherwise) const
{
    return prize_.empty() ? otherwise : prize_.rewards().amountOf(RewardKind::Coins);
}

void CollectionPrizeDialog::showCoins(Node& item, double coins)
{
    auto& label = item.need<Label>("label_coins");
    label.setText(FONTS::formatCoinsByCount(coins, 18));
    LabelTools::adaptForTwoElement(item.need("sprt_coin"), label, 520, 1, 20);
}

void CollectionPrizeDialog::addCollectButton()
{
    BackKey::taps(
        UICommonButton::create(root().need("btn_collect"), {.label_str = "COLLECT",
                                                            .touchFunc = [this] { onClickCollect(); },
                                                            .is_pop = true,
                                                            .ProgressBarRunTime = 10}));
}

void CollectionPrizeDialog::onClickCollect()
{
    // The exchange sets the flag while testing it, so a second press during the coins' flight does
    // nothing.
    if (isHiding() || std::exchange(collectFlag_, true)) return;
    root().need<Button>("btn_collect.btn").setTouchable(false);
    // The dialog may be gone when the coins land. The handle then tests false, and onCollected is
    // not called on a dead object.
    auto landed = [self = Handle<CollectionPrizeDialog>(*this)] {
        if (self && !self->isHiding()) self->onCollected();
    };
    prize_.flyFrom(*this, landed, {.chain = {.skipsCards = true}, .pause = 0.5});
}
