/*
 * Ties a running theme to the game's shared controllers: it reacts to the theme's events, passes
 * the server's replies on and runs chains of checks. At the entrance the chain comes first, then
 * the event that the player has entered, then the animations; a feature being resumed holds these
 * back until a spin ends outside free games. Around a spin one chain runs before the result and
 * one after it, and `callback` from the event's data hands control back to the theme. The flags
 * for what is held back are taken with std::exchange, so that each acts once.
 */
#include "src/SlotGameTheme/Managers/SlotSystemManager.h"

#include "engine/core/Clock.h"
#include "engine/io/Store.h"
#include "src/Common/ServerClock.h"
#include "src/Common/Tracking.h"
#include "src/Event/AboveReels.h"
#include "src/Event/EventCenter.h"
#include "src/Event/EventNames.h"
#include "src/Model/User.h"
#include "src/Model/libMM.h"
#include "src/Network/SystemController.h"
#include "src/Ports/Achievements.h"
#include "src/Ports/CrossDay.h"
#include "src/Ports/Lobby.h"
#include "src/Ports/NewGameSale.h"
#include "src/Ports/OutOfCoins.h"
#include "src/Ports/Profile.h"
#include "src/Ports/Services.h"
#include "src/Ports/Sidebar.h"
#include "src/Ports/VIP.h"
#include "src/Ports/ZezuRerez.h"
#include "src/SlotGameTheme/Config/SlotCommands.h"
#include "src/SlotGameTheme/core/BaseSlotControl.h"
#include "src/UI/Banner.h"
#include "src/UI/Popup/PopupController.h"

#include <cmath>

namespace Events = SlotCommonEvents;
namespace App = EVENTNAMES;

SlotSystemManager::SlotSystemManager(BaseSlotControl& mainCtl) : BaseThemeModule(mainCtl), spinChecks_(*this)
{
}

BaseThemeModule::EventMap SlotSystemManager::getBaseEventMap()
{
    using Self = SlotSystemManager;
    namespace Step = Events::BEHAVIOR_STEP;
    namespace Process = Events::ENTER_THEME_PROCESS;
    return {
        on(Events::ON_LOADING_THEME, &Self::onLoadingTheme),
        on(Events::ON_ENTER_THEME, &Self::onEnterTheme),
        on(Process::ACHIEVEMENT_UPDATE, &Self::onAchievementUpdate),
        on(Process::HANDLE_SYSTEM_ENTER_THEME, &Self::onHandleSystemEnterTheme),
        on(Events::SET_HEADER, &Self::onSetHeader),
        on(Events::SET_FOOTER, &Self::onSetFooter),
        on(Events::ON_BET_CHANGE, &Self::onBetChange),
        on(Events::START_SPIN, &Self::onStartSpin),
        on(Events::ON_SPIN_RESULT, &Self::onSpinResult),
        on(Events::ON_SPIN_REFUSED, &Self::onSpinRefused),
        on(Events::ON_ALL_REEL_STOP, &Self::onAllReelStop),
        on(Step::PRE_ACTIVITY_PROCESS, &Self::onPreActivityProcessStart),
        on(Step::POST_ACTIVITY_PROCESS, &Self::onPostActivityProcessStart),
        on(Step::MAIN_FINISH, &Self::onMainFinish),
        on(Events::ON_OUT_OF_COINS, &Self::onOutOfCoins),
        on(Events::RECONNECT::INIT_RECONNECT_VIEW, &Self::onInitReconnectView),
        on(Events::ON_COLLECT_COINS_BACK, &Self::onRecvCollectCoinsData),
        on(Events::POPUP_QUEST_COMPLETE_DIALOG, &Self::onPopupQuestCompleteDialog),
        on(Events::REGISTER_ENTER_THEME_CALL_FUNC, &Self::registerEnterThemeCallFunc),
    };
}

