/*
 * Puts the waiting free rewards in one block with a collect button, and below it a block for each
 * offer that is still for sale. The constructor fills the blocks first and stacks them last,
 * because arrangeBlocks() reads their visibility and the height of the first well, which a second
 * row of cells changes. The base class runs the collect and calls sendCollect() for the request;
 * meanwhile closing and buying are ignored. The constant at the end ties the class to the popup
 * name "_collect_all".
 */
#include "engine/draw/NineSlice.h"
#include "engine/draw/Sprite.h"
#include "src/Common/FONTS.h"
#include "src/Event/EventCenter.h"
#include "src/Event/EventNames.h"
#include "src/Systems/Activity/BaseCommonBActivityPass/PassCollectDialog.h"
#include "src/Systems/Activity/BaseCommonBActivityPass/PassEnd.h"
#include "src/Systems/Activity/BaseCommonBActivityPass/PassItem.h"
#include "src/Systems/Activity/BaseCommonBActivityPass/PassOffer.h"
#include "src/Systems/Activity/BaseCommonBActivityPass/PassPopup.h"
#include "src/Systems/Activity/Generic/ActivityDress.h"
#include "src/UI/UICommonButton.h"

#include <algorithm>

namespace {

/// Collects all that waits in a holiday pass. Below, each track that is not bought shows what it would add.
class BaseCollectAllDialog : public PassCollectDialog {
public:
    BaseCollectAllDialog(BasePassControl& pass, const Value&)
        : PassCollectDialog("holiday_pass/ui/collect_all",
                            {.from = "mission_pass", .needsWildStampStock = true}, 1),
          ctl(pass)
    {
        onClick("root.top.default_close", [this] { hide(); });
        Node& ready = root().need("item1");
        initCreatorLayoutItems(ready, ctl.getLBCanCollectPrize(), PassTrack::Free);
        initCollectBtn(ready.need("btn"), ready.need("node_prize"));
        initTrack(root().need("item2"), {ctl, PassOffer::Pro});
        initTrack(root().need("item3"), {ctl, PassOffer::Deluxe});
        initBuyAll(root().need("item4"), {ctl, PassOffer::Both});
        arrangeBlocks();
        // After a lost reply, the refreshed pass tells that all has been paid.
        auto leaveWhenPaid = [this](const Value&) {
            // A refresh during a collect is left to that collect's own flow, and one that still
            // leaves something to collect keeps the dialog open.
            if (isCollecting() || ctl.getCanCollectNum() > 0) return;
            setResult(true);
            hide();
        };
        EventCenter::registerObjectEvent(EVENTNAMES::USER::BLOCKS_REFRESHED, leaveWhenPaid, *this);
    }

    void hide() override
    {
        // A request to close during a collect is dropped, not postponed.
        if (!isCollecting()) PassCollectDialog::hide();
    }

private:
    void sendCollect(Once<Prize> answered) override
    {
        // For an ended pass an empty prize is passed on in place of a request, so that the collect
        // still gets its answer.
        if (tellIfPassHasEnded(ctl)) return answered({});
        ctl.collectAllLPassRewards(std::move(answered));
    }

    void initTrack(Node& block, const PassOffer& offer)
    {
        // A hidden block gets neither cells nor a button, and arrangeBlocks() gives it no height.
        block.setVisible(offer.isForSale());
        if (!offer.isForSale()) return;
        initCreatorLayoutItems(block, ctl.getTotals(offer.track(), true), offer.track());
        initBuyButton(block, offer, offer.priceText(), 3);
    }

    void initBuyAll(Node& block, const PassOffer& offer)
    {
        block.setVisible(offer.isForSale());
        if (!offer.isForSale()) return;
        block.need("token")
            .add(std::make_shared<Sprite>(
                ActivityLook::pictureOf(ActivityLook::of(ctl.getActivityName()).motif)))
            .setSize({54, 54});
        block.need<Label>("lbl").setText(std::to_string(offer.entry()["buy_all_token"].integer(100)));
        initBuyButton(block, offer, "BUY ALL " + offer.priceText(), 0.9);
    }

    void initBuyButton(Node& block, const PassOffer& offer, const std::string& caption, double size)
    {
        // The offer is captured by value: the parameter refers to a temporary of the constructor,
        // which is gone long before the button is tapped.
        auto buy = [this, offer] {
            if (!isCollecting()) offer.onClickBtnBuy(*this);
        };
        UICommonButton::create(block.need("btn"), {.label_str = caption,
                                                   .touchFunc = buy,
                                                   .btn_size = size,
                                                   .btn_color = "blue",
                                                   .isCommonSpine = false});
        offer.addBenefitsNode(block);
    }

