/*
 * Fetches the cake room and the ranking, keeps the replies in the activity's state and tells the
 * views by events. Both requests run through a Pending that the matching reply handler finishes,
 * and the getters read what was stored. Opening the main dialog first gives way to an unsettled
 * past day, then loads fresh data, and only then opens. The guide's step is kept in the same
 * state, while the room's history lies outside it and is emptied when the day changes.
 */
#include "src/Systems/Activity/Activities/CakeClimb/Act_5007804_ActivityController.h"

#include "src/Common/Feature.h"
#include "src/Event/EventCenter.h"
#include "src/Event/EventNames.h"
#include "src/Model/DataCenter.h"
#include "src/Network/Keeper.h"
#include "src/Network/Reports.h"
#include "src/Systems/Activity/Activities/CakeClimb/Act_5007804_ActivityConfig.h"
#include "src/Systems/Activity/Activities/CakeClimb/Act_5007804_CakeRoomHistory.h"
#include "src/Systems/Inbox/InboxControl.h"
#include "src/UI/LoadingMark.h"
#include "src/UI/Popup/PopupController.h"

namespace {

namespace Config = Act_5007804_ActivityConfig;
namespace Popups = Act_5007804_ActivityConfig::popupNameEnum;

constexpr const char* kCakeGuide = "jump_the_cake";

/// Calls back when the popup has closed, and also when it was cleared from the queue unseen.
Once<Value> endingAlways(const Once<Value>& callback)
{
    return {[callback](const Value& result) { callback(result); }, [callback] { callback({}); }};
}

const Feature<Act_5007804_ActivityController> cakeClimbFeature;
/// The rankings come in replies of their own.
const KeptBlock cakeClimbBlock{"activity_data.5007804",
                               {.storing = Keeping::Storing::Whole,
                                .keptFields = {"room_info", "stage_info_list", "rank_info", "cake_room",
                                               "rank_prize", "rank_prize_layout"}}};

} // namespace

Act_5007804_ActivityController::Act_5007804_ActivityController()
    : CakeBubbles({.name = Config::resName,
                   .PROMO_DIALOG = Popups::PROMO_DIALOG,
                   .MAIN_DIALOG = Popups::PROMO_DIALOG,
                   .SIDER_BAR = "Act_5007804_ActivitySiderBar"})
{
    using Self = Act_5007804_ActivityController;
    // The guide's reply is taken without a check here, because its handler has to sort out those
    // of other features itself.
    onGranted("get_jump_the_cake_room", &Self::onReceiveJumpTheCakeRoom, Refusal::unlessEmpty);
    onGranted("get_jump_the_cake_ranking", &Self::onReceiveJumpTheCakeRanking, Refusal::unlessEmpty);
    on("get_guide_info", &Self::onReceiveRecordUserGuide);
    // A collected settlement changes the red point in the sidebar, which is worked out anew on
    // this event.
    on("collect_inbox_expired_prize",
       [](const Value&) { EventCenter::pushEvent(EVENTNAMES::C_ACT_5007804::REFRESH_SIDEBAR_RED); });
    onEvent(EVENTNAMES::ACTIVITY_C::UPDATE_DATA, [this](const Value&) { noteDay(); });
}

void Act_5007804_ActivityController::clearCustomCacheData()
{
    CakeBubbles::clearCustomCacheData();
    Act_5007804_CakeRoomHistory::clearCakeRoomHistory();
}

void Act_5007804_ActivityController::noteDay()
{
    Value day = state()["day"], before = std::exchange(day_, day);
    // Going from day 3 to day 4 empties the history. The first day seen is only remembered, and a
    // missing day on either side clears nothing.
    if (before && day && before != day) Act_5007804_CakeRoomHistory::clearCakeRoomHistory();
}

// --- Room and ranking ---

void Act_5007804_ActivityController::requestJumpTheCakeRoom(Once<> callback)
{
    room_.send("get_jump_the_cake_room", {{"id", getActId()}}, std::move(callback));
}

