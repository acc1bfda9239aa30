/*
 * Lays out the rewards of a verified purchase and hands them over when the player collects, as the
 * popup with the key "purchase_success". The constructor unwraps the prize, splits it into a coin
 * sum and cells, and wires the button. A tap then starts the flight from the dialog, and the
 * flight's callback hides it.
 */
#include "src/Common/FONTS.h"
#include "src/Systems/CommonRewards/CommonRewardLayout.h"
#include "src/Systems/CommonRewards/PrizeParcel.h"
#include "src/UI/BackKey.h"
#include "src/UI/Labels/LabelTools.h"
#include "src/UI/Popup/Popup.h"
#include "src/UI/UICommonButton.h"

namespace {

/// Shows what a purchase has brought: {prize, tip}. Coins are written out. The other rewards stand above, so
/// that nothing flies across the sum.
class PurchaseSuccessDialog : public CreatorNode {
public:
    explicit PurchaseSuccessDialog(const Value& data)
        : CreatorNode("store_plus/ui/purchase_success"), prize_(PrizeParcel::unwrap(data["prize"]))
    {
        root().need<Label>("tip").setText(data["tip"].text("Your purchase is complete."));
        showRewards();
        BackKey::taps(
            UICommonButton::create(root().need("collect_node"), {"COLLECT", [this] { collect(); }}));
    }

private:
    void showRewards()
    {
        // With coins and other rewards both keep their places in the layout. If one of them is
        // missing, the one that is left moves to this height.
        constexpr float kAloneY = -110;
        Rewards others = prize_.rewards();
        // Read before the coins are erased from this copy, or the sum would be 0. `prize_` keeps
        // its coins for the flight.
        double coins = others.amountOf(RewardKind::Coins);
        std::erase_if(others, [](const Reward& reward) { return reward.kind == RewardKind::Coins; });

        Node &sum = root().need("sum"), &cells = root().need("rewards");
        sum.setVisible(coins > 0);
        auto& label = sum.need<Label>("amount");
        label.setText(FONTS::format(coins, true));
        LabelTools::adaptForTwoElement(sum.need("coins"), label, 540, 1, 16);
        if (others.empty()) sum.setPosition(0, kAloneY);
        if (coins <= 0) cells.setPosition(0, kAloneY);
        CommonRewardLayout::fill(
            cells, others, {.cell = {.size = coins > 0 ? 140.f : 220.f}, .perLine = 8, .maxWidth = 580});
    }

    // The buttons go off first, so a second tap cannot start the flight again.
    void collect()
    {
        enableButtons(false);
        root().need<Button>("collect_node.btn").setEnabled(false); // it is seen again after the cards
        prize_.flyFrom(root(), [this] { hide(); },
                       {.activityId = static_cast<int>(prize_.reply()["act_id"].integer())});
    }

    Prize prize_;
};

const Popup<PurchaseSuccessDialog> purchaseSuccessPopup("purchase_success", {"store_plus"});

} // namespace