    /// The cells of a paid track are locked previews. Six or more that can be collected stand in two rows.
    void initCreatorLayoutItems(Node& block, const PassTotals& totals, PassTrack showType)
    {
        constexpr float kPitch = 140, kRoom = 596;
        Rewards rewards = PassOffer::rewardsOf(totals, {"2", "3", "4"});
        bool isPreview = showType != PassTrack::Free;
        int count = static_cast<int>(rewards.size()), rows = !isPreview && count >= 6 ? 2 : 1;
        // Rounds up, so that the longer row comes first: 7 free rewards give 2 rows and (7 + 1) /
        // 2 = 4 per row. With no rewards it stays 1, which leaves the scale below a real width to
        // divide by.
        int perRow = std::max(1, (count + rows - 1) / rows);
        // Spreads the cells evenly about 0: two lie at -70 and 70, three at -140, 0 and 140. It
        // serves for rows too, negated there so that the first row is the upper one.
        auto placeOf = [](int cell, int cells) {
            return static_cast<float>(2 * cell + 1 - cells) * kPitch / 2;
        };
        Node& holder = block.need("node_prize");
        for (int i = 0; const Reward& reward : rewards) {
            int row = i / perRow;
            auto& cell = holder.add(std::make_shared<PassItem>(showType));
            cell.setName(reward.name());
            // Only the column reads i, and row was taken before, so the order in which the
            // arguments are evaluated does not matter. A short last row is centred by its own
            // count: of 7 rewards it has min(4, 7 - 4) = 3.
            cell.setPosition(placeOf(i++ % perRow, std::min(perRow, count - row * perRow)),
                             -placeOf(row, rows));
            cell.showKind(reward.kind == RewardKind::Token ? "store" : reward.name(),
                          FONTS::formatByCount4(reward.amount, 4, true));
            if (isPreview) addLock(cell.need("lock_node"));
        }
        float scale = isPreview ? 0.88f : rows == 2 ? 0.9f : 1.05f;
        // The fixed scale gives way when the row is wider than the room: 5 free rewards take 700,
        // so 596 / 700 = 0.85 replaces 1.05.
        holder.setScale(std::min(scale, kRoom / (kPitch * static_cast<float>(perRow))));
        if (rows == 2) makeRoomForSecondRow(block);
    }

    static void makeRoomForSecondRow(Node& block)
    {
        constexpr float kMore = 104;
        Node &well = block.need("well"), &button = block.need("btn");
        well.setSize({well.width(), well.height() + kMore});
        // The button moves down by half of what the well gains, which fits a well that grows
        // evenly about its centre.
        button.setPosition(button.x(), button.y() - kMore / 2);
    }

    static void addLock(Node& holder)
    {
        // The turn ends at 0 again, so each round starts upright; one round takes 1.6 + 0.32
        // seconds.
        holder.add(std::make_shared<Sprite>("#holiday_pass/textures/sale/lock.png"))
            .run(forever(sequence(delay(1.6), rotateTo(0.08, -14), rotateTo(0.16, 14), rotateTo(0.08, 0))));
    }

    /// Stacks the blocks that are shown, and fits the panel around them.
    void arrangeBlocks()
    {
        constexpr float kWidth = 680, kHead = 76, kFoot = 24, kButtonRow = 144;
        const std::pair<const char*, float> blocks[] = {
            {"item1", root().need("item1.well").height() + kButtonRow},
            {"item2", 234},
            {"item3", 234},
            {"item4", 138}};
        // With a first well of 200 and two offers of 234 shown, the height is 76 + 24 + 344 + 468
        // = 912.
        float height = kHead + kFoot;
        for (const auto& [name, blockHeight] : blocks)
            height += root().need(name).isVisible() ? blockHeight : 0;

        root().need("top").setPosition(0, height / 2);
        // y is the upper edge of the next block. In that example it starts at 456 - 76 = 380, the
        // first block is centred at 380 - 172 = 208, and the next begins at 36. A hidden block
        // leaves y as it is, so the one after it closes the gap.
        for (float y = height / 2 - kHead; const auto& [name, blockHeight] : blocks) {
            root().need(name).setPosition(0, y - blockHeight / 2);
            if (root().need(name).isVisible()) y -= blockHeight;
        }
        Node& dress = root().need("dress");
        ActivityDress::addBackdrop(dress, ActivityLook::of(ctl.getActivityName()), {kWidth - 16, height - 16},
                                   {0, height / 2 - 240}, 480);
        dress.add(std::make_shared<NineSlice>("activity_common/nopack/poster_frame.png"))
            .setSize({kWidth, height});
    }

    // Held by reference, so the controller has to outlive the dialog.
    BasePassControl& ctl;
};

const PassPopup passCollectAllPopup("_collect_all", PassPopup::construct<BaseCollectAllDialog>);

} // namespace
