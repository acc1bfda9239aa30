/*
 * Asks the attribution SDK and the server for the campaign behind an install, turns the answer
 * into a class, and reports it together with the advertised theme. updateUserType chooses between
 * no work, one delayed request and a run of timed attempts. The answers of a run pass through
 * onUpdateAttribute to report, directly for paid campaigns and by way of handleOOAttribute for the
 * rest; the single request ends in onProcessAttribute. The steps share savedUserType, which
 * needUpdateUserType loads from the store, and the run's attempt count and start time, which
 * startRun sets and clearUserTypeSchedule clears.
 */
#include "src/Systems/Advantisement/InstallAttribution.h"

#include "engine/core/Clock.h"
#include "engine/io/Store.h"
#include "platform/Device.h"
#include "platform/sdk/Sdk.h"
#include "src/Common/Feature.h"
#include "src/Common/TimerCallFunc.h"
#include "src/Config/ClientRecord.h"
#include "src/Config/ThemeList.h"
#include "src/Model/DataCenter.h"
#include "src/Model/User.h"
#include "src/Network/Socket.h"
#include "src/Ports/Ads.h"
#include "src/Ports/Services.h"

#include <cmath>

namespace AD_USER_TYPE = AttributionRules::AD_USER_TYPE;

namespace {

namespace ATTR_CONFIG {
// The first attempt is made at once and each tick counts one more, so ticks bring attempts 2 to
// 36, and the 36th tick, which counts 37, ends the run. At 30 seconds a tick that is about 18
// minutes.
constexpr int MAX_ATTEMPTS = 36, FAST_PHASE_MAX_COUNT = 8, SLOW_PHASE_DENSE_MAX_COUNT = 12, REQ_MAX_DAYS = 7;
constexpr double TIMER_INTERVAL_SEC = 30, REQ_MAX_TIME_SEC = REQ_MAX_DAYS * 24 * 3600;
constexpr double SINGLE_REQUEST_DELAY_SEC = 90;
} // namespace ATTR_CONFIG

// The player's ID is part of the key, so accounts that share a device keep their own saved class
// and their own first request time.
std::string keyOfPlayer(const char* key)
{
    return key + std::to_string(User::getInstance().getUserID());
}

// Writes pid and aid into the caller's own table, although it comes as a const reference.
void recordAttribution(int aid, const Value& fields)
{
    fields.set("pid", PID::adjust_creative_id);
    fields.set("aid", aid);
    send_codeInfo_VL(Splunk_Type::ACTION, fields);
}

// Adds the four names to the given table and returns that table, so that a call can wrap the list
// of the other fields.
Value namesOf(const Value& record, const Value& fields)
{
    for (const char* name : {"campaign", "adgroup", "trackerName", "network"})
        fields.set(name, record[name].text());
    return fields;
}

// Attempts 1 to 8 are fast and 9 to 12 slow_dense. From 13 on only the odd ones ask: 13 is
// slow_sparse, 14 is skipped, 15 is slow_sparse again. Skipped attempts count towards the maximum.
std::string_view phaseOfAttempt(int count)
{
    if (count <= ATTR_CONFIG::FAST_PHASE_MAX_COUNT) return "fast";
    if (count <= ATTR_CONFIG::SLOW_PHASE_DENSE_MAX_COUNT) return "slow_dense";
    return count % 2 == 1 ? "slow_sparse" : "skip";
}

void askServerForCampaign()
{
    Socket::getInstance().send("get_user_type", Value::table());
}

/// The server hears of each theme once.
void keepAdvertisedTheme(int64_t tid)
{
    // This comes before the check, so that DataCenter learns the theme even when the store already
    // has it and the server is not told again. The stored value belongs to the device, not to one
    // player.
    DataCenter::set("user.orgtid", tid);
    if (Store::shared().integer("adCreativeId") == tid) return;
    Store::shared().set("adCreativeId", tid);
    Socket::getInstance().send("update_user_tid", {{"user_tid", tid}});
}

} // namespace

const Feature<InstallAttribution> installAttributionFeature;