// Undoes what the entrance has switched. Popups are off from onLoadingTheme() to
// onHandleSystemEnterTheme(), so a player who left in between would otherwise take that state
// along to the lobby.
void SlotSystemManager::onDestroy()
{
    chain_.cancel();
    PopupController::getInstance().setPopupState(true);
    Ports::Achievements::setEnterLobbyState(false); // the player may leave before the entry's checks
    Ports::Achievements::setSpinState(false);
}

// --- Entering ---

void SlotSystemManager::onLoadingTheme()
{
    PopupController::getInstance().setPopupState(false);
    bool isEndless = slotDataManager.isQuestTheme() && !slotDataManager.isRewardTheme() &&
                     Services::isTrue("questCtl.isInEndlessMod");
    Services::tell("questCtl.setNewDayObserver", isEndless);
}

void SlotSystemManager::onEnterTheme(const Value& data)
{
    Ports::Lobby::setCurrentThemeId(slotDataManager.getThemeId());
    PopupController::getInstance().clearPopupList();
    SystemController::getInstance().oncmd(SlotCommands::ENTER_THEME, data);
    Ports::Profile::getProfileWinRecord();
    hideActivitySideBar();
}

void SlotSystemManager::onAchievementUpdate()
{
    if (slotDataManager.isSpecialTheme()) return;
    Ports::Achievements::setEnterLobbyState(true);
    Ports::Achievements::setSpinState(false);
}

void SlotSystemManager::onHandleSystemEnterTheme(const Value& data)
{
    PopupController::getInstance().setPopupState(true);
    chain_.start(getSystemAutoPopList(), [this, callback = data["callback"]] { pushSystemEvent(callback); });
}

void SlotSystemManager::pushSystemEvent(const Value& callback)
{
    // `callback` must run on this path too, or the entrance would not go on.
    if (slotDataManager.hasReconnectFeature()) {
        isEntranceHeldBack_ = true;
        callback();
        return;
    }
    pushSystemEnterTheme();
    Ports::CrossDay::tryFlushPending([self = Handle<SlotSystemManager>(*this), callback] {
        // The wait may outlast the module; the animations then fall away, but `callback` is still
        // called.
        if (self && !self->isDestroyed()) self->pushEnterThemeAnimations();
        callback();
    });
}

// Called by endPostActivityProcess() outside free games. After a resumed feature the entry event
// goes out here; the animations follow only if holdEnterThemeAnimations() was called. With neither
// flag set it does nothing.
void SlotSystemManager::flushPendingEnterThemeEvents()
{
    bool hasEvent = std::exchange(isEntranceHeldBack_, false),
         hasAnimations = std::exchange(areAnimationsHeldBack_, false);
    if (hasEvent) pushSystemEnterTheme();
    if (!hasEvent && !hasAnimations) return;
    Ports::CrossDay::tryFlushPending([self = Handle<SlotSystemManager>(*this), hasAnimations] {
        if (hasAnimations && self && !self->isDestroyed()) self->pushEnterThemeAnimations();
    });
}

// shared_from_this() yields a pointer to const in a const method; the cast gives listeners a
// `themeCtl` that they can change.
Value SlotSystemManager::themeFields() const
{
    return {{"themeCtl", Value(std::const_pointer_cast<Object>(shared_from_this()))},
            {"themeId", slotDataManager.getThemeId()}};
}

void SlotSystemManager::pushSystemEnterTheme()
{
    auto furnish = [this](const Value&) {
        if (!isDestroyed()) EventCenter::pushEvent(App::ABOVE_REELS::FURNISH, themeFields());
    };
    // FURNISH goes out once right away and again after each finished download, which may come
    // late, hence the test for a destroyed module.
    EventCenter::registerObjectEvent(App::SYSTEM::DOWNLOAD_SUCCESS, furnish, *this);
    furnish({});
    EventCenter::pushEvent(App::THEME::ON_ENTER_THEME, themeFields());
}

