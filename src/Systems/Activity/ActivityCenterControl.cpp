/*
 * Turns the server's replies into the tables that the activity queries read. A day's configuration
 * from a login, reconnect or keepalive goes to setActivityData(), which rebuilds the adverts and
 * records from nothing. States go through readStates(), which drops and reports what belongs to no
 * activity. activityLastData keeps the configuration as it came, so that it can be applied again
 * when a level or an offer changes. Events are pushed after the tables are rebuilt, so that
 * listeners read the new ones.
 */
#include "src/Systems/Activity/ActivityCenterControl.h"

#include "engine/core/Log.h"
#include "rules/Games.h"
#include "src/Common/CurrentScene.h"
#include "src/Common/Feature.h"
#include "src/Controllers/Download/DownloadController.h"
#include "src/Event/EventCenter.h"
#include "src/Event/EventNames.h"
#include "src/Model/DataCenter.h"
#include "src/Network/Keeper.h"
#include "src/Network/Socket.h"
#include "src/Ports/Activities.h"
#include "src/Ports/MiniGames.h"
#include "src/Systems/Activity/ActivityLocalData.h"
#include "src/UI/Popup/OnScreen.h"
#include "src/UI/Popup/PopupController.h"

namespace {

/// Runs one step of each row of the update table for each of the row's ids that has a new state.
void runUpdateSteps(ActivityTables::DataUpdate::Step ActivityTables::DataUpdate::*step, const Value& changed,
                    const Value& reply)
{
    // A row with two changed ids runs its step twice, each time with the whole reply. A row
    // without this step is skipped.
    for (const auto& row : ActivityTables::activityDataUpdateConfig())
        for (int id : row.key)
            if (row.*step && changed.has(std::to_string(id))) (row.*step)(reply);
}

} // namespace

const Feature<ActivityCenterControl> activityCenterFeature;
const KeptBlock dayBlock{"daily_config", {.storing = Keeping::Storing::Whole}},
    promotionBlock{"black_friday_promotion_info", {.storing = Keeping::Storing::Whole}},
    dealBlock{"choose_one_deal", {.storing = Keeping::Storing::Whole}};

ActivityCenterControl::ActivityCenterControl() : Controller(ResetTurn::ActivityCenterControl)
{
    // Before the events' own controllers, which expect to find the new states.
    onFirst("login", &ActivityCenterControl::onLogin);
    onFirst("reconnect", &ActivityCenterControl::onReconnect);
    onFirst("keepalive", &ActivityCenterControl::onKeepAlive);
    for (const char* earning : {"batch_spin", "collect_coins", "collect_clash_reward"})
        onFirst(earning, &ActivityCenterControl::updateActivityData);
    onFirst("collect_activity", &ActivityCenterControl::onCollectActivity);
    // This reply is not stored as it comes: onCollectActivity() hands an edited copy to
    // Keeper::take().
    Keeper::holdBack("collect_activity");
    on("collect_store", &ActivityCenterControl::onCollectStore);
    for (const char* change : {"keepalive", "transfer_game"})
        on(change, [](const Value& reply) {
            // A reply without the field leaves the stored value alone.
            if (reply.has("cur_b_activity")) DataCenter::set("user.cur_b_activity", reply["cur_b_activity"]);
        });
    // After a reconnect, the stored steps are older than what the player has seen.
    on("set_activity_guide", [](const Value& reply) {
        for (const auto& [guide, slots] : reply.fields())
            for (const auto& [slot, step] : slots.fields())
                DataCenter::set("user.activity_guide." + guide.toText() + "." + slot.toText(), step);
    });
    on("enter_lobby", [this](const Value& reply) {
        setNewThemeIds(reply);
        setComingSoonAdData(reply);
    });
    listenToEvents();

    Ports::Activities::canPlay.provide(*this, [this](const std::string& name) { return canPlay(name); });
    Ports::Activities::canShowActBSidebarAndThemeBroad.provide(
        *this, &ActivityCenterControl::canShowActBSidebarAndThemeBroad);
    Ports::Activities::updateActivityData.provide(*this, &ActivityCenterControl::updateActivityData);
    Ports::Activities::setThemeFooterFlag.provide(*this, &ActivityCenterControl::setThemeFooterFlag);
    Ports::Activities::isPackageWanted.provide(*this, [this](const std::string& package) {
        std::string name = getActivityNameByResKey(package);
        // A package that belongs to no activity is wanted; any other only while its activity can
        // be played.
        return name.empty() || canPlay(name);
    });
}

