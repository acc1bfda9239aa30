/*
 * Lays out one mail prize in the pass's dress and sends the request for it; the base class runs
 * the collection around that. Two events can close the dialog without a tap: a new day, which sets
 * no result, and an inbox update that no longer holds the prize, which sets it to true.
 */
#include "src/Systems/Activity/BaseCommonBActivityPass/PassMailDialog.h"

#include "src/Event/EventCenter.h"
#include "src/Event/EventNames.h"
#include "src/Systems/Activity/ActivityEvents.h"
#include "src/Systems/Activity/ActivityQueries.h"
#include "src/Systems/Activity/Generic/ActivityDress.h"
#include "src/Systems/CommonRewards/CommonRewardLayout.h"
#include "src/Systems/Inbox/InboxControl.h"

PassMailDialog::PassMailDialog(std::string_view layout, const std::string& activityName,
                               const Rewards& rewards, std::string prizeType, const char* from)
    : PassCollectDialog(layout, {.from = from}, 0.5), act_id(ActivityQueries::getActivityID(activityName)),
      prize_type(std::move(prizeType))
{
    ActivityLook look = ActivityLook::of(activityName);
    Node& dress = root().need("dress");
    ActivityDress::addBackdrop(dress, look, {632, 972}, {0, 200}, 540);
    ActivityDress::addHead(dress, look, 376);

    // Up to three rewards share one line of large cells. More are split over two lines, the first
    // taking the odd one: 5 rewards give 3 and 2.
    bool isOneLine = rewards.size() < 4;
    Node& cells = root().need("prize_node");
    CommonRewardLayout::fill(cells, rewards,
                             {.cell = {.size = isOneLine ? 170.f : 136.f, .outline_color = {84, 28, 0}},
                              .spacing = 10,
                              .perLine = isOneLine ? 3 : (rewards.size() + 1) / 2,
                              .maxWidth = 550});
    initCollectBtn(root().need("btn_collect"), cells);
    EventCenter::registerObjectEvent(
        EVENTNAMES::LOBBY::REFRESH_DAY, [this](const Value&) { hide(); }, *this);
    // After a lost reply, the refreshed inbox tells that the prize has been paid.
    auto leaveWhenPaid = [this, activityName](const Value&) {
        // While a collection runs, an inbox update must not cut short the flight and the screens
        // after it; the base class closes the dialog then.
        if (isCollecting() || InboxControl::mailOfEvent(activityName).content[prize_type]) return;
        // A true result lets the inbox row's series go on to the next prize.
        setResult(true);
        hide();
    };
    EventCenter::registerObjectEvent(EVENTNAMES::INBOX::UPDATE_DATA, leaveWhenPaid, *this);
}

void PassMailDialog::sendCollect(Once<Prize> answered)
{
    InboxControl::getInstance().sendCollectExpire({{"id", act_id}, {"prize_type", prize_type}},
                                                  std::move(answered));
}
