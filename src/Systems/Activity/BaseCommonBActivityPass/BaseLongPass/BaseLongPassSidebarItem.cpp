/*
 * Keeps a pass's sidebar icon in step with its tokens. Store, pass and token events lead to
 * updateWithData, which notes a first gain of tokens and refreshes the red point. The bubble for
 * that gain waits for the end of the spin, while a conversion's reply shows its own at once.
 */
#include "src/Systems/Activity/BaseCommonBActivityPass/BaseLongPass/BaseLongPassSidebarItem.h"

#include "src/Common/CurrentScene.h"
#include "src/Event/EventCenter.h"
#include "src/Model/libMM.h"
#include "src/Systems/Activity/BaseCommonBActivityPass/BaseLongPass/BaseLongPassSideTip.h"
#include "src/Systems/Activity/BaseCommonBActivityPass/PassEvents.h"
#include "src/Systems/ActivitySidebar/ActivitySidebarController.h"

// Starting from the current balance keeps tokens that are already owned from counting as a gain.
BaseLongPassSidebarItem::BaseLongPassSidebarItem(BaseLongPassControl& pass)
    : SidebarItem(pass.getActivityName()), ctl(pass), recordedTokens_(pass.getTokens())
{
    registerRedPoint(
        {.func = [this] { return redPointCount(); }, .red_scale = 0.77f, .relate_node = &root()});
    _addListener();
}

void BaseLongPassSidebarItem::_addListener()
{
    using namespace EVENTNAMES;
    auto on = [this](const char* event, const std::function<void()>& handler) {
        EventCenter::registerObjectEvent(
            event, [handler](const Value&) { handler(); }, *this);
    };
    for (const char* event :
         {STORE::COLLECT_STORE, ACTIVITY_B::COLLECT_PASS, ACTIVITY_B::BUY_PASS, ACTIVITY_B::COLLECT_TOKEN})
        on(event, [this] { updateWithData(); });
    on(ACTIVITY_B::REFRESH_SIDEBAR_RED, [this] { updateBaseRedPoint(); });
    on(THEME::SYSTEM_SPIN_END, [this] { onThemeSysSpinEnd(); });
    using Private = BaseLongPassControl::PriavteEvent;
    ctl.listenEvent(Private::ON_COLLECT_HOLIDAY_SALE, *this, [this](const Value&) { updateWithData(); });
    ctl.listenEvent(Private::ON_CONVERSE_POINT, *this,
                    [this](const Value& reply) { showConverseSideTip(reply); });
}

int BaseLongPassSidebarItem::redPointCount() const
{
    if (!_isUnlock()) return 0;
    // Levels that can be bought come before the exclamation mark, which shows only when there are
    // none and the leaderboard has not been entered today.
    if (int levels = ctl.getCanCollectNum()) return levels;
    return ctl.isTodayEnteredRank() ? 0 : RedPointTools::kExclamation;
}

void BaseLongPassSidebarItem::on_enter_btn_clicked()
{
    if (!_isUnlock()) return SidebarItem::on_enter_btn_clicked();
    ctl.openLongPassMainDialog({{"from", "sidebar"}});
}

void BaseLongPassSidebarItem::onFlyTokenEnd()
{
    SidebarItem::onFlyTokenEnd();
    ctl.checkConversePoint();
}

void BaseLongPassSidebarItem::updateWithData()
{
    // The check compares with the old record, so it must come first. With 0 recorded and 30 now,
    // 30 > 0 is a gain; after the next line it would be 30 > 30.
    checkShowCommonPassTip();
    recordedTokens_ = ctl.getTokens();
    updateBaseRedPoint();
}

void BaseLongPassSidebarItem::checkShowCommonPassTip()
{
    isFirstTokenTipDue_ = CurrentScene::inTheme() && ctl.getTokens() > recordedTokens_ &&
                          libMM::getIntegerForKey(firstTokenKey()) == 0;
}

void BaseLongPassSidebarItem::onThemeSysSpinEnd()
{
    // Reading the flag also clears it, so later spins do not repeat the bubble.
    if (!std::exchange(isFirstTokenTipDue_, false)) return;
    ActivitySidebarController::getInstance().addTips(activityName,
                                                     {{"tip_type", BaseLongPassSideTip::Type::FirstToken}});
    // checkShowCommonPassTip requires 0 under this key, so the bubble is not raised again for this
    // activity id.
    libMM::setIntegerForKey(firstTokenKey(), 1);
}

void BaseLongPassSidebarItem::showConverseSideTip(const Value& reply)
{
    double points = reply["delta_holiday_point"].number();
    if (!CurrentScene::inTheme() || points <= 0) return;
    // The reply gives only the points, so the tokens are worked back from the price: 3 points at
    // 50 each show as 150 spent.
    Value info{{"passCnt", points * ctl.getConversePrice()}, {"converseCnt", points}};
    ActivitySidebarController::getInstance().addTips(
        activityName, {{"tip_type", BaseLongPassSideTip::Type::Conversion}, {"converseInfo", info}});
}