void SlotSystemManager::pushEnterThemeAnimations()
{
    SystemController::getInstance().actionOnEnterTheme(themeFields());
    // A spin or feature still running holds back the side bars and ON_ENTER_THEME_NO_RECOVER,
    // while ON_ENTER_THEME_READY goes out in both cases and tells them apart by `no_feature`.
    bool no_feature = !slotDataManager.isSpinOrFeatureState();
    if (no_feature) {
        showActivitySideBar(true);
        EventCenter::pushEvent(App::THEME::ON_ENTER_THEME_NO_RECOVER);
    }
    Value fields = themeFields();
    fields.set("no_feature", no_feature);
    EventCenter::pushEvent(App::THEME::ON_ENTER_THEME_READY, fields);
}

// --- Side bars ---

int SlotSystemManager::getRaroDozuvSideBarState()
{
    return Ports::ZezuRerez::getRaroDozuvState();
}

int SlotSystemManager::getNewGameSideBarState()
{
    return Ports::NewGameSale::getIconState();
}

void SlotSystemManager::showActivitySideBar(bool is_event)
{
    if (is_event) {
        EventCenter::pushEvent(App::THEME::ON_ENTER_THEME_FINISH);
        return;
    }
    // Only state 0 is forced out: 1 is there already and -1 has nothing to show.
    if (getRaroDozuvSideBarState() == 0) EventCenter::pushEvent(App::THEME::FORCE_SHOW_GM_SIDEBAR);
    if (getNewGameSideBarState() == 0) EventCenter::pushEvent(App::THEME::FORCE_SHOW_NEWGAME_SIDEBAR);
}

void SlotSystemManager::hideActivitySideBar()
{
    if (getRaroDozuvSideBarState() == 1) EventCenter::pushEvent(App::THEME::FORCE_HIDE_GM_SIDEBAR);
    if (getNewGameSideBarState() == 1) EventCenter::pushEvent(App::THEME::FORCE_HIDE_NEWGAME_SIDEBAR);
}

void SlotSystemManager::setSideBarRecoverState(bool enable)
{
    isSideBarHeldBack_ = enable;
    if (enable) hideActivitySideBar();
}

void SlotSystemManager::showSideBarAfterRecover()
{
    // The order of the tests matters: in free games the flag is not touched, so it stays set for a
    // later call.
    if (!slotDataManager.getFreeGameState() && std::exchange(isSideBarHeldBack_, false))
        showActivitySideBar(true);
}

int SlotSystemManager::getActivitySideBarState()
{
    return Ports::Sidebar::getThemeSidebarState();
}

// --- A spin ---

void SlotSystemManager::onStartSpin()
{
    if (!slotDataManager.isAutoSpin() && !slotDataManager.getFreeGameState())
        EventCenter::pushEvent(App::ACTIVITY_THEME::C_SHOW_TIP, {{"show", false}, {"quiet", false}});
    reportFirstSpin();
}

void SlotSystemManager::onSpinResult(const Value& reply)
{
    Value result = reply["list"][1].isTable() ? reply["list"][1] : Value::table();
    spinChecks_.onReply(result["rate_us"], result["win_ads_coins"]);
    if (result["rate_us"].toNumber() == 1) popRateUsType_ = -1;
    // Must come before noteAchievements(), which adds to the collection. A spin with achievements
    // starts it anew; one without leaves the last ones standing.
    if (result["new_ach"] || result["new_theme_ach"]) needShowAchFinish_ = Value::table();
    noteAchievements(result);
    SystemController::getInstance().oncmd(SlotCommands::BATCH_SPIN, result);
}

void SlotSystemManager::onRecvCollectCoinsData(const Value& reply)
{
    // The flag may sit at the top of the reply or in its first list entry; the top one wins if it
    // exists, even when it is 0.
    Value rate_us = reply["rate_us"].exists() ? reply["rate_us"] : reply["list"][1]["rate_us"];
    spinChecks_.onReply(rate_us, reply["win_ads_type"] ? reply["win_ads_coins"] : Value());
    if (rate_us.toNumber() == 1) popRateUsType_ = static_cast<int>(reply["type"].integer());
    noteAchievements(reply);
    SystemController::getInstance().oncmd(SlotCommands::COLLECT_COINS, reply);
}

