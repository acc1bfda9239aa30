/*
 * Holds the deal's state for its screens and sends their requests. While the event can be played,
 * the state is the activity's own; afterwards it is the entry in the inbox, and a collect goes the
 * same way. Replies are announced as an event, on which an open screen reads the state again. The
 * device keeps how far a reveal was played, tied to its bonus id, and the count of the day's
 * showings.
 */
#include "src/Systems/Activity/Activities/TotemDeal2025/TotemDealActController.h"

#include "engine/core/Clock.h"
#include "src/Common/Feature.h"
#include "src/Common/ServerClock.h"
#include "src/Event/EventCenter.h"
#include "src/Event/EventNames.h"
#include "src/Model/DataCenter.h"
#include "src/Model/libMM.h"
#include "src/Systems/Activity/Activities/TotemDeal2025/TotemDealActConfig.h"
#include "src/Systems/Activity/ActivityBase/ActivityCollector.h"
#include "src/Systems/Activity/ActivityCenterControl.h"
#include "src/Systems/CommonRewards/Balance.h"
#include "src/Systems/Inbox/InboxControl.h"
#include "src/UI/Popup/PopupController.h"

#include <algorithm>
#include <cmath>

namespace {

constexpr const char* kShownAt = "b_activity_40116_show_main_dialog_ts";
constexpr const char* kShownToday = "b_activity_40116_login_pop_cnt";
constexpr const char* kSeenEnd = "b_activity_40116_end_ts";
constexpr const char* kFeatureData = "totem_deal_2025_feature_data";

bool canPlayDeal()
{
    return ActivityCenterControl::getInstance().canPlay(TotemDealActController::kName);
}

// The zone is added before the division, so the day changes at local midnight. With a zone of
// 7200, second 79,200 already belongs to day 1. Rounding down keeps days whole below zero too.
int64_t localDay(double seconds)
{
    return static_cast<int64_t>(std::floor((seconds + Clock::zone()) / 86'400));
}

// One leading minus is allowed. "-12" passes, while "", "-" and "1.5" do not, so such keys stay
// text.
bool isWholeNumber(std::string_view text)
{
    if (text.starts_with('-')) text.remove_prefix(1);
    return !text.empty() && std::ranges::all_of(text, [](char c) { return c >= '0' && c <= '9'; });
}

// The state should have a whole number of chances and an end that is still to come. The server's
// clock is in milliseconds and `end_time` in seconds, hence the division.
bool isDamaged(const Value& state)
{
    return state["chance"] != state["chance"].integer() ||
           state["end_time"].number() <= ServerClock::getNewServerTime() / 1000;
}

/// The store keeps the number keys of a table with gaps as text.
Value normalizeNumericStringKeys(const Value& value)
{
    if (!value.isTable()) return value;
    Value table = Value::table();
    // Works through nested tables as well. The key "12" becomes the number 12, and "bonus_id"
    // stays as it is.
    for (const auto& [key, item] : value.fields())
        table.set(key.isText() && isWholeNumber(key.text()) ? Value(key.toNumber()) : key,
                  normalizeNumericStringKeys(item));
    return table;
}

} // namespace

const Feature<TotemDealActController> totemDealFeature;

TotemDealActController::TotemDealActController()
    : BaseActController({.name = kName,
                         .MAIN_DIALOG = kMainDialog,
                         .LOBBY_ADV = "TotemDealLobbyAdv",
                         .ACT_OVER_TIME_KEY = "TOTEM_DEAL_ACT_OVER_TIME_40116"})
{
    auto announce = [] { EventCenter::pushEvent(EVENTNAMES::TOTEM_DEAL_2025::ON_COLLECT_ACTIVITY); };
    // A reply without data for this event is ignored. Damaged data makes the balance refresh
    // first, and the screens are told in either case.
    on("collect_activity", [this, announce](const Value& reply) {
        Value told = reply["activity_data"][std::to_string(getActId())];
        if (!told) return;
        if (isDamaged(told)) Balance::getInstance().refresh();
        announce();
    });
    on("collect_inbox_expired_prize", [announce](const Value& reply) {
        if (reply["inbox_expired_prize"].isTable()) announce();
    });
    onEvent(EVENTNAMES::LOBBY::ON_STAGE_READY, [this](const Value&) { resumeInLobby(); });
}

// --- State ---

Value TotemDealActController::getActData() const
{
    // Both branches may give an empty value, so callers test for that before they rely on a field.
    return canPlayDeal() ? BaseActController::getActData() : getMailData();
}

Value TotemDealActController::getMailData() const
{
    return DataCenter::get("user.inbox_expired_prize")[std::to_string(getActId())].deepCopy();
}

bool TotemDealActController::hasReveal() const
{
    // `chance` counts the bought reveals while the event can be played. After that, an entry in
    // the inbox is enough.
    return canPlayDeal() ? getActData()["chance"].number() > 0 : checkHasResumeMailData();
}

bool TotemDealActController::checkCanPopupOnEnterLobby() const
{
    // Unlike hasReveal(), this also counts an entry in the inbox while a new run is on.
    return !getActData().empty() &&
           ((canPlayDeal() && getActData()["chance"].number() > 0) || checkHasResumeMailData());
}

bool TotemDealActController::isFirstEnter() const
{
    return libMM::isOtherRun(kSeenEnd, getActData()["end_time"].number());
}

void TotemDealActController::updateSystemEndTs() const
{
    libMM::setIntegerForKey(kSeenEnd, getActData()["end_time"].number());
}

void TotemDealActController::clearCustomCacheData()
{
    // The end time serves as a stamp beside a count of 0. Whether or not the next showing falls on
    // that day, showMaindDialogRecord() then gives 1.
    double end = ActivityCenterControl::getInstance().getActivityEndTimeByType(getActId());
    libMM::setStringForKey(kShownAt, Value(end).toText());
    libMM::setIntegerForKey(kShownToday, 0);
}

void TotemDealActController::requestCollectActivity(std::optional<int> choice, Once<Prize> answered) const
{
    // The inbox pays without a choice, so `choice` is dropped on this path. `answered` is moved
    // into whichever request is sent.
    if (!canPlayDeal())
        return InboxControl::getInstance().sendCollectExpire({{"id", getActId()}, {"prize_type", "prize"}},
                                                             std::move(answered));
    Value request{{"id", getActId()}};
    if (choice) request.set("choice", *choice);
    ActivityCollector::getInstance().collect(request, std::move(answered));
}

// --- Progress ---

void TotemDealActController::saveFeatureData(const Value& feature) const
{
    if (feature.isTable()) libMM::setTableForKey(kFeatureData, feature);
}

Value TotemDealActController::getFeatureData(const Value& bonusId) const
{
    Value feature = normalizeNumericStringKeys(libMM::getTableForKey(kFeatureData));
    // A block of another reveal is overwritten with an empty table, so its progress can't be
    // applied to this one.
    if (feature["bonus_id"].exists() && feature["bonus_id"] == bonusId) return feature;
    libMM::setTableForKey(kFeatureData, Value::table());
    return {};
}

// --- Screens ---

/// After the login, a player who has a reveal left is taken there.
void TotemDealActController::resumeInLobby()
{
    // The flag is set just when the dialog really opens. A lobby that becomes ready before there
    // is a reveal thus leaves the chance for a later time.
    if (hasResumed_ || !hasReveal() || PopupController::getInstance().checkPopupListHasAct(kMainDialog))
        return;
    hasResumed_ = true;
    openMainDialog();
}

void TotemDealActController::openDialog(const char* popupKey, const Value& data, Once<Value> callback) const
{
    PopupController::getInstance().popupDialogDirectly(popupKey, data, std::move(callback));
}

std::string TotemDealActController::getPicturePath(std::string_view name) const
{
    return "activities/" + getActivityName() + "/nopack/" + std::string(name) + ".png";
}

int TotemDealActController::showMaindDialogRecord()
{
    // An empty or zero stamp counts as another day. Two showings on one local day give 1 and 2,
    // and the first on the next day gives 1 again. Count and stamp are stored together, as the
    // next call needs both.
    double last = Value(libMM::getStringForKey(kShownAt)).toNumber();
    double now = ServerClock::getNewServerTime() / 1000;
    bool isSameDay = last > 0 && localDay(last) == localDay(now);
    showMainDialogCnt_ = isSameDay ? static_cast<int>(libMM::getIntegerForKey(kShownToday)) + 1 : 1;
    libMM::setIntegerForKey(kShownToday, showMainDialogCnt_);
    libMM::setStringForKey(kShownAt, Value(now).toText());
    return showMainDialogCnt_;
}
