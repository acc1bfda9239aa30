/*
 * Shows the player's placing and its trend on the leaderboard button, and opens the leaderboard on
 * a tap. A tap switches the dialog's controls off, asks for a new ranking and, after a fixed wait,
 * opens the board with whatever ranking the controller holds by then. The opening ends with a
 * private refresh event, which comes back to this button and redraws it.
 */
#include "src/Systems/Activity/BaseCommonBActivityPass/BaseLongPass/LongPassRankEntry.h"

#include "src/Common/TimerCallFunc.h"
#include "src/Config/Config.h"
#include "src/Event/EventCenter.h"
#include "src/Systems/Activity/BaseCommonBActivityPass/PassEvents.h"
#include "src/UI/LoadingMark.h"
#include "src/UI/RedPointTools.h"
#include "src/UI/UICommonButton.h"

LongPassRankEntry::LongPassRankEntry(Node& entry, BaseLongPassControl& pass,
                                     std::function<void(bool)> enableTouches)
    : entry_(entry), ctl(pass), enableTouches_(std::move(enableTouches))
{
    auto& button = entry_.need<Button>("btn");
    button.setPressedNode(entry_.need("root"));
    button.onClick([this] { onClickRank(); });
    ctl.listenEvent(BaseLongPassControl::PriavteEvent::INNER_RANK_REFRESH, entry_,
                    [this](const Value&) { refreshRankLevel(); });
    refreshRankLevel();
    if (Config::appDebugMode) addOperatorButton();
}

/// For testers: the next leaderboard is the one that the server has saved.
void LongPassRankEntry::addOperatorButton()
{
    // The flag serves one opening: onClickRank sends it with the request, and
    // openLongPassRankDialog clears it and switches this button on again.
    auto asOperator = [this] {
        isOperateUser = true;
        operateBtn->setEnabled(false);
    };
    operateBtn =
        UICommonButton::create(*entry_.parent(), {"Operation Rank", asOperator, 0.5, "green", {0, 600}});
}

void LongPassRankEntry::refreshRankLevel() const
{
    RedPointTools::updateCommonRedCount(entry_.need("red_node"),
                                        ctl.isTodayEnteredRank() ? 0 : RedPointTools::kExclamation, 0.8f);
    int64_t placing = ctl.getOldPlayerRank();
    // Placings 1 to 100 appear as numbers. Anything else, such as 0 or 101, becomes "...".
    entry_.need<Label>("root.lbl").setText(placing >= 1 && placing <= 100 ? std::to_string(placing) : "...");
    entry_.need("root.up").setVisible(ctl.getLastChangeTrend() > 0);
    entry_.need("root.down").setVisible(ctl.getLastChangeTrend() < 0);
}

void LongPassRankEntry::onClickRank()
{
    constexpr double kTimeForTheRanking = 2;
    enableTouches_(false);
    EventCenter::pushEvent(EVENTNAMES::ACTIVITY_B::SEND_REFRESH_RANK,
                           {{"id", ctl.getActId()}, {"isOperateUser", isOperateUser ? 1 : 0}});
    // The entry may be gone when the wait ends, so the handle is tested before any member is used.
    auto open = [this, entry = Handle<Node>(entry_)] {
        if (entry) openLongPassRankDialog();
    };
    TimerCallFunc::addCallFunc(LoadingMark::until<>(open), kTimeForTheRanking, "LongPassRankEntry");
}

void LongPassRankEntry::openLongPassRankDialog()
{
    if (ctl.hasRankData()) {
        ctl.openLongPassRankDialog({{"isOperateUser", isOperateUser}});
        EventCenter::pushEvent(EVENTNAMES::ACTIVITY_B::REFRESH_SIDEBAR_RED);
        // The trend is reset before the event goes out, because refreshRankLevel reads it again to
        // set the arrows.
        ctl.resetChangeTrend();
        ctl.updateEvent(BaseLongPassControl::PriavteEvent::INNER_RANK_REFRESH);
    }
    // This part also runs when there is no ranking to show. Without it, the controls that
    // onClickRank switched off would stay off.
    isOperateUser = false;
    if (operateBtn) operateBtn->setEnabled(true);
    enableTouches_(true);
}