InstallAttribution::InstallAttribution() : Controller(ResetTurn::ADSControl)
{
    // Only these two replies, and that of update_usertype, may change usertype; the commands of
    // the next loop just refresh orghlo.
    for (const char* command : {"login", "reconnect"}) on(command, &InstallAttribution::updateAdData);
    for (const char* command : {"keepalive", "enter_lobby", "collect_store", "batch_spin", "collect_coins"})
        on(command, &InstallAttribution::setAdUserType);
    on("keepalive", [](const Value& reply) {
        if (Value coins = reply["ooc_adv_coins"]) DataCenter::set("user.ooc_adv_coins", coins);
    });
    onFirst("update_usertype", &InstallAttribution::onUpdateUserType); // the adverts' icon is placed by it
    on("get_user_type", &InstallAttribution::onGetUserType);
    Ports::Ads::updateUserType.provide(*this, &InstallAttribution::updateUserType);
}

void InstallAttribution::reset()
{
    // savedUserType may stay, because needUpdateUserType loads the next player's value before a
    // run uses it.
    usertype = orghlo = 0;
    isRequestingUserType = false;
    clearUserTypeSchedule();
}

int InstallAttribution::getUserType() const
{
    // A usertype of 0, which means that no class is known yet, also comes out as OO. Code that has
    // to tell the two apart reads the field itself.
    return usertype == AD_USER_TYPE::HH || usertype == AD_USER_TYPE::LL ? usertype : AD_USER_TYPE::OO;
}

void InstallAttribution::updateAdData(const Value& reply)
{
    // The present class is the fallback, so a reply without usertype leaves it as it is.
    usertype = static_cast<int>(reply["usertype"].integer(usertype));
    setAdUserType(reply);
}

void InstallAttribution::setAdUserType(const Value& reply)
{
    // Without this check a reply that lacks orghlo would overwrite the known value.
    if (!reply["orghlo"]) return;
    orghlo = static_cast<int>(reply["orghlo"].integer());
    DataCenter::set("user.orghlo", orghlo);
}

void InstallAttribution::onUpdateUserType(const Value& reply)
{
    // Cleared first, so that the fallback in updateAdData is 0 and a reply without usertype does
    // not keep the old class.
    usertype = 0;
    updateAdData(reply);
    if (Value code = reply["affi_code"]) Services::tell("SettingControl.setBonusCode", code);
}

void InstallAttribution::onGetUserType(const Value& record)
{
    // The flag is taken down as it is read, so one reply answers one single request. The two calls
    // below take each reply, whoever asked for it.
    if (std::exchange(isRequestingUserType, false)) onProcessAttribute(record, Source::SERVER);
    onUpdateAttribute(record, Source::SERVER);
    saveAdCreativeId(record, Source::SERVER);
}

// Tells whether the class is still open, and loads savedUserType on the way. On the three named
// platforms a known class is asked for again if it is not LL, the server has the player as
// organic, and this device has saved nothing better than organic or untrusted. Elsewhere only an
// unknown class counts.
bool InstallAttribution::needUpdateUserType()
{
    using namespace AttributionRules;
    const Device& device = Device::shared();
    if (!device.isAndroid() && !device.isAptoide() && !device.isIOS()) return usertype == 0;
    // Loaded before the return below, because a run for a player without a class also compares its
    // findings with this value.
    savedUserType = static_cast<int>(Store::shared().integer(keyOfPlayer("saved_orghlo")));
    if (usertype == 0) return true;
    return usertype != AD_USER_TYPE::LL && orghlo == kOrganic &&
           (savedUserType == kOrganic || savedUserType == kUntrusted);
}

void InstallAttribution::updateUserType()
{
    if (!needUpdateUserType()) return;
    const Device& device = Device::shared();
    if (!device.isAndroid() && !device.isIOS()) {
        // Not a timer of the scene: the loading screen would take it along.
        TimerCallFunc::addCallFunc([this] { getUserTypeFromAdjust(false); },
                                   ATTR_CONFIG::SINGLE_REQUEST_DELAY_SEC, *this);
        return;
    }
    if (isReqReachMaxTime()) {
        if (usertype == 0) {
            // The run is started only to be closed. It sets the attempt to 1, so that a verdict
            // with delay 0 is met (0 < 1); with the count at 0 it would have to wait.
            startRun({{"trigger", "exceed_max_days"}});
            return giveUp("OO-exceed_7_days");
        }
        // After the time limit an Android device that saved organic asks no more. Others that
        // still need an update get a run.
        if (device.isAndroid() && savedUserType == AttributionRules::kOrganic) return;
    }
    startRun({{"max_attempts", std::to_string(ATTR_CONFIG::MAX_ATTEMPTS)},
              {"fast_phase", std::to_string(ATTR_CONFIG::FAST_PHASE_MAX_COUNT)},
              {"req_max_days", std::to_string(ATTR_CONFIG::REQ_MAX_DAYS)}});
    // The loop belongs to this object's timer group, which startRun empties. Added before
    // startRun, it would be removed at once.
    TimerCallFunc::addLoopCallFunc([this] { processUserTypeScheduleTick(); }, ATTR_CONFIG::TIMER_INTERVAL_SEC,
                                   *this);
    // Raised before the request, because the answer's verdict may take it down again.
    needSdkGet = true;
    getUserTypeFromAdjust(true);
}

