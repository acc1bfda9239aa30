/*
 * Runs two timed boosters, one that unlocks all themes and one that doubles experience, and tells
 * the screens when they start and end. The boosters' data stays in the DataCenter block; the
 * controller itself remembers in lastSeen_ the ends it last saw. A login restarts the watch, while
 * a reconnect or refreshed data goes through catchUp, which announces only a start or a longer
 * run. While a booster runs, a timer calls checkForEnds to compare the present ends with the
 * remembered ones. Other systems reach the dialogs, adverts and checks through the ports provided
 * in the constructor.
 */
#include "src/Systems/ChargeBonus/ChargeBonusController.h"

#include "src/Common/Feature.h"
#include "src/Common/ServerClock.h"
#include "src/Common/TimerCallFunc.h"
#include "src/Event/EventCenter.h"
#include "src/Event/EventNames.h"
#include "src/Model/DataCenter.h"
#include "src/Model/User.h"
#include "src/Network/Keeper.h"
#include "src/Ports/ChargeBonus.h"
#include "src/Ports/Lobby.h"
#include "src/Systems/Activity/ActivityCenterControl.h"
#include "src/Systems/ChargeBonus/BoosterAd.h"
#include "src/Systems/ChargeBonus/ExpDoubleTag.h"

namespace {

const std::string kBoosterBlock = "user.booster_info";

/// Of what waits for the player, only the mark of his first purchase belongs here.
Value withoutForeignNotes(const Value& told, const Value& stored)
{
    // The changes go into a deep copy, so `told` stays as it came. With nothing stored yet the
    // notes are cleared; where a table of notes is stored, they are cut down to the first_buy
    // mark, or to an empty value if there is none.
    Value block = told.deepCopy(), mark = told["disconnection"]["first_buy"];
    if (!stored.isTable())
        block.set("disconnection", {});
    else if (stored["disconnection"].isTable())
        block.set("disconnection", mark ? Value{{"first_buy", mark}} : Value());
    return block;
}

void freshAD()
{
    ActivityCenterControl::getInstance().updateLobbyAdv();
}

void onCenterPopFinish()
{
    EventCenter::pushEvent(EVENTNAMES::ACTIVITY_CENTER::REFRESH);
    freshAD();
}

} // namespace

const Feature<ChargeBonusController> chargeBonusFeature;
const KeptBlock boosterBlock{"booster_info", {.select = withoutForeignNotes}};

ChargeBonusController::ChargeBonusController()
{
    onGranted("start_booster", &ChargeBonusController::onFirstBuy);
    on("login", [this](const Value&) {
        package_.checkForceDownloadResource();
        runTimeCountDown();
    });
    on("reconnect", [this](const Value&) { catchUp(); });
    for (const char* event : {EVENTNAMES::USER::BLOCKS_REFRESHED, EVENTNAMES::LOBBY::THEMES_KNOWN})
        onEvent(event, [this](const Value&) { catchUp(); });

    namespace Port = Ports::ChargeBonus;
    Port::createChargeBonusDialog.provide(*this, &ChargeBonusController::offerAfterPurchase);
    Port::canPlayAllUnLock.provide(*this, &ChargeBonusController::canPlayAllUnLock);
    Port::canPlayExpDouble.provide(*this, &ChargeBonusController::canPlayExpDouble);
    Port::createAllThemeUnLockAd.provide(*this, [this](const Value& slotSize) {
        return std::make_shared<BoosterAd>("all_unlock_ad", "qjs_title", getAllThemeUnlockEndTs(), slotSize);
    });
    Port::createExpDoubleAd.provide(*this, [this](const Value& slotSize) {
        return std::make_shared<BoosterAd>("exp_double_ad", "sbggw", getDoubleExpEndTs(), slotSize);
    });
}

// --- State ---

Value ChargeBonusController::getChargeBonusData()
{
    Value block = DataCenter::get(kBoosterBlock);
    if (!block.isTable()) return {};
    // The first read of an existing block also starts the watch, so a booster is followed even if
    // no event has announced it.
    activeTimeCountDown();
    // Callers get a copy, and changing it does not touch the stored block.
    return block.deepCopy();
}

double ChargeBonusController::getAllThemeUnlockEndTs()
{
    return getChargeBonusData()["all_slots_ts"].number();
}

/// A booster that the ladder has paid has an end of its own.
double ChargeBonusController::getDoubleExpEndTs()
{
    Value block = getChargeBonusData();
    // The later of the two ends counts, so the booster runs until both are over.
    return std::max(block["double_xp_ts"].number(), block["_double_xp_ts"].number());
}

bool ChargeBonusController::hasLockedThemes()
{
    // One theme above the player's level is enough. An empty list gives false, so the unlock does
    // not count as running until the themes are known.
    for (const Value& theme : Ports::Lobby::themeInfo().list())
        if (User::getInstance().getLevel() < theme["need_level"].number()) return true;
    return false;
}

bool ChargeBonusController::canPlayAllUnLock()
{
    return ServerClock::getTsLeftTimeNew(getAllThemeUnlockEndTs()) > 0 && hasLockedThemes();
}

