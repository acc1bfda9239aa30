/*
 * Follows a clash on the client from the offer after a spin to the collected reward. Replies that
 * may bring a new clash block end in onBlockReplaced, which starts two timers for a running round:
 * one for its end and one for the opponent's next score. When the round is over,
 * checkPopResultDialog opens the collect or the time-over dialog, and collecting clears the block.
 * awaitedEnd_ holds the end time being waited for, so the same round arriving again does not
 * restart the timers.
 */
#include "src/Systems/BigGuyClash/BigGuyClashControl.h"

#include "engine/core/Clock.h"
#include "src/Common/ClassRegistry.h"
#include "src/Common/Feature.h"
#include "src/Common/TimerCallFunc.h"
#include "src/Event/EventCenter.h"
#include "src/Model/User.h"
#include "src/Model/libMM.h"
#include "src/Network/Keeper.h"
#include "src/Ports/Clash.h"
#include "src/Ports/Services.h"
#include "src/SlotGameTheme/core/BaseSlotControl.h"
#include "src/Systems/Activity/ActivityCenterControl.h"
#include "src/Systems/BigGuyClash/BigGuyClashThemeBetBoard.h"
#include "src/Systems/BigGuyClash/ClashEvents.h"
#include "src/Systems/Challenge/ChallengeControl.h"
#include "src/Systems/CommonUI/Theme_Board_BaseConfig.h"
#include "src/Systems/ThemeSuspensionHeader/SuspensionHeaderControl.h"
#include "src/UI/Popup/OnScreen.h"
#include "src/UI/Popup/PopupController.h"

namespace {

constexpr const char* kRoundEndTimer = "big_guy_clash_round_end";
constexpr const char* kRobotTimer = "big_guy_clash_robot_update";
constexpr const char* kCrownTimer = "big_guy_clash_notify_collect_crown";
constexpr const char* kParticipatedKey = "big_guy_clash_has_participated";

bool isWithinLevelsOfClash(int levels)
{
    // Counts levels below the unlock level: with an unlock at 20, a value of 5 is met from level
    // 15 upwards, and 0 means unlocked.
    return User::getInstance().getLevel() >= ClashRules::kUnlockLevel - levels;
}

DownloadResource::Rules clashPackageRules()
{
    // The download is allowed from 30 levels before the unlock and forced from 5 before it.
    auto isNeeded = [] { return isWithinLevelsOfClash(5); };
    return {.getResource =
                [] {
                    return DownloadResource::List{{DOWNLOAD_TYPE::SYSTEM, BigGuyClashControl::kPackage}};
                },
            .isDownloadResLevelAvailable = [] { return isWithinLevelsOfClash(30); },
            .isNeedForceDownload = isNeeded,
            .isNeedForceDownloadOnEnterTheme = isNeeded};
}

/// From one to eight at night, in the device's time zone.
bool isQuietHour(double now)
{
    // At two hours ahead, 23:30 UTC gives 25 hours, and the remainder by 24 is 1, so the quiet
    // time has begun.
    int64_t hour = (static_cast<int64_t>(now) + Clock::zone()) / 3600 % 24;
    return hour >= 1 && hour < 8;
}

/// During a theme's entrance, its own checks open the result.
bool isEnteringTheme()
{
    auto theme = RunningTheme::get();
    // A theme scene whose running theme does not exist yet counts as being entered.
    return CurrentScene::inTheme() && (!theme || theme->isEnterThemePauseLocked());
}

} // namespace

const Feature<BigGuyClashControl> bigGuyClashFeature;
const KeptBlock clashBlock{"clash", {.wholeIn = {"collect_clash_reward"}}};