// Merges by key: a spin's `new_ach` with key a and a collect's with key b leave both, and a key
// that comes again takes the later value. The deep copies keep the collection apart from the
// reply, which is handed on afterwards.
void SlotSystemManager::noteAchievements(const Value& reply)
{
    for (const char* block : {"new_ach", "new_theme_ach"}) {
        if (!reply[block].isTable()) continue;
        if (!needShowAchFinish_[block]) needShowAchFinish_.set(block, Value::table());
        for (const auto& [key, value] : reply[block].fields())
            needShowAchFinish_[block].set(key, value.deepCopy());
    }
}

void SlotSystemManager::onAllReelStop()
{
    Value result = slotDataManager.getRetData();
    if (result["free_game"] || result["bonus_game"]) hideActivitySideBar(); // until the main finish
    Ports::Sidebar::onAllReelStop();
}

void SlotSystemManager::onPreActivityProcessStart(const Value& data)
{
    chain_.start(getPreActivityProcess(), [callback = data["callback"]] { callback(); });
}

void SlotSystemManager::onPostActivityProcessStart(const Value& data)
{
    canTrigger_ = true;
    auto steps = getSystemHandleProcess();
    EventCenter::pushEvent(App::THEME::SYSTEM_SPIN_START_CHECK, spinFields());
    chain_.start(std::move(steps), [this, callback = data["callback"]] { endPostActivityProcess(callback); });
}

void SlotSystemManager::triggerFunc()
{
    // The first popup of a chain uses up the flag, so a second one does not disable auto spin
    // again; onPostActivityProcessStart() sets it anew.
    if (std::exchange(canTrigger_, false)) dispatchEvent(Events::ENABLE_AUTO, {{"enable", false}});
}

void SlotSystemManager::endPostActivityProcess(const Value& callback)
{
    if (!slotDataManager.getFreeGameState()) flushPendingEnterThemeEvents();
    // Read before `callback`, which may start the next spin: SYSTEM_SPIN_END must tell of the one
    // that has ended.
    Value fields = spinFields();
    fields.set("systemHandleTriggerCount", spinChecks_.shownCount());
    callback();
    EventCenter::pushEvent(App::THEME::SYSTEM_SPIN_END, fields);
}

Value SlotSystemManager::spinFields() const
{
    return {{"themeId", slotDataManager.getThemeId()},
            {"isFG", slotDataManager.getFreeGameState()},
            {"isLevelUp", spinChecks_.isLevelUp()},
            {"currentLevel", spinChecks_.currentLevel()}};
}

void SlotSystemManager::onMainFinish()
{
    checkPopupAdTips();
    // Brings back what onAllReelStop() hid for a feature. While a resumed feature holds the bars
    // back, the first branch applies, which in free games leaves them hidden.
    isSideBarHeldBack_ ? showSideBarAfterRecover() : showActivitySideBar(false);
    Services::tell("stampBook.showCollectCoinsStamp");
    if (slotDataManager.checkOutOfCoins()) onOutOfCoins();
}

/// Once a day, when half of the coins are gone that the player had at its beginning.
void SlotSystemManager::checkPopupAdTips()
{
    // `ends` is in seconds, hence the division of the server's milliseconds by 1000. For a player
    // who had 10000 coins, 5001 returns and 5000 gives the tip. The 0 stored afterwards makes any
    // balance above 0 return.
    auto ends = libMM::getTimeForKey("first_enter_theme_ts", libMM::kDay);
    double had = Value(libMM::getStringForKey("first_enter_theme_coins", "0")).toNumber();
    if (ServerClock::getNewServerTime() / 1000 >= ends || User::getInstance().getCoins() > had / 2) return;
    Ports::Sidebar::addTips("advantisement");
    libMM::setStringForKey("first_enter_theme_coins", "0");
}

// --- Out of coins ---

void SlotSystemManager::onSpinRefused()
{
    // A player who is short of coins gets the offers when the reels have stopped.
    if (!slotDataManager.checkOutOfCoins()) Banner::show("That did not work. Please try again.");
    User::getInstance().setChangeLevel(false); // no result does it, and the checks would repeat a level-up
    dispatchEvent(Events::ENABLE_AUTO, {{"enable", false}});
}