/// The days count from the first call for this player on this device.
bool InstallAttribution::isReqReachMaxTime() const
{
    // The first call stores the present time and so finds no time passed. The limit is reached
    // when more than 604800 seconds, or seven days, lie between.
    std::string key = keyOfPlayer("req_campaign_first_time");
    if (Store::shared().integer(key) == 0) Store::shared().set(key, std::floor(Clock::wall()));
    return std::floor(Clock::wall()) - Store::shared().number(key) > ATTR_CONFIG::REQ_MAX_TIME_SEC;
}

void InstallAttribution::startRun(Value fields)
{
    // Ends an earlier run first, so that two loops do not tick side by side. The count then starts
    // at 1, since the caller makes the first attempt itself.
    clearUserTypeSchedule();
    userTypeSessionStartTime = Clock::wall();
    userTypeUpdateCount = 1;
    fields.set("usertype", std::to_string(usertype));
    fields.set("orghlo", std::to_string(orghlo));
    fields.set("savedUserType", std::to_string(savedUserType));
    fields.set("platform", Device::shared().profile().platform);
    recordStep(108, "attr_session_start", fields);
}

void InstallAttribution::processUserTypeScheduleTick()
{
    if (++userTypeUpdateCount > ATTR_CONFIG::MAX_ATTEMPTS) {
        // Recorded before the run is cleared, which sets the count back to 0.
        recordStep(102, "attr_count_maxed",
                   {{"is_count_maxed", 1}, {"max_attempts", std::to_string(ATTR_CONFIG::MAX_ATTEMPTS)}});
        return clearUserTypeSchedule("max_attempts");
    }
    std::string phase(phaseOfAttempt(userTypeUpdateCount));
    // A tick asks one source at most: the SDK in the fast phase while needSdkGet holds, otherwise
    // the server. If a single request already waits for the server, nothing is sent and the tick
    // is recorded as server_pending.
    const char* action = "server_pending";
    if (phase == "skip") {
        action = "skip";
    } else if (phase == "fast" && needSdkGet) {
        action = "sdk";
        getUserTypeFromAdjust(true);
    } else if (!isRequestingUserType) {
        action = "server";
        askServerForCampaign();
    }
    recordStep(
        109, "attr_round_tick",
        {{"phase", phase}, {"action", action}, {"need_sdk", needSdkGet ? 1 : 0}, {"elapsed_sec", elapsed()}});
}

// Stops the timers of this object and forgets the run. The end is recorded only if there is a
// reason and a run was on, so a second call adds no second record.
void InstallAttribution::clearUserTypeSchedule(const char* reason)
{
    TimerCallFunc::unscheduleGroup(*this);
    if (reason && userTypeSessionStartTime)
        recordStep(110, "attr_terminate",
                   {{"reason", reason},
                    {"elapsed_sec", elapsed()},
                    {"final_count", std::to_string(userTypeUpdateCount)},
                    {"savedUserType", std::to_string(savedUserType)}});
    userTypeUpdateCount = 0;
    userTypeSessionStartTime.reset();
}

void InstallAttribution::getUserTypeFromAdjust(bool is_new)
{
    // Asked again, because the class may have been settled while a timer waited.
    if (!needUpdateUserType()) return;
    // The answer may come after this object is gone, hence the handle instead of a plain pointer.
    // A failed call is dropped; in a run, a later tick asks again.
    auto answered = [self = Handle(*this), is_new](bool succeeded, const Value& record) {
        if (!self || !succeeded) return;
        if (!is_new) return self->onProcessAttribute(record, Source::SDK);
        self->onUpdateAttribute(record, Source::SDK);
        self->saveAdCreativeId(record, Source::SDK);
    };
    Sdk::of(Sdk::Kind::Attribution).call("handleAttribution", {}, answered);
}