BigGuyClashControl::BigGuyClashControl() : package_(clashPackageRules())
{
    using Self = BigGuyClashControl;
    on("batch_spin", &Self::onBatchSpin);
    on("trigger_clash", [this](const Value& reply) { onTriggerClash(reply, Refusal::unlessEmpty(reply)); });
    on("start_new_clash", &Self::onStartNewClash);
    on("enter_lobby", &Self::onEnterLobby);
    on("keepalive", [this](const Value&) { onKeepalive(); });
    on("reconnect", [this](const Value&) { onBlockReplaced(); });
    on("login", [this](const Value&) {
        package_.checkForceDownloadResource();
        package_.checkForceDownloadResourceOnEnterTheme();
    });
    onEvent(EVENTNAMES::USER::BLOCKS_REFRESHED, [this](const Value&) { onBlockReplaced(); });
    onEvent(EVENTNAMES::THEME::ON_ENTER_THEME, [this](const Value&) { onEnterTheme(); });
    onEvent(EVENTNAMES::THEME_BOARD::JUDGE_SPECIAL_TOP_MOST,
            [this](const Value& request) { judgeSpecialTopMost(request); });
    SuspensionHeaderControl::getInstance().addSystem(
        {kPackage, 1, [this] { return isAvailable(); }, [this] { return createBigGuyClashThemeNode(); }});
    providePorts();
}

void BigGuyClashControl::providePorts()
{
    namespace Clash = Ports::Clash;
    Clash::isClashOpen.provide(*this, &BigGuyClashControl::isClashOpen);
    Clash::isClashEnded.provide(*this, &ClashRound::isClashEnded);
    Clash::checkChallengeTimeEnded.provide(*this, &ClashRound::checkChallengeTimeEnded);
    Clash::checkCanTriggerClash.provide(*this, &BigGuyClashControl::checkCanTriggerClash);
    Clash::popupMatchDialog.provide(*this, &BigGuyClashControl::popupMatchDialog);
    Clash::checkPopResultDialog.provide(*this, &BigGuyClashControl::checkPopResultDialog);
    Clash::askBeforeLeaving.provide(*this, [this](const Once<>& leave) {
        // leave runs at once unless the tip is due; then it is handed to the tip dialog.
        isAvailable() && needShowTipDialog() ? popupTipDialog(leave) : leave();
    });
}

void BigGuyClashControl::reset()
{
    // With awaitedEnd_ at 0, a running round in the next block counts as new and gets its timers.
    triggerCrown_ = triggerBet_ = awaitedEnd_ = 0;
    _collectRewardOrigHeaderShow.reset();
    for (const char* timer : {kRoundEndTimer, kRobotTimer, kCrownTimer})
        TimerCallFunc::unscheduleGroup(timer);
}

bool BigGuyClashControl::isUnlock() const
{
    return isWithinLevelsOfClash(0);
}

double BigGuyClashControl::shownBet(double bet)
{
    bool isRaised = ActivityCenterControl::getInstance().getIsAnyExtraCoinRateActivityAvailable();
    // With the raise, 500 shows as 550, and 25 as 28 after rounding.
    return isRaised ? std::round(bet * 1.1) : bet;
}

// --- The block ---

void BigGuyClashControl::onBatchSpin(const Value& result)
{
    // Each spin result overwrites the offer, so it does not outlive the next spin.
    triggerCrown_ = result["trigger_clash_crown"].number();
    triggerBet_ = result["trigger_clash_bet"].number();
    if (!result["clash"].empty()) onBlockReplaced();
}

/// Follows a new round, also one whose start or collection the client has missed.
void BigGuyClashControl::onBlockReplaced()
{
    auto& holder = SuspensionHeaderControl::getInstance();
    // Asks for a refresh just when the header's view of the clash differs from the present one,
    // since blocks arrive often without changing it.
    if (holder.canPlaySystem(kPackage) != isAvailable()) holder.requestRefresh();
    // Ends here for a finished round and for one whose end is already awaited. checkPKEnd below
    // records the new end time.
    if (isClashEnded() || getEndTs() == awaitedEnd_) return;
    checkPKEnd();
    startNextRobotCountDown();
}

// --- The offer ---