void ActivityCenterControl::listenToEvents()
{
    onEvent(EVENTNAMES::SYSTEM::ENTER_GAME_DOWNLOAD_FINISH, [this](const Value&) {
        downloadResAfterLogin();
        preloadNextDayActivityRes();
    });
    onEvent(EVENTNAMES::USER::LEVEL, [this](const Value& user) {
        if (user["level"] == 2 || user["level"] == 11 || user["level"] == 100) updateLobbyAdv();
    });
    onEvent(EVENTNAMES::VIP::ON_VBOOST_EXPIRE, [this](const Value&) { onEarlyAccessVboostStateChanged(); });
    onEvent(EVENTNAMES::STORE::COLLECT_STORE, [this](const Value& reply) {
        if (reply["vip"].has("vboost_end")) onEarlyAccessVboostStateChanged();
    });
    // There is no reply here, so the stored `user` table takes its place, with its `daily_config`
    // if it has one.
    onEvent(EVENTNAMES::USER::BLOCKS_REFRESHED,
            [this](const Value&) { onReconnect(DataCenter::get("user")); });
}

void ActivityCenterControl::reset()
{
    // passedOver_ is left as it is, so what was logged once is not logged again after a reset.
    lobbyShowInfo = Value::table();
    loginPopupList.clear();
    popupList.clear();
    activityData = Value::table();
    activityGroup.clear();
    activityLastData = {};
}

// --- The day's configuration ---

void ActivityCenterControl::setActivityData(const Value& data, bool is_login)
{
    // The data can be activityLastData itself, as from updateLobbyAdv(), so the copy is made
    // before anything else is touched.
    activityLastData = data.deepCopy();
    loginPopupList.clear();
    popupList.clear();
    activityData = Value::table();
    activityGroup.clear();
    // Adverts go first, because takeRecords() adds its fields to the table that an advert has
    // entered. Where both have a field, the record's value stays.
    takeAdverts(activityLastData["lobby_advertise"]);
    takeRecords(activityLastData["lobby_display"]);

    // Only at a login, and only for unlocked activities whose record has a `login` above 0.
    for (const auto& [id, record] : activityData.fields())
        if (is_login && record["login"].number() > 0 && isActivityUnlocked(idOf(id)))
            addLoginDownloadList(getActivityName(idOf(id)));
    filterSignActForForceDownload();
    if (Value tomorrow = activityLastData["next_day_activity_list"]; is_login && tomorrow.isTable()) {
        DataCenter::set("user.next_day_activity_list", tomorrow);
        preloadNextDayActivity(tomorrow);
        checkConditionalActivityDownload();
    }
    DataCenter::set("user.allActivityData", activityData);

    ActivityLocalData::clearActivityNeedLocalData(states());
    ActivityLocalData::clearThemeActivityLocalData(states());
    // The server keeps no state for these, so their records serve as one.
    for (int id : {30027, 30040})
        if (std::string key = std::to_string(id); !states().has(key))
            Keeper::replace({{"activity_data." + key, activityData[id]}});
}