void Act_5007804_ActivityController::onReceiveJumpTheCakeRoom(const Value& reply)
{
    noteDay();
    Value data = state(), info = reply["room_info"], ranking = reply["rank_info"];
    // A field missing from the reply keeps its stored value.
    for (const char* field : {"room_info", "stage_info_list", "rank_info"})
        if (reply.has(field)) data.set(field, reply[field].deepCopy());
    // The order of the places is their rank: the first that is a table wins, even an empty one.
    // Without any the result is an empty Value.
    auto firstOf = [](std::initializer_list<Value> places) {
        for (const Value& place : places)
            if (place.isTable()) return place.deepCopy();
        return Value();
    };
    Value focus = firstOf({reply["focus"], info["focus"], ranking["focus"]});
    Value board =
        firstOf({reply["leader_board"], info["leader_board"], info["player_list"], ranking["leader_board"]});
    // Both parts are written together, so if only one was found, the other becomes empty. If
    // neither was found, the stored room stays.
    if (focus || board) data.set("cake_room", {{"focus", focus}, {"leader_board", board}});
    if (focus["total_token1"].isNumber()) data.set("total_token1", focus["total_token1"]);
    EventCenter::pushEvent(EVENTNAMES::C_ACT_5007804::REFRESH_CAKE_PAGE);
    EventCenter::pushEvent(EVENTNAMES::C_ACT_5007804::REFRESH_SIDEBAR_RED);
    // Comes last, so that whoever waits for the room finds the reply stored and the events sent.
    room_.finish();
}

Value Act_5007804_ActivityController::getCakeRoomFocus() const
{
    Value focus = state().at("cake_room.focus");
    // The stage comes from the activity itself, not from the stored focus. The cream does so only
    // if the focus has no number for it.
    return {{"stage", getStage()},
            {"placing", focus["placing"].number()},
            {"total_token1", focus["total_token1"].number(getActTokenCnt())}};
}

void Act_5007804_ActivityController::requestJumpTheCakeRanking(Once<> callback, const Value& options)
{
    Value request = {{"id", getActId()}};
    if (options["isOperateUser"].boolean()) {
        request.set("debug_saved", 1);
        request.set("season_num", options["season_num"]);
    }
    ranking_.send("get_jump_the_cake_ranking", request, std::move(callback));
}

void Act_5007804_ActivityController::onReceiveJumpTheCakeRanking(const Value& reply)
{
    noteDay();
    // The ranking is replaced as a whole, also when the reply lacks one of its parts. The prizes
    // below change only if they were sent.
    Value data = state();
    data.set("rank_info",
             {{"leader_board", reply["leader_board"].deepCopy()}, {"focus", reply["focus"].deepCopy()}});
    for (const char* field : {"rank_prize", "rank_prize_layout"})
        if (reply.has(field)) data.set(field, reply[field].deepCopy());
    EventCenter::pushEvent(EVENTNAMES::C_ACT_5007804::REFRESH_SIDEBAR_RED);
    ranking_.finish();
}

// --- Settlement ---

Value Act_5007804_ActivityController::getDailyCollectData()
{
    // The inbox files its prizes under the activity's id as text.
    return DataCenter::get("user.inbox_expired_prize")[std::to_string(CakeClimbRules::kId)];
}

void Act_5007804_ActivityController::requestDailyCollect(Once<Prize> callback) const
{
    InboxControl::getInstance().sendCollectExpire({{"id", getActId()}}, std::move(callback));
}

void Act_5007804_ActivityController::openDailyCollectWithDownload(const Value& data,
                                                                  Once<Value> callback) const
{
    auto open = [data, callback](bool) {
        // Asked again after the download, since the prize may have been collected in the meantime.
        // The callback still runs then, with an empty result.
        if (!checkIsMailActive()) return callback({});
        PopupController::getInstance().addDialogToPopupTail(Popups::DAILY_COLLECT_DIALOG, data, callback);
    };
    // If the download is dropped, the callback is dropped with it.
    PopupController::getInstance().downloadMultiThenCallback({{"system", Config::dailyResName}},
                                                             {open, [callback] { callback.drop(); }});
}

// --- Guide ---