bool BigGuyClashControl::checkCanTriggerClash()
{
    // An offer needs crowns from the last spin and no clash block, so a round that is running or
    // not yet collected rules it out.
    if (triggerCrown_ <= 0 || !getData().empty()) return false;
    ChallengeHeader* ladder = ChallengeControl::getInstance().getChallengeNode();
    if (ladder && ladder->inCollectToken) return false;
    // The offer is not dropped in these cases: triggerCrown_ stays, and a later check can still
    // send it.
    if (Services::isTrue("questCtl.isFinishedTask") || isQuietHour(now()) || !package_.hasDownloadEnd())
        return false;
    Socket::getInstance().send("trigger_clash", Value::table());
    // True means that the request went out, not that a match was found; the answer arrives in
    // onTriggerClash.
    return true;
}

void BigGuyClashControl::onTriggerClash(const Value& reply, bool isRefused)
{
    if (!reply["challenge"].empty()) ChallengeControl::getInstance().onTriggerClash();
    triggerCrown_ = reply["trigger_clash_crown"].number();
    if (!isRefused) return;
    // A refusal ends the offer, so that the next check does not send it again.
    triggerCrown_ = triggerBet_ = 0;
    EventCenter::pushEvent(EVENTNAMES::BIG_GUY_CLASH::MATCH_FAILED);
}

void BigGuyClashControl::startNewClash(bool takesPart, Once<> started)
{
    // Cleared before the answer comes, so the same offer cannot be triggered twice. Declining is
    // sent too, as choice 0.
    triggerCrown_ = 0;
    start_.send("start_new_clash", {{"choice", takesPart ? 1 : 0}}, std::move(started));
}

void BigGuyClashControl::onStartNewClash(const Value& reply)
{
    onBlockReplaced();
    if (!reply["bet_per_line"].empty() || !reply["all_disk_data"].empty())
        EventCenter::pushEvent(EVENTNAMES::BIG_GUY_CLASH::START_NEW_PK, reply);
    if (reply["challenge"]["extra_prize_freeze"] == 0)
        ChallengeControl::getInstance().resetExtraPrizeTs(reply["challenge"]);
    // The start is reported as done only once the block holds an opponent.
    if (!getRobotInfo().empty()) start_.finish();
}

bool BigGuyClashControl::hasClashParticipated() const
{
    return libMM::getIntegerForKey(kParticipatedKey) == 1;
}

void BigGuyClashControl::setClashParticipated()
{
    libMM::setIntegerForKey(kParticipatedKey, 1);
}

// --- The round's clock ---

void BigGuyClashControl::onEnterLobby(const Value& reply)
{
    // Balance refreshes use the same command, so their replies are not taken for a real entry to
    // the lobby.
    if (reply["from"] == Balance::kFrom) return;
    checkPKEnd();
    if (isWithinLevelsOfClash(5) && !package_.hasDownloadEnd()) package_.downloadResource();
}

void BigGuyClashControl::onEnterTheme()
{
    if (!hasClashData()) return;
    startNextRobotCountDown();
    checkPKEnd();
    // Catches a round that ended while the player was outside a theme.
    checkPopResultDialog();
}

/// Timers stand still while the program is in the background, and the server's clock does not.
void BigGuyClashControl::onKeepalive()
{
    // Passes while a round's end is awaited. Inside a theme, a block that is still there is
    // enough, so a result not yet shown gets another chance.
    if (awaitedEnd_ > 0 || (hasClashData() && CurrentScene::inTheme())) onRoundTimer();
}

void BigGuyClashControl::checkPKEnd()
{
    // Dropping the old timer first makes repeated calls harmless: one timer remains, set to the
    // time now left. Without a running round, awaitedEnd_ goes back to 0.
    TimerCallFunc::unscheduleGroup(kRoundEndTimer);
    awaitedEnd_ = isInClash() ? getEndTs() : 0;
    if (isInClash())
        TimerCallFunc::addCallFunc([this] { onRoundTimer(); }, getClashRemainingTime(), kRoundEndTimer);
}