bool ChargeBonusController::canPlayExpDouble()
{
    return ServerClock::getTsLeftTimeNew(getDoubleExpEndTs()) > 0;
}

bool ChargeBonusController::checkChargeBonusCollected()
{
    // The first_buy mark shows that a purchase still waits for its boosters to be started;
    // onFirstBuy clears it.
    return getChargeBonusData().at("disconnection.first_buy").exists();
}

// --- Screens ---

bool ChargeBonusController::createChargeBonusDialog(const Once<Value>& callback, OpenStyle style)
{
    if (!checkChargeBonusCollected()) return false;
    PopupController::getInstance().open(style, "ChargeBonusDialog", {}, callback);
    return true;
}

void ChargeBonusController::offerAfterPurchase(const Once<>& next)
{
    // `next` has to run on each path or the caller's chain would stop: when the new dialog closes,
    // or at once if a dialog is already queued or there is no mark to offer one for.
    bool isOpen = PopupController::getInstance().checkPopupListHasAct("ChargeBonusDialog");
    auto closed = [next](const Value&) { next(); };
    if (isOpen || !createChargeBonusDialog(closed, OpenStyle::AtOnce)) next();
}

bool ChargeBonusController::createAllThemeUnlockDialog(const Once<Value>& callback)
{
    // The callback is also called when there is nothing to show, so a caller may wait for it in
    // both cases.
    if (!canPlayAllUnLock()) {
        callback({});
        return false;
    }
    PopupController::getInstance().addDialogToPopupTail("AllUnLockDialog", {}, callback);
    return true;
}

std::shared_ptr<Node> ChargeBonusController::createExpDoubleTag()
{
    // Starting the watch again records the booster's end, without which checkForEnds would not
    // notice it and the event that removes the tag would not be sent.
    if (lastSeen_.doubleExp == 0) runTimeCountDown(); // a prize has started it unannounced
    return std::make_shared<ExpDoubleTag>(getDoubleExpEndTs());
}

// --- The server ---

void ChargeBonusController::startBoosters()
{
    start_.send("start_booster", {{"source", "first_buy"}});
}

void ChargeBonusController::onFirstBuy(const Value& reply)
{
    // A reply without the block changes nothing: the mark stays, and the request is not marked as
    // finished.
    if (!reply["booster_info"].isTable()) return;
    if (Value pending = DataCenter::get(kBoosterBlock)["disconnection"]; pending.isTable())
        pending.set("first_buy", {});
    start_.finish();
    announceStart();
}

/// The server's blocks may tell of a booster that has started or got longer without a reply. Whether there
/// are themes to unlock is known only some time after the login.
void ChargeBonusController::catchUp()
{
    Running now = running();
    // Only a later end counts as news. From 0 to 5000 is a start and from 5000 to 8000 a longer
    // run; an equal or smaller value is passed over, and ends are left to checkForEnds.
    if (now.allThemes > lastSeen_.allThemes || now.doubleExp > lastSeen_.doubleExp) announceStart();
}

void ChargeBonusController::announceStart()
{
    EventCenter::pushEvent(EVENTNAMES::CHARGE_BONUS::ON_ALL_SLOTS_UNLOCK, Value::table());
    freshAD();
    // This also stores the new ends in lastSeen_, so the next catchUp with the same data does not
    // announce them again.
    runTimeCountDown();
}

// --- The watch for the boosters' ends ---

ChargeBonusController::Running ChargeBonusController::running()
{
    // An end of 0 means that the booster is not running. The unlock also gives 0 while time is
    // left, if no theme is locked for the player.
    return {canPlayAllUnLock() ? getAllThemeUnlockEndTs() : 0, canPlayExpDouble() ? getDoubleExpEndTs() : 0};
}

void ChargeBonusController::activeTimeCountDown()
{
    if (!wasWatchStarted_) runTimeCountDown();
}

void ChargeBonusController::runTimeCountDown()
{
    // This must be set before running() is called. running() reads the block through
    // getChargeBonusData, which calls activeTimeCountDown and would come back here without end.
    wasWatchStarted_ = true;
    // The old timer goes first, so repeated calls leave one at most. A new one is added only while
    // a booster runs.
    TimerCallFunc::unscheduleGroup(*this);
    lastSeen_ = running();
    if (lastSeen_.any()) TimerCallFunc::addLoopCallFunc([this] { checkForEnds(); }, 0.5, *this);
}

void ChargeBonusController::checkForEnds()
{
    // lastSeen_ takes the new values before any event is sent, so each end is reported once and a
    // listener that calls back in finds the present state.
    Running now = running(), before = std::exchange(lastSeen_, now);
    if (!now.any()) TimerCallFunc::unscheduleGroup(*this);
    // This also happens when the player's level reaches the last locked theme before the time is
    // up.
    if (before.allThemes > 0 && now.allThemes == 0) onCenterPopFinish();
    if (before.doubleExp > 0 && now.doubleExp == 0) {
        onCenterPopFinish();
        EventCenter::pushEvent(EVENTNAMES::CHARGE_BONUS::REMOVE_EXP_DOUBLE_TAG);
    }
}