int Act_5007804_ActivityController::getGuideOnce() const
{
    // `guide` goes before `guide_once`. Zero means that no step has been recorded, and leads to
    // the first-visit guide.
    return static_cast<int>(state()["guide"].integer(state()["guide_once"].integer()));
}

/// Stored at once, so that a second visit before the reply shows no second guide.
void Act_5007804_ActivityController::requestRecordUserGuide(int step)
{
    // Zero stands for a guide not yet seen, so it can't be recorded as a step.
    if (step <= 0) return;
    storeGuide(step);
    isGuideRequested_ = true;
    Reports::getInstance().send("get_guide_info", {{"gtype", kCakeGuide}, {"step", step}});
}

/// All features share this reply; one that does not name its guide belongs to who has asked.
void Act_5007804_ActivityController::onReceiveRecordUserGuide(const Value& reply)
{
    Value step = reply[kCakeGuide]["guide"];
    if (!step && isGuideRequested_) step = reply["guide"];
    // The mark of our own request falls only when a step has come. Replies without one leave it
    // standing for the reply still to come.
    if (!step.isNumber()) return;
    isGuideRequested_ = false;
    storeGuide(step);
}

void Act_5007804_ActivityController::storeGuide(const Value& step) const
{
    // Without activity data the step goes to the server but isn't kept here.
    if (isEmptyData()) return;
    for (const char* field : {"guide", "guide_once"}) state().set(field, step);
}

bool Act_5007804_ActivityController::tryShowFirstEnterGuide()
{
    if (getGuideOnce() != 0) return false;
    // Recorded before the dialog opens: getGuideOnce() then gives 1, and the next call returns
    // false.
    requestRecordUserGuide(1);
    openExampleDialog();
    return true;
}

// --- Dialogs ---

void Act_5007804_ActivityController::loadThen(const std::function<void(Once<>)>& request,
                                              const Once<Value>& callback, const std::function<void()>& open)
{
    // A reply leads on to `open`. If the request is dropped, the caller's callback gets an empty
    // result instead of waiting for a dialog that won't open.
    request(LoadingMark::until<>(open, [callback] { callback({}); }));
}

void Act_5007804_ActivityController::openPromoDialog(const Value& data, Once<Value> callback)
{
    // The guard passes an empty table on, not `data`, so the caller's options don't reach the
    // settlement dialog.
    if (checkIsMailActive() && !data["skip_daily_collect_guard"])
        return openDailyCollectWithDownload(Value::table(), std::move(callback));
    auto open = [this, data, callback] {
        // Without a usable `openStyle` it is 2.
        auto placement = OpenStyle{data["openStyle"].place(3).value_or(2)};
        openAt(placement, Popups::PROMO_DIALOG, data, endingAlways(callback));
    };
    // Both ways open the same dialog with the same data. Only what is loaded before differs: the
    // ranking for a player who is in it, the room for the others.
    if (isPlayerInRank())
        loadThen([this](Once<> replied) { requestJumpTheCakeRanking(std::move(replied)); }, callback, open);
    else
        loadThen([this](Once<> replied) { requestJumpTheCakeRoom(std::move(replied)); }, callback, open);
}

void Act_5007804_ActivityController::openRankDialog(const Value& data, Once<Value> callback)
{
    // Copied, so that the page type isn't written into the caller's table. The same options go
    // into the request, which lets the debug fields choose a past season. No settlement goes first
    // here.
    Value options = data.isTable() ? data.deepCopy() : Value::table();
    options.set("main_page_type", "rank");
    loadThen([this, options](Once<> replied) { requestJumpTheCakeRanking(std::move(replied), options); },
             callback,
             [this, options, callback] {
                 openAt(OpenStyle::AtOnce, Popups::PROMO_DIALOG, options, endingAlways(callback));
             });
}

void Act_5007804_ActivityController::openRuleDialog() const
{
    PopupController::getInstance().popupDialogDirectly(Popups::RULE_DIALOG);
}

void Act_5007804_ActivityController::openExampleDialog(Once<Value> callback) const
{
    PopupController::getInstance().popupDialogDirectly(Popups::EXAMPLE_DIALOG, {}, std::move(callback));
}