void BigGuyClashControl::onRoundTimer()
{
    // If the timer fires a little early, this sets it again, and checkPopResultDialog returns
    // because the round is still on.
    checkPKEnd();
    OnScreen::await(Layer::Dialog, [this] {
        // Tested when the wait is over and not when the timer fires, as a theme may have been
        // entered in between.
        if (!isEnteringTheme()) checkPopResultDialog();
    });
}

void BigGuyClashControl::startNextRobotCountDown()
{
    TimerCallFunc::unscheduleGroup(kRobotTimer);
    // Both times count from the round's start. With 75 seconds gone and the next update at 90, the
    // timer runs for 15; with no update left, none is set.
    double offset = now() - getPkStartTs();
    auto next = opponent().getNextRobotUpdate(offset, ClashRules::kRoundTime);
    if (!next) return;
    auto refresh = [this] {
        EventCenter::pushEvent(EVENTNAMES::BIG_GUY_CLASH::ROBOT_UPDATE,
                               {{"score", getCurrentRobotProgress()}, {"coin", getCurrentRobotCoin()}});
        // Outside a theme the chain stops here, and onEnterTheme picks it up again.
        if (CurrentScene::inTheme()) startNextRobotCountDown();
    };
    TimerCallFunc::addCallFunc(refresh, *next - offset, kRobotTimer);
}

// --- The round's end ---

void BigGuyClashControl::checkPopResultDialog(const Once<>& closed)
{
    auto& popups = PopupController::getInstance();
    bool isOpen =
        popups.checkPopupListHasAct(COLLECT_REWARD_DIALOG) || popups.checkPopupListHasAct(TIME_OVER_DIALOG);
    // closed still has to run when nothing opens, since the caller waits for it. A collect request
    // under way counts as a result already being handled.
    if (getData().empty() || isInClash() || isOpen || collect_.waiting()) return closed();
    checkPKEnd();
    EventCenter::pushEvent(EVENTNAMES::BIG_GUY_CLASH::ROUND_END);

    bool inTheme = CurrentScene::inTheme(), hasShare = getPlayerCurrentBanana() >= ClashRules::kQualifying;
    // The block is kept, so the result opens on the next entry to a theme.
    if (hasShare && !inTheme && !checkChallengeTimeEnded())
        return closed(); // crowns need the ladder's header
    // In a theme the result opens at once; in the lobby it queues behind the other dialogs.
    OpenStyle style = inTheme ? OpenStyle::AtOnce : OpenStyle::Tail;
    hasShare ? popupCollectRewardDialog(style, closed) : popupTimeOverDialog(style, closed);
}

void BigGuyClashControl::requestCollectReward(Once<Prize> collected)
{
    auto settled = [this, end = getEndTs()] {
        // The end time is captured when the request is sent. If a new round's block has arrived by
        // then, the times differ and it is not cleared.
        if (getEndTs() == end) getData().removeAll();
    };
    // With nobody waiting for the prize, the request goes out all the same and the block is still
    // cleared.
    if (!collected.waiting()) return collect_.send({}, {}, settled);
    auto answered = [collected](const Prize& prize) {
        collected(prize);
        // When no dialog is left to hand the crowns to the ladder, they come with the balance.
        Value booked = prize.reply()["challenge_res"], shown = ChallengeControl::getInstance().getData();
        // Compared after collected has run, as that may have handed the crowns to the ladder. If
        // the reply books level 5 and the ladder still shows 4, the balance is fetched.
        if (booked && (booked["level"] != shown["level"] || booked["exp"] != shown["exp"]))
            Balance::getInstance().refresh();
    };
    // A request that gets no answer is passed on as a drop, which lets the collect dialog offer
    // another try.
    collect_.send({}, {answered, [collected] { collected.drop(); }}, settled);
}

void BigGuyClashControl::onCollectClashReward(const Value& reply)
{
    triggerCrown_ = 0;
    if (reply["challenge_res"] || reply["challenge"])
        ChallengeControl::getInstance().resetExtraPrizeTs(reply["challenge"]);
    onBlockReplaced();
}