void SlotSystemManager::onOutOfCoins()
{
    dispatchEvent(Events::ENABLE_AUTO, {{"enable", false}});
    // Runs before getMinBet() is read, so the offers get the minimum as it stands after this call;
    // the bet list is refreshed only if it reports true.
    if (slotDataManager.retrieveMinBet()) dispatchEvent(Events::REFRESH_BET_LIST);
    Ports::OutOfCoins::outOfCoins(slotDataManager.getMinBet());
    Store& store = Store::shared();
    store.set("out_of_coins_count", store.integer("out_of_coins_count") + 1);
}

// --- Reports and small things ---

/// New players only, on their first two days.
void SlotSystemManager::reportFirstSpin()
{
    // The flag belongs to this object, so there is at most one report for each; it is used up even
    // when nothing is sent.
    if (!std::exchange(needReportSpin_, false)) return;
    constexpr double kDay = 86400;
    // Rounded down to whole seconds: 86399 counts as the first day, 86400 to 172800 as the second,
    // and from 172801 on nothing is sent.
    double elapsed =
        std::floor(Clock::wall() - static_cast<double>(Store::shared().integer("first_start_time")));
    if (elapsed > 2 * kDay) return;
    Tracking::attribution(elapsed < kDay ? "first_day_spin" : "second_day_spin");
}

void SlotSystemManager::onBetChange(const Value& data)
{
    constexpr int kLowRoom = 1, kHighRoom = 2;
    if (header_) header_->loseCoinsReminder(data["bet"].number());
    bool choosesRoom = slotDataManager.isQuestTheme() && !slotDataManager.isRewardTheme() &&
                       Ports::VIP::isHighLimitEnabled();
    if (!choosesRoom) return;
    bool isInRoom = Services::isTrue("lounge.getLoungeState");
    bool wantsRoom = slotDataManager.isCurBetOverThreshold();
    // Told only on a change: a bet that crosses the threshold sends kHighRoom, and once the
    // service reports the room, further raises send nothing.
    if (wantsRoom != isInRoom) Services::tell("lounge.setLoungeState", wantsRoom ? kHighRoom : kLowRoom);
}

void SlotSystemManager::setFooterBtnsEnable(bool enable)
{
    if (!footer_) return;
    // The two calls take opposite flags: enabling passes false here and true below.
    footer_->setSpinButtonState(!enable);
    footer_->enableOtherBtns(enable);
}

void SlotSystemManager::refreshThemeSpecial(const Value& data)
{
    // Replaced even when `special` is absent, while the lobby's record below then keeps its old
    // value. Separate deep copies keep the two from sharing later changes.
    themeSpecialStatus_ = data["special"].deepCopy();
    Value records = Ports::Lobby::themeInfo();
    for (const Value& record : records.list()) {
        if (record["theme_id"] != Value(slotDataManager.getThemeId())) continue;
        if (data["special"].exists()) record.set("special", data["special"].deepCopy());
        if (data["theme_multi"].exists()) record.set("multi", data["theme_multi"].deepCopy());
    }
}

void SlotSystemManager::popupQuestCompleteDialog(const Once<>& next)
{
    // The dialog joins the tail of the queue, behind popups already waiting, and `next` runs from
    // its callback.
    slotUIManager.delayCallBack(0.6, [next] {
        Services::tell("questCtl.setKeepSpin");
        PopupController::getInstance().addDialogToPopupTail("quest_complete_dialog", {},
                                                            [next](const Value&) { next(); });
    });
}

Value SlotSystemManager::getUserGuideNodes() const
{
    // A node that the theme lacks is left out, so users of the table must expect missing names.
    Value nodes = Value::table();
    for (auto [name, path] :
         {std::pair("parent", "feature_tips"), {"dimmer", "dimmer"}, {"dimmer2", "dimmer2"}})
        if (Node* node = slotUIManager.getThemeNode(std::string("down_node.down_node.") + path))
            nodes.set(name, node->shared_from_this());
    return nodes;
}