void ActivityCenterControl::takeAdverts(const Value& adverts)
{
    constexpr int kRookieRush = 10; // the one advert whose type is its activity's id
    // Works on a copy, since the fields set below would otherwise end up in activityLastData. That
    // must stay as the server sent it, for onReconnect() compares it with the next configuration.
    Value list = adverts.isTable() ? adverts.deepCopy() : Value::table();
    handleSpecialAdv(list);
    for (const Value& advert : list.list()) {
        // The last two digits are dropped: type 3002701 belongs to activity 30027, while type 10
        // stays 10.
        int type = idOf(advert["type"]), id = type == kRookieRush ? type : type / 100;
        std::string name = getActivityName(id);
        if (name.empty() || !advert["group"].isNumber()) {
            passOver("the advert " + advert["type"].toText("without a type"));
            continue;
        }
        advert.set("activityType", id);
        advert.set("activityName", name);
        activityGroup[advert["group"].number()].push_back(advert);
        // Two adverts of one activity both stay in their groups, but here the later one replaces
        // the earlier.
        activityData.set(id, advert);
    }
}

/// An activity with an advert has one table for both.
void ActivityCenterControl::takeRecords(const Value& records)
{
    for (const Value& given : records.list()) {
        int id = idOf(given["type"]);
        std::string name = getActivityName(id);
        if (name.empty())
            passOver("the unknown activity " + given["type"].toText("without a type"));
        else if (!given["end_time"].isNumber() && !isBlankActivity(name))
            passOver(name + ", which has no end time,");
        // The log line alone does not keep a record out: one with an unknown name or no end time
        // is still entered. Only a negative id is left out.
        if (id < 0) continue;

        if (!activityData.has(id)) activityData.set(id, Value::table());
        Value record = activityData[id];
        // Fields are copied one by one into the table, so an advert's other fields survive.
        for (const auto& [key, field] : given.fields()) record.set(key, field.deepCopy());
        record.set("activityType", id);
        record.set("activityName", name);
    }
}

void ActivityCenterControl::passOver(const std::string& what)
{
    if (passedOver_.insert(what).second) logs::warn(what + " is passed over");
}

void ActivityCenterControl::updateLobbyAdv()
{
    // Passing false keeps the login downloads and the next day's list from being handled again.
    setActivityData(activityLastData, false);
    EventCenter::pushEvent(EVENTNAMES::LOBBY::REFRESH_ADV);
}

void ActivityCenterControl::onEarlyAccessVboostStateChanged()
{
    Value offer = activity(40160);
    // Without the offer, or once it is bought, the boost changes nothing here.
    if (offer.empty() || offer["purchased"].toNumber() == 1) return;
    updateLobbyAdv();
    EventCenter::pushEvent(EVENTNAMES::ACTIVITY_CENTER::REFRESH);
    EventCenter::pushEvent(EVENTNAMES::SIDEBAR::UPDATE_ACTIVITY_SIDEBAR);
}

// --- Replies ---

void ActivityCenterControl::initGameConsole(const Value& data)
{
    if (data["activity_data"].isTable()) Ports::MiniGames::chooseGameCheck(data["activity_data"]);
}

Value ActivityCenterControl::readStates(const Value& block)
{
    Value copy = Value::table();
    for (const auto& [key, state] : block.fields()) {
        // Keys are written anew from the id, so that callers find a state with std::to_string(id).
        // A key that is no id is reported if it holds a table, and dropped silently if it holds a
        // number.
        if (int id = idOf(key); id >= 0)
            copy.set(std::to_string(id), state.deepCopy());
        else if (state.isTable()) // a number is what a spin has earned for some event
            passOver("the state of the activity " + key.toText());
    }
    return copy;
}

void ActivityCenterControl::onLogin(const Value& reply)
{
    // Called for its log lines only; the copy is not used.
    readStates(reply["activity_data"]);
    // Comes before setActivityData(), which looks at the states, so that mini-games the player did
    // not choose are gone by then.
    initGameConsole(DataCenter::get("user"));
    if (reply["daily_config"].isTable()) setActivityData(reply["daily_config"], true);
    forceDownloadLoginActivity();
    if (canPlay("memories_2025")) {
        Socket::getInstance().send("get_memoir_info");
        DownloadController::getInstance().forceEntranceDownload(DOWNLOAD_TYPE::SYSTEM, "memories_2025");
    }
}