void BigGuyClashControl::notifyCollectCrown(double delay)
{
    auto notify = [this] {
        // The ladder gets the callback with the event, so the header can go back once it has
        // finished with the crowns.
        EventCenter::pushEvent(EVENTNAMES::CHALLENGE::START_ADD_PROGRESS,
                               {{"callback", callable([this] { tryRestoreHeaderAfterCollectReward(); })}});
    };
    TimerCallFunc::unscheduleGroup(kCrownTimer);
    TimerCallFunc::addCallFunc(notify, delay, kCrownTimer);
}

void BigGuyClashControl::tryRestoreHeaderAfterCollectReward()
{
    // Emptying the saved state makes a second call do nothing, so both the dialog and the ladder's
    // callback may call this.
    auto wasShown = std::exchange(_collectRewardOrigHeaderShow, {});
    auto theme = CurrentScene::getThemeCtl<BaseSlotControl>();
    // Restored only during a spin or feature; at other times the header stays on.
    if (wasShown && theme && theme->isSpinOrFeatureState()) theme->setHeaderEnable(*wasShown);
}

// --- The tip ---

bool BigGuyClashControl::needShowTipDialog() const
{
    constexpr double kLastMinutes = 600; // seconds
    // Due in the last ten minutes of a round: 600 seconds left still counts, 601 does not. The
    // check on the end time rules out having no round.
    return !getNotShowTipDialog() && getEndTs() > 0 && getClashRemainingTime() <= kLastMinutes;
}

std::string BigGuyClashControl::tipKey() const
{
    // The round's end time is part of the key, so turning the tip off holds for that round and the
    // next one starts with it on.
    return "big_guy_clash_not_show_tip_dialog" + std::to_string(getData()["pk_end"].integer());
}

bool BigGuyClashControl::getNotShowTipDialog() const
{
    return libMM::getIntegerForKey(tipKey()) == 1;
}

void BigGuyClashControl::setNotShowTipDialog(bool isOff)
{
    libMM::setIntegerForKey(tipKey(), isOff ? 1 : 0);
}

// --- Screens ---

void BigGuyClashControl::popupTipDialog(const Once<>& toLobby)
{
    if (!PopupController::getInstance().checkPopupListHasAct(TIP_DIALOG))
        open(TIP_DIALOG, OpenStyle::AtOnce, {{"to_lobby_func", callable(toLobby)}}, {});
}

void BigGuyClashControl::open(const char* key, OpenStyle style, const Value& data, const Once<>& closed)
{
    // Callers do not need the dialog's result, so it is discarded here, while a dropped dialog is
    // still reported as dropped.
    Once<Value> ended{[closed](const Value&) { closed(); }, [closed] { closed.drop(); }};
    PopupController::getInstance().open(style, key, data, ended);
}

/// The bet board asks for its topmost row.
void BigGuyClashControl::judgeSpecialTopMost(const Value& request)
{
    if (!isAvailable()) {
        // Without a clash no row is made, and the board is told to refresh its bet instead.
        EventCenter::pushEvent(EVENTNAMES::THEME::REFRESH_THEME_BET);
        return;
    }
    bool isLounge = request["actItemConstructParam"]["bVIPLounge"].boolean();
    // The request carries the board's own function for adding the row, so the control needs no
    // reference to the board.
    request["spawnSpecialTopMostFunc"](Value(std::make_shared<BigGuyClashThemeBetBoard>(isLounge)));
}

std::shared_ptr<SuspensionHeaderBaseNode> BigGuyClashControl::createBigGuyClashThemeNode()
{
    // Created by its registered name, which keeps the node's class out of this code; the string
    // has to match the registration.
    auto node = ClassRegistry::create<SuspensionHeaderBaseNode>("Systems/BigGuyClash/BigGuyClashThemeNode");
    themeNode_ = node;
    return node;
}
