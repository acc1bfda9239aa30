/*
 * Runs what events have in common, steered by the config that a subclass passes in. Replies and
 * events come in through the handlers set in the constructor; they store guide progress and check
 * whether a new run has begun, which clears what was kept of the last one. Dialogs go by a style
 * to the popup controller, while adverts and icons are built from the activity's package. The
 * guide is a set of bits held by the server, and the switch is a number stored under the account's
 * key.
 */
#include "src/Systems/Activity/ActivityBase/BaseActController.h"

#include "engine/scene/Node.h"
#include "src/Event/EventCenter.h"
#include "src/Event/EventNames.h"
#include "src/HControllers/Jukebox.h"
#include "src/Model/libMM.h"
#include "src/Network/Keeper.h"
#include "src/Network/Reports.h"
#include "src/Systems/Activity/ActivityCenterControl.h"
#include "src/UI/Popup/PopupController.h"

BaseActController::BaseActController(ActivityBaseConfig config)
    : ActivityController(config.name), config_(std::move(config))
{
    on("set_activity_guide", &BaseActController::onReceiveRecordUserGuide);
    on("login", [this](const Value&) { sentGuideSteps_ = 0; });
    // Controllers are made before any player has logged in, and a new run may begin with any day.
    for (const char* command : {"login", "keepalive"})
        on(command, [this](const Value& reply) {
            if (reply.has("daily_config")) clearUserCacheData();
        });
    onEvent(EVENTNAMES::ACTIVITY_C::UPDATE_DATA, [this](const Value& changed) {
        if (!changed.has("act_id")) clearUserCacheData(); // a reconnect may bring the new run
    });
    if (!config_.switchCacheTag.empty()) offerSwitch();
}

// --- State ---

Value BaseActController::getActData() const
{
    // onReceiveRecordUserGuide() writes to the stored state through this same call, so callers are
    // given a deep copy instead.
    Value state = activity(getActId());
    return state.isTable() ? state.deepCopy() : Value::table();
}

void BaseActController::mergeRemoteData(const Value& block) const
{
    // The id becomes a text key: for id 12 the block lies under "activity_data" and then "12".
    Keeper::take("", {{"activity_data", {{std::to_string(getActId()), block}}}});
}

void BaseActController::clearUserCacheData()
{
    std::string key = config_.ACT_OVER_TIME_KEY;
    if (key.empty()) key = "c_activity_" + std::to_string(getActId()) + "_end_ts";
    double end = ActivityCenterControl::getInstance().getActivityEndTimeByType(getActId());
    // While the run is the same, nothing is cleared. For another run its end is stored first, so
    // that later calls compare with this run and not with the last one.
    if (!libMM::isOtherRun(key, end)) return;
    libMM::setIntegerForKey(key, end);
    reset();
    sentGuideSteps_ = 0;
    turnSwitchOff();
    clearCustomCacheData();
}

// --- Screens ---

void BaseActController::openStyled(const std::string& popupKey, const Value& data, Once<Value> callback) const
{
    if (auto placement = placementOf(data)) openAt(*placement, popupKey, data, std::move(callback));
}

std::optional<OpenStyle> BaseActController::placementOf(const Value& data) const
{
    int64_t style = data["style"].integer(config_.defaultStyle);
    // Styles count from 1 and the array from 0: style 3 takes styles[2], while 0 and 4 give an
    // empty result.
    if (style < 1 || style > std::ssize(config_.styles)) return {};
    return config_.styles[static_cast<size_t>(style - 1)];
}

void BaseActController::openAt(OpenStyle placement, const std::string& popupKey, const Value& data,
                               Once<Value> callback) const
{
    // The hub prepares the key before the popup controller gets it; openPromoDialog() keeps the
    // same order.
    ActivityCenterControl::getInstance().preparePopup(getActivityName(), popupKey);
    PopupController::getInstance().open(placement, popupKey, data, std::move(callback));
}

/// At the tail, unless an advert inside a dialog has asked for it at once.
void BaseActController::openPromoDialog(const Value& data, Once<Value> callback)
{
    if (data.has("style")) return openStyled(config_.PROMO_DIALOG, data, std::move(callback));
    ActivityCenterControl::getInstance().preparePopup(getActivityName(), config_.PROMO_DIALOG);
    PopupController::getInstance().addDialogToPopupTail(config_.PROMO_DIALOG, data, std::move(callback));
}

void BaseActController::openMainDialog(const Value& data, Once<Value> callback)
{
    openStyled(config_.MAIN_DIALOG, data, std::move(callback));
    EventCenter::pushEvent(EVENTNAMES::ACTIVITY_CENTER::CLOSE);
}

