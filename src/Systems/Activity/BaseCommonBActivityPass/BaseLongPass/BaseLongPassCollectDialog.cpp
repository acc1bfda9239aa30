/*
 * Shows which levels the tokens can buy in a row, with their price and rewards, and buys them with
 * one tap. Range, price and rewards come from the controller, which derives them from the same
 * range, so they agree. The panel hangs from a node of the calling screen, and is placed again on
 * each resize. A tap locks the dialog, the answer goes to onCollectHolidaySale(), and its last
 * step unlocks the dialog before hiding it.
 */
#include "src/Systems/Activity/BaseCommonBActivityPass/BaseLongPass/BaseLongPassCollectDialog.h"

#include "engine/core/Text.h"
#include "engine/draw/NineSlice.h"
#include "engine/scene/Screen.h"
#include "src/Event/EventCenter.h"
#include "src/Event/EventNames.h"
#include "src/Systems/Activity/BaseCommonBActivityPass/PassEnd.h"
#include "src/Systems/Activity/Generic/ActivityDress.h"
#include "src/Systems/CommonRewards/CommonRewardLayout.h"
#include "src/Systems/CommonRewards/PurchaseBtn.h"
#include "src/UI/Popup/PopupAnimation.h"

#include <algorithm>

namespace LongPass {

BaseCollectAllDialog::BaseCollectAllDialog(BaseLongPassControl& pass, const Value& data)
    : CreatorNode("long_pass/ui/collect_all"), ctl(pass), tokenAlignNode_(data["token_align_node"])
{
    ActivityDress::addBackdrop(root().need("bg_node.dress"), ActivityLook::of(ctl.getActivityName()),
                               {612, 612}, {}, 420);
    Reward price{RewardKind::Token, ctl.getContinuousCollectTotalPrice(), std::to_string(ctl.getActId())};
    root().need<Sprite>("Node_TokenCnt.icon").setPicture(price.picture());
    PurchaseBtn::createLargeBtn(root().need("btn_collect"), price,
                                {.touchFunc = [this] { onClickCollect(); }});
    // An empty range has first = 0, and the label then keeps the text of the layout.
    if (auto [first, last] = ctl.getContinuousCollectFreeLevelRange(); first > 0)
        root().need<Label>("bg_node.Label_CollectInfo").setText(format("Stage %d~%d", first, last));
    updateTokenCountLabel();
    rebuildRewardGroupLayout();
    EventCenter::registerObjectEvent(
        EVENTNAMES::LOBBY::REFRESH_DAY, [this](const Value&) { hide(); }, *this);
}

/// Rewards of one kind from several levels keep a cell each.
void BaseCollectAllDialog::rebuildRewardGroupLayout()
{
    constexpr size_t kMostCells = 8, kMostInOneLine = 3;
    constexpr float kCell = 128;
    Rewards cells;
    for (Value entries = ctl.getCanCollectReward(); const Value& entry : entries.list())
        for (const Reward& reward : Rewards::described(entry["prize_list"])) cells.push_back(reward);
    // With more than 8 cells none is added. The node itself stays in use, as the prize flies from
    // it later.
    if (cells.size() > kMostCells) return;
    auto addPlate = [](Node& behind) {
        behind.add(std::make_shared<NineSlice>("long_pass/nopack/reward_bg.png")).setSize({kCell, kCell + 8});
    };
    // Up to 3 cells share one line, and more are split over two: 5 cells give (5 + 1) / 2 = 3 per
    // line, 8 give 4.
    CommonRewardLayout::fill(
        root().need("item1"), cells,
        {.cell = {.size = kCell, .common_item_btn = true, .decorate = addPlate},
         .perLine = cells.size() <= kMostInOneLine ? kMostInOneLine : (cells.size() + 1) / 2});
}

void BaseCollectAllDialog::updateTokenCountLabel()
{
    root().need<Label>("Node_TokenCnt.Label_TokenCnt").setText(ctl.formatCount(ctl.getTokens()));
}

void BaseCollectAllDialog::playShow()
{
    placePanel();
    // The counter waits for the end of the animation, because its place is worked out through the
    // transforms of the nodes above it, which have to be at rest.
    PopupAnimation::popWin_4(node(), {.delay = 0, .callback = [this] { alignTokenCntNode(); }});
}

void BaseCollectAllDialog::onScreenResize()
{
    placePanel();
    alignTokenCntNode();
}

/// It hangs below the counter, and is smaller where a low window leaves less room.
void BaseCollectAllDialog::placePanel()
{
    constexpr float kPanelEnd = -480;
    auto target = tokenAlignNode_.object<Node>();
    if (!target) return;
    float counter = root().need("Node_TokenCnt").y(), place = node().fromWorld(target->toWorld({})).y;
    float room = place + Screen::height() / 2;
    // With the counter at 420 the panel needs 420 + 480 = 900 below it. In a window 960 high with
    // the target at 300 there is room for 300 + 480 = 780, so the scale is 0.87. The root then
    // goes to 300 - 364 = -64, which puts the counter on the target and the panel's end on the
    // window's edge.
    float scale = std::min(1.f, room / (counter - kPanelEnd));
    root().setScale(scale);
    root().setPosition(0, place - scale * counter);
}

void BaseCollectAllDialog::alignTokenCntNode()
{
    Node& counter = root().need("Node_TokenCnt");
    // When the target is gone, the counter is still shown, where it stands.
    if (auto target = tokenAlignNode_.object<Node>())
        counter.setPosition(root().fromWorld(target->toWorld({})));
    counter.setVisible(true);
}

void BaseCollectAllDialog::onClickCollect()
{
    if (tellIfPassHasEnded(ctl)) return hide();
    setAllowClick(false);
    // The handle is tested because the dialog may be gone when the reply comes.
    auto answered = [self = Handle(*this)](const Prize& prize) {
        if (self) self->onCollectHolidaySale(prize);
    };
    // The second callback stands for an answer that was dropped. It sends an empty prize down the
    // same path, so that onCollectHolidaySale() runs in that case too.
    ctl.requestCollectHolidaySale(BaseLongPassControl::CollectKind::Tokens,
                                  BaseLongPassControl::CollectScope::All, {},
                                  {answered, [answered] { answered({}); }});
}

/// It closes also without a prize, since what it shows may no longer be for sale.
void BaseCollectAllDialog::onCollectHolidaySale(const Prize& prize)
{
    // The order matters: hide() does nothing until the lock is off.
    auto finish = [this] {
        setAllowClick(true);
        hide();
    };
    if (prize.isRefused()) return finish();
    updateTokenCountLabel();
    // Set before the flight, so that the result is ready when finish closes the dialog. A refused
    // collect returns earlier and leaves it null.
    setResult(prize.reply()["delta_holiday_point"].number());
    prize.flyFrom(root().need("item1"), finish);
}

void BaseCollectAllDialog::setAllowClick(bool isAllowed)
{
    // Disabled buttons alone would not be enough, since the change of day also calls hide(), which
    // looks at this flag.
    isAllowClick_ = isAllowed;
    enableButtons(isAllowed);
}

void BaseCollectAllDialog::hide()
{
    if (isAllowClick_) CreatorNode::hide();
}

} // namespace LongPass
