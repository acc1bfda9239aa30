/*
 * Turns events into the state of one holiday pass, sends its collects and ranking requests, and
 * opens its popups. Events that name another pass are dropped by isMeant, and a ranking that
 * arrives is stored for the leaderboard. When the server replaces the state, a first entry clears
 * what the previous run left, and the ranking is asked for again if the player has come far
 * enough. Popups are found by the pass's name plus a suffix, so they must be declared under that
 * name.
 */
#include "src/Systems/Activity/BaseCommonBActivityPass/BasePassControl.h"

#include "engine/core/Clock.h"
#include "rules/Pass/RankBands.h"
#include "src/Common/ServerClock.h"
#include "src/Config/ClientRecord.h"
#include "src/Model/DataCenter.h"
#include "src/Model/libMM.h"
#include "src/Systems/Activity/ActivityCenterControl.h"
#include "src/Systems/Activity/BaseCommonBActivityPass/BasePassSideTip.h"
#include "src/Systems/Activity/BaseCommonBActivityPass/HolidayPasses.h"
#include "src/Systems/Activity/BaseCommonBActivityPass/PassItem.h"
#include "src/UI/Popup/MayOpen.h"
#include "src/UI/Popup/PopupController.h"

#include <chrono>

namespace {

// Both the test and the showing of the notice check this first, so only these two tags ever become
// part of a storage key.
bool isPassNoticeTag(const std::string& tag)
{
    return tag == BasePassControl::kAutoPop || tag == BasePassControl::kManualPop;
}

// The zone's offset is added before rounding down to days, so the day changes at local midnight.
// For example, 82,800,000 ms is 23:00 on January 1 in UTC; with an offset of 3,600 s it gives
// January 2.
std::chrono::month_day localDayOf(const Value& milliseconds)
{
    using namespace std::chrono;
    year_month_day date(floor<days>(sys_seconds(seconds(milliseconds.integer() / 1000 + Clock::zone()))));
    return date.month() / date.day();
}

} // namespace

BasePassControl::BasePassControl(const HolidayPassRows::Row& row) : PassTokens(row.name), PassModel(row.id)
{
    addListenEvent();
}

void BasePassControl::addListenEvent()
{
    namespace Told = EVENTNAMES::ACTIVITY_B;
    // New tokens can raise the player's score, so the ranking is checked after they are shown.
    onEvent(Told::COLLECT_TOKEN, [this](const Value& data) {
        if (!isMeant(data) || !isPlayable()) return;
        flyToken(data);
        checkSendGetPassRanking();
    });
    onEvent(Told::SEND_REFRESH_RANK, [this](const Value& data) {
        if (isMeant(data) && isPlayable()) sendGetPassRanking(data["isOperateUser"] == 1);
    });
    // The ranking is stored twice: the member survives when the state is replaced, and the state's
    // copy is what checkSendGetPassRanking reads. Each is a deep copy, so a change to one does not
    // show in the other. A missing placing counts as -1.
    onEvent(Told::REFRESH_RANK, [this](const Value& ranking) {
        if (!isMeant(ranking) || isEmptyData()) return;
        rank_info = ranking.deepCopy();
        getRawData().set("rank_info", ranking.deepCopy());
        updateOldPlayerRankSpecial(static_cast<int>(rank_info.at("focus.placing").integer(-1)),
                                   getOldPlayerRank());
    });

    // A state that comes from the server has no leaderboard.
    auto stateReplaced = [this](const Value&) {
        if (isFirstEnter()) beginNewRun();
        checkSendGetPassRanking();
    };
    on("login", stateReplaced);
    onEvent(EVENTNAMES::STORE::COLLECT_STORE, [this, stateReplaced](const Value& bought) {
        if (bought["act_id"] == getActId()) collect_point = 0; // its popup has shown them
        stateReplaced({});
    });
    // An update with an `act_id` is passed over here; one without it counts as a new state.
    onEvent(EVENTNAMES::ACTIVITY_C::UPDATE_DATA, [stateReplaced](const Value& changed) {
        if (!changed.has("act_id")) stateReplaced({});
    });
}

void BasePassControl::reset()
{
    rank_info = {};
    collect_point = 0;
    curBuyPass = 0;
}

/// The calendar runs a pass again under the same id.
void BasePassControl::beginNewRun()
{
    updateSystemEndTs();
    setOldData(Value::table());
    updateOldPlayerRank();
    forgetBubbles();
    reset();
}

bool BasePassControl::isPlayable() const
{
    return !isEmptyData() && ActivityCenterControl::getInstance().canPlay(getActivityName());
}

// --- Collecting ---

void BasePassControl::collectMPRewards(PassTrack track, int level, Once<Prize> callback) const
{
    if (getLBCollectState(track, level) == 1) return;
    if (track != PassTrack::Free && !getHasBuyMissionByType(track)) return;
    // The marking is handed over instead of done here, because the server may still refuse.
    HolidayPasses::getInstance().collect(
        {{"c_type", 1}, {"index", level}, {"p_type", track}, {"id", getActId()}}, std::move(callback),
        [this, track, level] { markCollected(track, level); });
}

