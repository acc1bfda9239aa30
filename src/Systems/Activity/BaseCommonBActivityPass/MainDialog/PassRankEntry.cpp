/*
 * Drives the trophy: a tap either fetches the leaderboard or toggles a tip, depending on the level
 * last given to showLevel. A fetch blocks the dialog, sends SEND_REFRESH_RANK and opens the popup
 * on REFRESH_RANK or after a timeout. A ranking for this pass is also compared with the rank that
 * the control remembers, which sets the arrows and then replaces it.
 */
#include "src/Systems/Activity/BaseCommonBActivityPass/MainDialog/PassRankEntry.h"

#include "src/Common/TimerCallFunc.h"
#include "src/Config/Config.h"
#include "src/Event/EventCenter.h"
#include "src/Systems/Activity/BaseCommonBActivityPass/PassEnd.h"
#include "src/Systems/CommonUI/CommonGuideNode.h"
#include "src/UI/ActionTools.h"
#include "src/UI/LoadingMark.h"
#include "src/UI/RedPointTools.h"
#include "src/UI/UICommonButton.h"

PassRankEntry::PassRankEntry(Node& root, BasePassControl& ctl, std::function<void(bool)> setBusy)
    : root_(root), rank_node(root.need("rank_node")), tip_node(rank_node.need("tip_node")), pCtl(ctl),
      setBusy_(std::move(setBusy))
{
    addOperateBtn();
    rank_node.need<Button>("btn").onClick(
        [this] { isOperateUser || isRanked() ? tryOpenRankDialog() : showRankTip(); });
    auto& anywhere = rank_node.need<Button>("btn_close");
    // The tap that closes the tip also reaches what lies beneath. Should that be the trophy,
    // isTipShowing keeps the one tap from both closing and reopening the tip.
    anywhere.setSwallows(false);
    anywhere.setVisible(false);
    anywhere.onClick([this] { forceHideRankTip(); });
    EventCenter::registerObjectEvent(
        EVENTNAMES::ACTIVITY_B::REFRESH_RANK,
        [this](const Value& ranking) {
            if (!pCtl.isMeant(ranking)) return;
            refreshRankLevel(ranking);
            opening_();
        },
        rank_node);
}

/// After a tap on it, the trophy opens the operator's view at any level.
void PassRankEntry::addOperateBtn()
{
    if (!Config::appDebugMode) return;
    auto onClickOperateBtn = [this] {
        isOperateUser = true;
        operateBtn_->setTouchable(false);
    };
    operateBtn_ = UICommonButton::create(root_, {.label_str = "Operation Rank",
                                                 .touchFunc = onClickOperateBtn,
                                                 .btn_size = 0.5,
                                                 .btn_pos = {0, -690}});
}

void PassRankEntry::showLevel(int level)
{
    if (std::exchange(level_, level) == level) return; // the arrows compare with the visit before
    refreshRankLevel(pCtl.getRankInfo());
    updateRankRed();
}

// A smaller number is a better place: 12 remembered and 8 new show `up`, and 8 is stored, so a
// repeat with the same ranking shows no arrow. Without a placing the rank is -1, which gives "..."
// and no arrow now or the next time.
void PassRankEntry::refreshRankLevel(const Value& ranking)
{
    int new_rank = static_cast<int>(ranking.at("focus.placing").integer(-1)), old = pCtl.getOldPlayerRank();
    bool isListed = isRanked() && new_rank >= 1 && new_rank <= 100;
    bool hasTrend = isRanked() && new_rank > 0 && old > 0;
    rank_node.need<Label>("root.lbl").setText(isListed ? std::to_string(new_rank) : "...");
    rank_node.need("root.up").setVisible(hasTrend && new_rank < old);
    rank_node.need("root.down").setVisible(hasTrend && new_rank > old);
    if (isRanked()) pCtl.updateOldPlayerRank(new_rank);
}

void PassRankEntry::updateRankRed()
{
    if (!isRanked()) return;
    RedPointTools::updateCommonRedCount(rank_node.need("red_node"),
                                        pCtl.isTodayEnteredRank() ? 0 : RedPointTools::kExclamation);
}

void PassRankEntry::startGuide()
{
    auto& guide = root_.add(std::make_shared<CommonGuideNode>("holiday_pass"), 99);
    guide.startGuide({.ui_file = "holiday_pass/ui/level_guide",
                      .node_list = {Handle<Node>(rank_node)},
                      .delay_time = 5,
                      .mask_opacity = 188});
}

// --- Leaderboard ---

void PassRankEntry::tryOpenRankDialog()
{
    constexpr double kLongestWait = 2;
    if (tellIfPassHasEnded(pCtl)) return;
    setBusy_(true);
    // Set before the request goes out, so that the answer finds it. The timer holds the same
    // callback, so after two seconds without an answer the dialog opens with whatever ranking the
    // state already has.
    opening_ = LoadingMark::until<>([this] { openRankDialog(); });
    TimerCallFunc::addCallFunc(opening_, kLongestWait, "PassRankEntry");
    EventCenter::pushEvent(EVENTNAMES::ACTIVITY_B::SEND_REFRESH_RANK,
                           {{"id", pCtl.getActId()}, {"isOperateUser", isOperateUser ? 1 : 0}});
}

void PassRankEntry::openRankDialog()
{
    setBusy_(false);
    // After a timeout there may be no ranking at all. Then nothing opens, but the dialog is freed
    // and the operator's choice is reset all the same.
    if (hasRankData()) {
        pCtl.openPopup("_rank", {{"isOperateUser", isOperateUser}});
        EventCenter::pushEvent(EVENTNAMES::ACTIVITY_B::REFRESH_SIDEBAR_RED);
        updateRankRed();
    }
    isOperateUser = false;
    if (operateBtn_) operateBtn_->setTouchable(true);
}

// --- Tip ---

void PassRankEntry::showRankTip()
{
    if (isTipShowing) return;
    if (tip_node.isVisible()) return forceHideRankTip();
    isTipShowing = true;
    rank_node.need("btn_close").setVisible(true);
    ActionTools::scaleShow(tip_node, 0, 0.3, [this] {
        isTipShowing = false;
        tip_node.run(sequence(delay(5), call([this] { forceHideRankTip(); })));
    });
}

void PassRankEntry::forceHideRankTip()
{
    if (isTipShowing || !tip_node.isVisible()) return;
    isTipShowing = true;
    rank_node.need("btn_close").setVisible(false);
    // Ends the five-second countdown too. Otherwise a tip closed after 2 seconds and reopened at 3
    // would be hidden by the old countdown at 5.
    tip_node.stopAll();
    ActionTools::scaleHide(tip_node, 0, 0.2, [this] { isTipShowing = false; });
}