void InstallAttribution::giveUp(const char* campaign)
{
    // A made-up record takes the normal path, so that giving up is classified, recorded and
    // reported like an answer of the server. AttributionRules has to give these campaign names a
    // kind other than kNone, or handleOOAttribute could call giveUp again without end.
    onUpdateAttribute({{"trackerName", "exceed_time"}, {"campaign", campaign}}, Source::SERVER);
}

void InstallAttribution::onUpdateAttribute(const Value& record, Source source)
{
    // A verdict of the saved kind makes report note an unchanged class and send nothing.
    if (!record["campaign"]) // says nothing new
        return report(record, source, {static_cast<AttributionRules::Kind>(savedUserType)});
    const Verdict& verdict = AttributionRules::classify(record, source);
    verdict.isPaidCampaign() ? report(record, source, verdict) : handleOOAttribute(record, source, verdict);
}

void InstallAttribution::handleOOAttribute(const Value& record, Source source, const Verdict& verdict)
{
    // A delay holds a finding back until the attempts have passed it: a delay of 3 is met from
    // attempt 4 on (3 < 4).
    bool fromSdk = source == Source::SDK, isDelayMet = verdict.delay < userTypeUpdateCount;
    bool isUnknown = verdict.kind == AttributionRules::kNone;
    Value fields = namesOf(
        record, {{"usertype", std::to_string(verdict.usertype())}, {"orghlo", std::to_string(verdict.kind)}});
    // A verdict may switch the SDK on or off for the coming ticks; one that leaves needSdk empty
    // changes nothing.
    needSdkGet = verdict.needSdk.value_or(needSdkGet);
    if (fromSdk) {
        fields.set("need_sdk", needSdkGet ? 1 : 0);
        fields.set("resend", verdict.asksServer ? 1 : 0);
        fields.set("delay", std::to_string(verdict.delay));
        fields.set("delay_met", isDelayMet ? 1 : 0);
        recordStep(105, "sdk_get", fields);
    } else {
        if (fields["campaign"] == "") fields.set("campaign", "server_unknow");
        fields.set("server_unknow", isUnknown ? 1 : 0);
        recordStep(106, "server_get", fields);
    }
    if (verdict.asksServer && !isRequestingUserType) askServerForCampaign();

    // An unknown class is not reported, and the run goes on. Only an answer of the server while
    // the count stands at its maximum settles the player through giveUp.
    if (isUnknown) {
        if (!fromSdk && userTypeUpdateCount >= ATTR_CONFIG::MAX_ATTEMPTS) giveUp("OO-exceed_max_times");
    } else if (isDelayMet) {
        report(record, source, verdict);
    } else {
        const char* name = fromSdk ? "network" : "trackerName";
        recordStep(112, "attr_delay_wait",
                   {{"source", static_cast<int>(source)},
                    {name, fields[name]},
                    {"delay", std::to_string(verdict.delay)}});
    }
}

/// Tells the server of a class that is better than the saved one.
void InstallAttribution::report(const Value& record, Source source, const Verdict& verdict)
{
    // Taken before the run is cleared, which resets both the count and the start time.
    std::string count = std::to_string(userTypeUpdateCount), seconds = elapsed();
    if (verdict.stopsRun) clearUserTypeSchedule("success_stop_timer");

    std::string from = std::to_string(savedUserType), to = std::to_string(verdict.kind);
    int sourceNumber = static_cast<int>(source);
    if (verdict.kind == savedUserType)
        return recordStep(114, "attr_unchanged_reject", {{"savedUserType", from}, {"source", sourceNumber}});
    // A smaller kind ranks higher. With 3 saved, 2 is reported and 4 is turned down; with 0, when
    // nothing is saved, any other kind passes.
    if (savedUserType > 0 && verdict.kind > savedUserType)
        return recordStep(113, "attr_reject_downgrade",
                          {{"from_type", from}, {"to_type", to}, {"source", sourceNumber}});
    // uType is 1 when an earlier class is replaced and 0 for the first one. The new kind is stored
    // without waiting for the server, so later answers are compared with it at once.
    int uType = std::exchange(savedUserType, verdict.kind) > 0 ? 1 : 0;
    Store::shared().set(keyOfPlayer("saved_orghlo"), savedUserType);

    std::string campaign = record["campaign"].text();
    // The mark is looked for in the campaign's own name, before a label of the verdict takes its
    // place.
    int mrz_user = campaign.find("-MRZ") != std::string::npos ? 1 : 0;
    if (verdict.label) campaign = verdict.label;
    Value fields = namesOf(record, {{"event", "update_usertype"},
                                    {"action", "adjust"},
                                    {"uType", uType},
                                    {"user_type", verdict.usertype()},
                                    {"info", source == Source::SDK ? "1" : "0"},
                                    {"mrz_user", mrz_user},
                                    {"msg", from + "_to_" + to},
                                    {"count", count},
                                    {"elapsed_sec", seconds}});
    // Set after namesOf, which has put in the record's own campaign.
    fields.set("campaign", campaign);
    recordAttribution(107, fields);
    recordStep(111, "attr_success",
               {{"count", count},
                {"uType", uType},
                {"user_type", std::to_string(verdict.usertype())},
                {"savedUserType", to},
                {"elapsed_sec", seconds},
                {"source", sourceNumber},
                {"campaign", campaign}});
    Socket::getInstance().send("update_usertype", {{"usertype", verdict.usertype()},
                                                   {"campaign", campaign},
                                                   {"trackerName", AttributionRules::trackerOf(record)},
                                                   {"mrz_user", mrz_user}});
}