void BasePassControl::collectAllLPassRewards(Once<Prize> callback) const
{
    auto& passes = HolidayPasses::getInstance();
    // The record is made before the collect, while isCollecting still tells of an earlier one. In
    // that case `is_callback` is 0, as this callback will be dropped.
    send_codeInfo_VL(Splunk_Type::RECORD, {{"pid", PID::collect_base_act_pass},
                                           {"aid", 101},
                                           {"act_id", getActId()},
                                           {"is_callback", passes.isCollecting() ? 0 : 1}});
    // The level is captured when the request goes out, so levels reached while it waits are not
    // marked. With level 3, the levels 3, 2 and 1 are marked on each track the player owns.
    passes.collect({{"c_type", 2}, {"id", getActId()}}, std::move(callback), [this, reached = getLevel()] {
        for (PassTrack track : kPassTracks)
            for (int level = reached; ownsTrack(track) && level > 0; --level) markCollected(track, level);
    });
}

// --- Leaderboard ---

void BasePassControl::sendGetPassRanking(bool isOperateUser) const
{
    Socket::getInstance().send("get_pass_ranking",
                               {{"id", getActId()}, {"debug_saved", isOperateUser ? Value(1) : Value()}});
}

// A state without a ranking has no `focus`, so the player's ranking is asked for as soon as the
// level suffices.
void BasePassControl::checkSendGetPassRanking() const
{
    if (getLevel() < HolidayPassRows::kRankLevel) return;
    Value ranking = getRawData()["rank_info"], focus = ranking["focus"], board = ranking["leader_board"];
    // Entries count from 1, so the index equal to the length is the last and lowest listed place.
    Value lastScore = board[static_cast<int>(board.length())]["score"];
    // A placing of 0 or none is not listed. Such a player asks only on reaching the last listed
    // score: if that is 500, a score of 500 asks and 499 does not.
    bool isListed = focus["placing"].number() > 0 && focus["placing"].number() <= RankBands::kPlaces;
    if (!focus || isListed || (lastScore && focus["score"].number() >= lastScore.number()))
        sendGetPassRanking();
}

// --- Popups ---

void BasePassControl::openPopup(std::string_view suffix, const Value& data, Once<Value> callback) const
{
    PopupController::getInstance().popupDialogDirectly(getActivityName() + std::string(suffix), data,
                                                       std::move(callback));
}

void BasePassControl::openPassMainDialog(const Value& data, Once<Value> callback) const
{
    ActivityCenterControl::getInstance().preparePopup(getActivityName(), getActivityName());
    openPopup("", data, std::move(callback));
}

void BasePassControl::openMainDialog(const Value& data, Once<Value> callback)
{
    // Style 1 opens the dialog at once. Any other waits at the end of the popup queue.
    if (data["style"] == 1) return openPassMainDialog(data, std::move(callback));
    ActivityCenterControl::getInstance().preparePopup(getActivityName(), getActivityName());
    PopupController::getInstance().addDialogToPopupTail(getActivityName(), data, std::move(callback));
}

void BasePassControl::openPromoDialog(const Value& data, Once<Value> callback)
{
    openMainDialog(data, std::move(callback));
}

std::shared_ptr<Node> BasePassControl::createLobbyAd(const Value& data)
{
    return ActivityPackages::createObject<Node>(getActivityName(), "LobbyAd", data);
}

bool BasePassControl::passDayMainCollectAll(Once<Value> callback) const
{
    // On false the callback is never called, so the caller has to go on by itself.
    if (getCanCollectNum() < 2) return false;
    openPopup("_collect_all", {}, std::move(callback));
    return true;
}

bool BasePassControl::checkShowNotifyDialog(const std::string& tag) const
{
    // Asking does not use up the day's notice; only showPassNotifyDialog records the time.
    return isPassNoticeTag(tag) && !getIsBuyPass() && getLevel() >= getTotalLevel() && getBoxIsMax() &&
           checkShowNotifyDialogRecordTsByTag(tag);
}

bool BasePassControl::checkShowNotifyDialogRecordTsByTag(const std::string& tag) const
{
    Value shown = libMM::getStringForKey(accountKey("notify_ts_" + tag), "0");
    return localDayOf(shown.toNumber()) != localDayOf(ServerClock::getNewServerTime());
}

void BasePassControl::showPassNotifyDialog(const Value& data)
{
    std::string tag = data["from"].text();
    // A refusal leaves before the time is recorded, so the notice stays due for that day.
    if (!isPassNoticeTag(tag) || !mayOpen(Reason::Offer, "pass notice")) return;
    libMM::setStringForKey(accountKey("notify_ts_" + tag),
                           std::to_string(static_cast<int64_t>(ServerClock::getNewServerTime())));
    openPopup("_notify");
}

void BasePassControl::tryPopLastSeasonUnclaimedPrize(Once<Value> callback) const
{
    // `prize_config` may be something other than a table; the popup then gets an empty table.
    Value season = DataCenter::get("user.mission_pass"), left = season["prize_config"];
    // With nothing left to claim, the callback runs at once, so that whatever waits for this popup
    // can go on.
    if (season["unclaimed_season_prize"].empty()) return callback({});
    openPopup("_rewards",
              {{"prize_config", left.isTable() ? left : Value::table()},
               {"_data", {{"last_mp_type", season["last_mp_type"].number()}}}},
              std::move(callback));
}

// --- Cells and bubbles ---

std::shared_ptr<PassItem> BasePassControl::spawnPassItem(PassTrack track, const Value& prize) const
{
    auto item = std::make_shared<PassItem>(track);
    if (prize) item->showPrize(prize);
    return item;
}

std::shared_ptr<Node> BasePassControl::createSideTipNode(const Value& data)
{
    // Callers must expect null, both for data without a tip type and while the package is absent.
    if (!data.has("tip_type") || !HolidayPasses::getInstance().hasPackage()) return nullptr;
    return std::make_shared<BasePassSideTip>(*this, static_cast<PassTip>(data["tip_type"].integer()));
}