/// The blocks of `user` were replaced without a login. No keepalive repeats a configuration that came so.
void ActivityCenterControl::onReconnect(const Value& reply)
{
    initGameConsole(DataCenter::get("user"));
    // An equal configuration does not count as new: the last one is applied again, but no
    // downloads start.
    bool isNew = reply["daily_config"].isTable() && !reply["daily_config"].sameAs(activityLastData);
    setActivityData(isNew ? reply["daily_config"] : activityLastData, false);
    if (isNew) downloadResAfterLogin();
    EventCenter::pushEvent(EVENTNAMES::ACTIVITY_C::UPDATE_DATA);
}

void ActivityCenterControl::onKeepAlive(const Value& reply)
{
    // The full table wins over the partial one. With neither, no update is announced below.
    Value all = reply["activity_data"].isTable() ? reply["activity_data"] : reply["activity_data_updated"];
    readStates(all);
    if (reply["activity_data"].isTable()) initGameConsole(DataCenter::get("user"));
    if (reply["daily_config"].isTable()) {
        setActivityData(reply["daily_config"], false);
        downloadResAfterLogin();
    }
    if (reply.has("coming_theme_advertise")) setComingSoonAdData(reply);
    if (reply["is_level_up"] != 1 && all.isTable())
        EventCenter::pushEvent(EVENTNAMES::ACTIVITY_C::UPDATE_DATA);
    Value stampMail = reply["inbox_expired_prize"][std::to_string(Games::kCardStampChallenge)];
    // The dialog is for players inside a theme, and waits for OnScreen to let the dialog layer
    // through.
    if (stampMail["prize"] && CurrentScene::inTheme())
        OnScreen::await(Layer::Dialog, [] {
            PopupController::getInstance().popupDialogDirectly("card_stamp_challenge_collect_all",
                                                               {{"is_disconnection", true}});
        });
}

void ActivityCenterControl::updateActivityData(const Value& reply)
{
    Value updated = readStates(reply["activity_data_updated"]);
    // Without a valid state there is neither an event nor a step.
    if (updated.empty()) return;
    for (const auto& [id, state] : updated.fields())
        EventCenter::pushEvent(EVENTNAMES::ACTIVITY_C::UPDATE_DATA, {{"act_id", idOf(id)}});
    // One event goes out for each listed id that changed, so two ids push it twice.
    for (int id : ActivityTables::themeActivityIDRefresh)
        if (updated.has(std::to_string(id)))
            EventCenter::pushEvent(EVENTNAMES::ACTIVITY_THEME::UPDATE_THEME_ACTIVITY);
    for (int id : ActivityTables::activityIDRefresh)
        if (updated.has(std::to_string(id)))
            EventCenter::pushEvent(EVENTNAMES::SIDEBAR::UPDATE_ACTIVITY_SIDEBAR);
    runUpdateSteps(&ActivityTables::DataUpdate::update_func, updated, reply);
}

/// A reply that comes after the activity has ended leaves the new day's states alone.
void ActivityCenterControl::onCollectActivity(const Value& reply)
{
    int id = idOf(reply["act_id"]);
    // Read before the keeper takes the reply, so it tells whether the activity still ran when the
    // reply came.
    bool isOver = getActivityLeftTime(getActivityName(id)) <= 0;
    Value told = reply.deepCopy(), state = told["activity_data"][std::to_string(id)];
    // Only the state of `act_id` is handed on. If a reply for 30027 also holds 30040, the keeper
    // gets 30027 alone; after the end it gets no state at all. The reply's other fields go through
    // in both cases.
    told.set("activity_data", isOver ? Value() : Value{{std::to_string(id), state}});
    Keeper::take("collect_activity", told);
    if (isOver) return;
    runUpdateSteps(&ActivityTables::DataUpdate::collect_func, readStates(reply["activity_data"]), reply);
}

void ActivityCenterControl::onCollectStore(const Value& reply)
{
    if (reply["activity_data"].isTable()) initGameConsole(DataCenter::get("user"));
}