/// The single request: it keeps no class, and reports whatever it finds.
void InstallAttribution::onProcessAttribute(const Value& record, Source source)
{
    // OO stands for a record without a campaign as well as for one that is not a paid campaign.
    int found = AD_USER_TYPE::OO;
    if (record["campaign"]) {
        const Verdict& verdict = AttributionRules::classify(record, source);
        std::string network = record["network"].text();
        if (verdict.isPaidCampaign()) {
            found = verdict.usertype();
        } else if (source == Source::SDK && (network == "Unattributed" || network == "No User Consent")) {
            // These two networks leave the class open, so the server is asked in place of a
            // report. Its reply comes back through onGetUserType with Source::SERVER, for which
            // this branch is closed, so the question is not repeated.
            isRequestingUserType = true;
            return askServerForCampaign();
        }
    }
    Socket::getInstance().send("update_usertype", {{"usertype", found},
                                                   {"campaign", record["campaign"].text("None")},
                                                   {"trackerName", AttributionRules::trackerOf(record)}});
}

void InstallAttribution::saveAdCreativeId(const Value& record, Source source)
{
    std::string creative = record["creative"].text(record["creative_name"].text());
    auto note = [&creative](int aid, int bid, const Value& fields) {
        fields.set("bid", bid);
        fields.set("adCreativeId", creative);
        recordAttribution(aid, fields);
    };
    if (!creative.empty()) {
        std::string name = AttributionRules::themeNameIn(creative);
        const auto* theme = std::ranges::find(THEME_LIST, name, &ThemeEntry::name);
        if (theme == std::end(THEME_LIST)) {
            // The bid tells the two failures apart: 0 when the creative holds no theme name, 2
            // when the name is not in THEME_LIST.
            note(102, name.empty() ? 0 : 2, {{"tid", 0}});
        } else {
            note(101, 1, {{"tid", theme->theme_id}});
            keepAdvertisedTheme(theme->theme_id);
        }
    }
    Value tid = record["tid"] ? record["tid"] : Value(0);
    // A tid in the record comes after the creative's theme and so replaces it. A missing tid
    // counts as 0 and leads to the last note.
    if (int64_t id = Value(tid.toNumber()).integer()) {
        note(103, 3, {{"tid", tid}});
        keepAdvertisedTheme(id);
        // A theme from the server ends the run; one from the SDK lets it go on.
        if (source == Source::SERVER) clearUserTypeSchedule("tid_returned");
    }
    note(104, 4, {{"tid", tid}, {"is_from_adjust", source == Source::SDK ? 1 : 0}});
}

void InstallAttribution::recordStep(int aid, const char* event, Value fields) const
{
    fields.set("event", event);
    // The caller's values come first: a tick names its own action, and report passes the count
    // that it took before the run was cleared.
    if (!fields["action"]) fields.set("action", "adjust");
    if (!fields["count"]) fields.set("count", std::to_string(userTypeUpdateCount));
    recordAttribution(aid, fields);
}

std::string InstallAttribution::elapsed() const
{
    // Gives whole seconds, and 0 without a run.
    return std::to_string(std::llround(Clock::wall() - userTypeSessionStartTime.value_or(Clock::wall())));
}