std::shared_ptr<Node> BaseActController::createLobbyAd(const Value& data)
{
    return ActivityPackages::createObject<Node>(getActivityName(), config_.LOBBY_ADV, data);
}

std::shared_ptr<Node> BaseActController::createSideBar()
{
    auto icon = createSiderBar();
    return icon ? icon : ActivityController::createSideBar();
}

std::shared_ptr<Node> BaseActController::createSiderBar(const Value& data, Once<> callback) const
{
    return ActivityPackages::createObject<Node>(getActivityName(), config_.SIDER_BAR, data,
                                                std::move(callback));
}

std::shared_ptr<Node> BaseActController::createMailItem(const Value& data, Once<> callback) const
{
    return ActivityPackages::createObject<Node>(getActivityName(), config_.MAIL_ITEM, data,
                                                std::move(callback));
}

std::string BaseActController::getSpinePath(std::string_view name) const
{
    auto found = config_.SpinePath.find(name);
    return found == config_.SpinePath.end() ? "" : found->second;
}

void BaseActController::playMusic(std::string_view name) const
{
    if (!name.empty()) Jukebox::playMusic(name, {.resPath = "activities/" + getActivityName() + "/sounds/"});
}

// --- Guide ---

int BaseActController::getUserGuideRemoteValue() const
{
    // A negative number counts as no step done. Without the limit, -1 would have all its bits set
    // and every step would look finished.
    return std::max(0, ActivityQueries::idOf(activity(getActId())["guide_once"]));
}

std::optional<bool> BaseActController::getUserGuide(int step) const
{
    if (step < 1 || step > config_.guideMaxStep) return {};
    // Step 1 is the lowest bit. A value of 5, binary 101, means that steps 1 and 3 are done and
    // step 2 is not.
    return (getUserGuideRemoteValue() >> (step - 1) & 1) != 0;
}

/// A reply may be on its way, or lost, when the next step is set.
void BaseActController::setUserGuide(int step)
{
    if (config_.guideMaxStep <= 1) return requestRecordUserGuide(step); // such a guide keeps the step itself
    // The request replaces the whole number, so it has to hold every step known so far: those the
    // server has told of, those sent earlier in this run, and the new one. In a guide of 3 steps
    // with 1 stored, setting step 3 sends 1 + 4 = 5.
    int& steps = sentGuideSteps_;
    for (int i = 1; i <= config_.guideMaxStep; ++i)
        if (i == step || *getUserGuide(i)) steps |= 1 << (i - 1);
    // The link works one way: the leading step brings its linked one along, but not the reverse.
    // If step 3 leads step 2, the 5 above becomes 7.
    for (const auto& [leading, linked] : config_.linkedGuideSteps)
        if (leading == step) steps |= 1 << (linked - 1);
    requestRecordUserGuide(steps);
}

void BaseActController::requestRecordUserGuide(int value, int slot) const
{
    // Slot 1 goes out as "s1", the one slot that onReceiveRecordUserGuide() copies into the state.
    Reports::getInstance().send(
        "set_activity_guide",
        {{"gtype", config_.guideType}, {"step", "s" + std::to_string(slot)}, {"screen", value}});
}

/// Every event hears the reply, and takes only that of its own guide.
void BaseActController::onReceiveRecordUserGuide(const Value& reply)
{
    Value slots = reply[config_.guideType];
    if (slots.isTable() && !isEmptyData()) activity(getActId()).set("guide_once", slots["s1"].number());
}

// --- Switch ---

bool BaseActController::isSwitchOn() const
{
    // An event without a switch has an empty tag and is off without a look at the storage.
    return !getSwitchCacheTag().empty() && libMM::getIntegerForKey(getSwitchCacheTag()) == 1;
}

/// The last answer counts, so only an event whose switch is on gives one.
void BaseActController::offerSwitch()
{
    // Asked anew at each event, because the handlers are set once in the constructor and outlive
    // any single run.
    auto isRunning = [this] { return ActivityCenterControl::getInstance().canPlay(getActivityName()); };
    onEvent(EVENTNAMES::THEME::IS_ANY_EXTRA_COIN_RATE, [this, isRunning](const Value& answer) {
        if (isRunning() && isSwitchOn()) answer(1.1);
    });
    onEvent(EVENTNAMES::HEADER::REFRESH_TIME, [this, isRunning](const Value&) {
        if (!isRunning()) turnSwitchOff();
    });
}

void BaseActController::turnSwitchOff() const
{
    // The clock calls this at every tick while the event is not running. Returning here keeps it
    // from storing and pushing the bet event each time.
    if (!isSwitchOn()) return;
    libMM::setIntegerForKey(getSwitchCacheTag(), 0);
    EventCenter::pushEvent(EVENTNAMES::THEME::REFRESH_THEME_BET);
}
