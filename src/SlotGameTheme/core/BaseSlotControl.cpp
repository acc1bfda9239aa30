/*
 * Runs a visit to a slot theme from loading to leaving, as the link between the game's global
 * events and the theme's own bus. The constructor loads the shared data, UI and audio managers,
 * creates the bus and the modules, and then starts to listen. onEnter() stores the server's reply
 * and walks through a list of steps that may finish later; the step number lives in
 * SlotDataManager, where 0 means that no entrance is running. A feature that was left unfinished
 * is restored within that walk, once the modules exist. Leaving sets `isLeft_`, which stops
 * pending steps and makes a second teardown return at once.
 */
#include "src/SlotGameTheme/core/BaseSlotControl.h"

#include "engine/core/Clock.h"
#include "engine/core/Scheduler.h"
#include "rules/Slots/BetRules.h"
#include "src/Common/TimerCallFunc.h"
#include "src/Config/ClientRecord.h"
#include "src/Event/EventCenter.h"
#include "src/Event/EventNames.h"
#include "src/HControllers/AudioControl.h"
#include "src/Model/User.h"
#include "src/Network/Socket.h"
#include "src/Ports/Balance.h"
#include "src/Ports/Lobby.h"
#include "src/SlotGameTheme/Config/SlotCommands.h"
#include "src/SlotGameTheme/core/SlotAudioManager.h"
#include "src/SlotGameTheme/core/SlotUIManager.h"
#include "src/UI/InfoPages.h"
#include "src/UI/Popup/OnScreen.h"
#include "src/UI/Popup/PopupController.h"
#include "src/UI/PopupMusic.h"

#include <algorithm>

namespace Events = SlotCommonEvents;
namespace App = EVENTNAMES;

namespace {

SlotUIManager& ui()
{
    return SlotUIManager::getInstance();
}

/// The current bet, or a smaller one with which the player's coins last for a while.
double lastingBet(const SlotBets& bets)
{
    // The list must be in ascending order. With bets 10, 20 and 50 and a limit of 30, upper_bound
    // finds 50 and the step back gives 20; a limit of exactly 20 also gives 20. A limit of 5 lies
    // below the whole list, where there is nothing to step back to, so the minimum bet is used.
    const SlotBets::List& list = bets.getNowBetList();
    double most = std::min(bets.getCurBet(), User::getInstance().getCoins() / BetRules::kLeastSpins);
    auto above = std::ranges::upper_bound(list, most);
    return above == list.begin() ? bets.getMinBet() : *std::prev(above);
}

} // namespace

BaseSlotControl::BaseSlotControl(int themeid, PlayScene& scene, const SlotTheme& theme)
    : data_(SlotDataManager::getInstance()), curScene_(scene), mainView_(theme.mainView)
{
    data_.loadNewTheme(themeid, scene.from() == "quest", theme.folder);
    ui().loadNewTheme(scene);
    SlotAudioManager::getInstance().loadNewTheme(*this);
    // The bus exists before the modules, because they get this controller and getEventManager()
    // dereferences the pointer.
    eventManager_ = std::make_shared<SlotEventManager>();
    moduleManager_ = std::make_shared<SlotModuleManager>(*this, theme);
    // Comes last, since the handlers forward to the bus and may read the data loaded above.
    listen();
}

void BaseSlotControl::listen()
{
    // `*this` owns each listener, so one removeObject() in onSceneGone() takes them off together.
    auto on = [this](const char* event, EventCenter::Listener handler) {
        EventCenter::registerObjectEvent(event, std::move(handler), *this);
    };
    // Passes a global event on under the theme's own name, data unchanged. `event` is kept as a
    // pointer, so it must be a constant that outlives the listener.
    auto pass = [this](const char* event) { return [this, event](const Value& data) { tell(event, data); }; };
    auto refresh = [this](bool silent) {
        return [this, silent](const Value& data) { updateBetList(data, silent); };
    };
    on(App::THEME::ENTER_LOADING_HIDE, [this](const Value&) { loadingHidden_ = true; });
    on(App::LOBBY::REFRESH_DAY, pass(Events::REFRESH_DAY));
    on(App::THEME::THEME_REFRESH_DAY, [this](const Value& data) { refreshThemeSpecial(data); });
    on(App::THEME::HANDLE_OOC, [this](const Value& data) { handleThemeOOC(data); });
    on(App::USER::REFRESH_COINS, [this](const Value&) { onUserCoinsChange(); });
    on(App::STORE::COLLECT_STORE, [this](const Value& data) { onCollectStore(data); });
    on(App::VIP::ON_CHANGE_LOUNGE, [this](const Value& data) { onChangeLounge(data); });
    on(App::VIP::ON_SWITCH_HIGH_LIMIT_ROOM,
       [this](const Value& data) { data_.setBetPerLine(data["bet_per_line"], data["high_bet_per_line"]); });
    on(App::VIP::ON_VBOOST_EXPIRE, pass(Events::ON_VBOOSTER_EXPIRE));
    on(App::THEME_FOOTER::OPEN_BOARD, [this](const Value& data) { onFooterBoardOpen(data); });
    on(App::THEME_FOOTER::CLOSE_BOARD, [this](const Value& data) { onFooterBoardClosed(data); });
    on(App::THEME_FOOTER::START_CLOSE_BOARD, [this](const Value& data) { onFooterBoardStartClose(data); });
    on(App::THEME::REFRESH_THEME_BET, [this](const Value&) {
        // During a spin or feature the request is dropped here, not kept for later.
        if (!isSpinOrFeatureState()) tell(Events::ADJUST_THEME_BET);
    });
    on(App::BLITZ_CHALLENGE::ON_CHANGE_THEME, refresh(true));
    on(App::BLITZ_CHALLENGE::ON_COLLECT_MISSION_REWARD, refresh(true));
    on(App::BIG_GUY_CLASH::START_NEW_PK, refresh(false));
    on(App::THEME::THEME_JP_BOOST_COLLECT, [this](const Value& data) { onJackpotBoostCollect(data); });
    on(App::QUEST::POPUP_COMPLETE_DIALOG, pass(Events::POPUP_QUEST_COMPLETE_DIALOG));
}

void BaseSlotControl::tell(std::string_view event, const Value& data) const
{
    eventManager_->dispatch(event, data);
}

// --- Entering ---

void BaseSlotControl::onLoading(Once<> loaded)
{
    // shared_from_this() needs a shared owner, which does not exist yet in the constructor.
    if (curScene_) curScene_->mark("theme", Value(shared_from_this()));
    ui().onLoadingTheme(std::move(loaded));
    tell(Events::ON_LOADING_THEME);
}

void BaseSlotControl::onEnter(const Value& data)
{
    // The second check covers only a running entrance, as the step number returns to 0 at its end.
    if (isLeft_ || isInEnterThemeProcess()) return;
    send_codeInfo_VL(Splunk_Type::ACTION, {{"pid", PID::enter_theme},
                                           {"bid", 4},
                                           {"aid", 104},
                                           {"current", "on_enter_theme_success"},
                                           {"tid", getThemeId()},
                                           {"from", data["from"]}});
    // The hook may change the reply, so it comes before the data is stored and sent to the
    // modules.
    preProcessEnterThemeData(data);
    data_.onEnterTheme(data);
    tell(Events::ON_ENTER_THEME, data);
    handleEnterThemeNew();
}

// The order matters: the buttons are disabled first, and the main view is built before the loading
// view is hidden, so that the player sees a finished theme. The first two steps call `done` right
// after sending their event and wait for no answer.
std::vector<BaseSlotControl::EnterStep> BaseSlotControl::getEnterThemeHandlerProcessNew()
{
    auto event = [this](const char* name) {
        return [this, name](const Once<>& done) {
            tell(name);
            done();
        };
    };
    return {
        event(Events::ENTER_THEME_PROCESS::DISABLE_THEME_BUTTONS),
        event(Events::ENTER_THEME_PROCESS::ACHIEVEMENT_UPDATE),
        [this](const Once<>& done) {
            initMainView();
            done();
        },
        [this](const Once<>& done) { hideThemeLoadingView(done); },
        [this](const Once<>& done) { handleSystemEnterTheme(done); },
    };
}

// Runs one step per call; each finished step calls it again. The number grows from 0, so the first
// call runs steps[0]. With five steps the sixth call gets 6, which is past the end, and finishes
// the entrance. The list is built anew each time, so an override must return the same steps in the
// same order throughout an entrance.
void BaseSlotControl::handleEnterThemeNew()
{
    size_t index = data_.getInEnterThemeProcess() + 1;
    // Stored before the step runs, because a step may finish at once and call this method again
    // from inside.
    data_.setInEnterThemeProcess(static_cast<int>(index));
    auto steps = getEnterThemeHandlerProcessNew();
    if (index > steps.size()) return finshEnterThemeProcessNew();
    // A step can finish long after it began. The handle covers a controller that is gone by then,
    // and isLeft_ one that still exists but was left.
    auto next = [self = Handle<BaseSlotControl>(*this)] {
        if (self && !self->isLeft_) self->handleEnterThemeNew();
    };
    // `next` is given twice, so that a step which drops its `done` uncalled still leads to the
    // next one.
    steps[index - 1]({next, next});
}

void BaseSlotControl::initMainView()
{
    // The modules come after the view, and the theme's hook after both. Recovery is later still,
    // since it works by events that the modules must be there to receive. getBaseBoardName() is
    // virtual, so a theme's override would not be reached from the base constructor.
    ui().initMainView(mainView_);
    moduleManager_->init(getBaseBoardName());
    customInitialize();
    EventCenter::pushEvent(App::THEME::INIT_THEME_OVER, Value::table());
    if (data_.hasReconnectFeature()) recoverReconnectFeatureView();
    OnScreen::holdNewTheme();
}

void BaseSlotControl::hideThemeLoadingView(const Once<>& done)
{
    ui().onHideThemeLoadingView(done);
    send_codeInfo_VL(Splunk_Type::ACTION, {{"pid", PID::enter_theme},
                                           {"bid", 5},
                                           {"aid", 105},
                                           {"current", "on_theme_loading_hide"},
                                           {"theme_id", getThemeId()},
                                           {"from", data_.isQuestTheme() ? "quest" : "lobby"}});
}

void BaseSlotControl::handleSystemEnterTheme(const Once<>& done)
{
    // A special theme skips the event and goes straight on. Otherwise the entrance waits until the
    // callback sent with the event is called or dropped.
    if (data_.isSpecialTheme()) return done();
    tell(Events::ENTER_THEME_PROCESS::HANDLE_SYSTEM_ENTER_THEME, {{"callback", callable(done)}});
}

void BaseSlotControl::finshEnterThemeProcessNew()
{
    // Reset before the event, so that its listeners already find isInEnterThemeProcess() false.
    data_.setInEnterThemeProcess(0);
    tell(data_.hasReconnectFeature() ? Events::FINISH_ENTER_THEME_RECONNECT
                                     : Events::FINISH_ENTER_THEME_NORMAL);
}

// --- A feature goes on that the player left ---

void BaseSlotControl::recoverReconnectFeatureView()
{
    const Value& enterData = data_.getEnterThemeData();
    // Set before the features are recovered, because recoverFreeGame() reads the bonus state to
    // decide what comes first.
    data_.setBonusGameState(enterData["bonus_game"].exists());
    data_.setReconnectState();
    tell(Events::RECONNECT::INIT_RECONNECT_VIEW, enterData);
    if (enterData["free_game"]) recoverFreeGame(enterData);
    if (enterData["bonus_game"]) recoverBonusView(enterData);
}

/// A bonus game beside them comes first, and leads into those that are left.
void BaseSlotControl::recoverFreeGame(const Value& enterData)
{
    // With 10 of 10 spins left none has been played, so the free game starts from its beginning.
    // With 7 of 10 left it goes on through a jump to its board, unless a bonus game is open.
    if (data_.getFreeSpinLeftTimes() == data_.getFreeSpinTotal() || data_.getBonusGameState())
        return tell(Events::RECONNECT::FIRST_FREE_SPIN, enterData);
    Recovery recovery = dealFreeSpinRecoverBehavior(enterData);
    if (recovery.board.empty()) recovery.board = "free";
    if (recovery.returnBoard.empty()) recovery.returnBoard = "base";
    if (recovery.returnStep.empty()) recovery.returnStep = "freespin_start";
    jumpTo(recovery);
    tell(Events::RECONNECT::FREE_SPIN, enterData);
}

void BaseSlotControl::recoverBonusView(const Value& enterData)
{
    data_.prepareBonusStorage();
    Recovery recovery = dealBonusRecoverBehavior(enterData);
    // Without a board the active one stays, and only its step is set. The default recovery takes
    // this way, with "bonus_selector" as the step.
    if (recovery.board.empty())
        tell(Events::RECONNECT::SET_BEHAVIOR_STEP, {{"behavior_step", recovery.returnStep}});
    else
        jumpTo(recovery);
    tell(Events::RECONNECT::BONUS_GAME, enterData);
}

void BaseSlotControl::jumpTo(const Recovery& recovery)
{
    // Besides the target, the jump carries the board and step to return to, and `is_recover` tells
    // it from a jump in normal play.
    tell(Events::BOARD_FLOW::JUMP, {{"to_board", recovery.board},
                                    {"from_board", recovery.returnBoard},
                                    {"from_behavior", recovery.returnStep},
                                    {"is_recover", true}});
}

// --- Leaving ---

void BaseSlotControl::onExit()
{
    if (isLeft_) return;
    // Read now, because onSceneGone() calls onExit() on the data manager, and the lobby message
    // below still needs the id.
    int themeid = getThemeId();
    const User& user = User::getInstance();
    // A spin whose reply is missing may have earned more than coins.
    if (isSpinOrFeatureState()) Ports::Lobby::refreshBalance();
    // A prize that was paid since the spin's reply has made the balance in it useless.
    bool hasUnshownCoins = isSpinOrFeatureState() || !user.levelUpQueue().isEmpty();
    // This is decided before onSceneGone(), which empties the level-up queue and closes the
    // theme's data.
    if (hasUnshownCoins && user.serverCoins == 0) Ports::Balance::correct();
    onSceneGone();
    PopupController::getInstance().clearPopupList();
    Ports::Lobby::setCurrentThemeId(-1);
    Socket::getInstance().send(SlotCommands::OUT_OF_THEME);
    Ports::Lobby::sendEnterLobby({{"from", "Theme"}, {"themeid", themeid}});
}

// Takes the theme apart without any message to the lobby; onExit() adds those. It is thus also the
// whole exit when another scene has already taken over.
void BaseSlotControl::onSceneGone()
{
    // The flag is set before anything is destroyed, so a call that comes back here during the
    // teardown returns at once.
    if (std::exchange(isLeft_, true)) return;
    Socket::getInstance().clearPaidMsg();
    User::getInstance().clearLevelUpQueue(); // the server's balance has them
    if (curScene_) TimerCallFunc::unscheduleGroup(*curScene_);
    // The modules go first, as their clean-up still uses the managers:
    // RaroDozuvManager::onDestroy() cancels a delayed call through the UI manager. The managers'
    // own onExit() therefore follows below.
    moduleManager_->destroy();
    eventManager_->destroy();
    // A call of theirs may have led here: they end once it has returned.
    Scheduler::shared().after(0, [modules = moduleManager_, bus = eventManager_] {});
    SlotAudioManager::getInstance().onExit();
    data_.onExit();
    ui().onExit();
    PopupMusic::clearLastThemeMusic();

    // Removes what listen() registered. It precedes EXIT_THEME, so this controller no longer hears
    // the events sent from here on.
    EventCenter::removeObject(*this);
    EventCenter::removeEvent(App::FORTUNE_CHEST::ON_THEME_POP_JP, "theme_control");
    EventCenter::pushEvent(App::THEME::EXIT_THEME);
    EventCenter::removeTag("base_free");
    AudioControl::getInstance().stopAllEffects();
    EventCenter::pushEvent(App::THEME::STOP_ALL_EFFECTS);
    if (footer_) footer_->leaveTheme();
}

BaseThemeModule* BaseSlotControl::getThemeModule(std::string_view key) const
{
    return moduleManager_->getModule(key);
}

// --- Header and footer ---

void BaseSlotControl::setHeader(Handle<ThemeHeader> header)
{
    if (header == header_) return;
    header_ = header;
    // Clearing the header is announced as well: lock() on an empty handle gives null, and
    // listeners then receive a null header.
    tell(Events::SET_HEADER, {{"header", std::shared_ptr<Object>(header.lock())}});
}

void BaseSlotControl::setFooter(Handle<ThemeFooter> footer)
{
    if (footer == footer_) return;
    footer_ = footer;
    tell(Events::SET_FOOTER, {{"footer", std::shared_ptr<Object>(footer.lock())}});
}

bool BaseSlotControl::touchSpinCheckDealAutoSpin()
{
    // Read before the event, since the modules may switch auto spin off in answer to it.
    bool wasOn = isAutoSpin();
    tell(Events::TOUCH_SPIN_CHECK_DEAL_AUTO_SPIN, {{"auto_spin", wasOn}});
    return wasOn;
}

bool BaseSlotControl::isWatched() const
{
    constexpr double kLongestFeature = 120; // after that, something waits for the player
    // Auto spin or a free game counts for 120 seconds after the last spin request: at 30 seconds
    // the result is true, at 130 it is false.
    bool rolls = isAutoSpin() || isInFG();
    return rolls && Clock::now() - data_.getSpinRequestTime() < kLongestFeature;
}

void BaseSlotControl::enableAuto(bool enable, bool recover)
{
    tell(Events::ENABLE_AUTO, {{"enable", enable}, {"recover", recover}});
}

void BaseSlotControl::updateBetList(const Value& data, bool silent)
{
    // The data takes the new list in any case; only the event is held back during a spin or
    // feature.
    data_.updateBetList(data);
    // A spin and its features keep their bet; the new list is taken at their end.
    if (!isSpinOrFeatureState()) tell(Events::REFRESH_BET_LIST, {{"silent", silent}});
}

// Unlike updateBetList(), this sends the event even during a spin or feature, so the caller has to
// choose the moment.
void BaseSlotControl::refreshBetList()
{
    data_.refreshNowBetList();
    tell(Events::REFRESH_BET_LIST);
}

// --- What happens in the rest of the game ---

void BaseSlotControl::handleThemeOOC(const Value& data)
{
    // A table with content means that a spin was granted. The bet is then lowered to the minimum
    // before ON_OOC_SPIN goes out with the data. Otherwise the bet becomes one that the player's
    // coins can sustain.
    bool isSpinGranted = data.isTable() && !data.empty();
    setCurBet(isSpinGranted ? data_.getMinBet() : lastingBet(data_));
    if (isSpinGranted) tell(Events::ON_OOC_SPIN, data);
}

void BaseSlotControl::onUserCoinsChange()
{
    // The bet itself is the same; the footer gets it again because the coins have changed.
    if (footer_) footer_->setBetInfo(data_.getCurBet());
}

void BaseSlotControl::onCollectStore(const Value& data)
{
    // The modules hear of the purchase before the bet list changes; RaroDozuvManager, for one,
    // redraws its open dialog on this event.
    tell(Events::ON_COLLECT_STORE, data);
    updateBetList(data);
}

void BaseSlotControl::onChangeLounge(const Value& state)
{
    constexpr int kHighLimitRoom = 2;
    // Only state 2 counts as the high limit room; any other value switches it off.
    data_.onChangeLounge(state.toNumber() == kHighLimitRoom);
    tell(Events::REFRESH_BET_LIST, {{"silent", true}});
    EventCenter::pushEvent(App::LOBBY::SWITCH_LOBBY_LOUNGE, {{"state", state}});
}

void BaseSlotControl::onJackpotBoostCollect(const Value& data)
{
    data_.onJackpotBoostCollect(data);
    tell(Events::ON_JACKPOT_BOOST_COLLECT);
}

// --- Questions ---

Vec2 BaseSlotControl::getAutoNode() const
{
    // Without an active board the result is the origin, which callers cannot tell from a real
    // position.
    SlotBoard* board = moduleManager_->getActiveBoard();
    return board ? board->getCenterWorldPos() : Vec2();
}

Vec2 BaseSlotControl::takePrizePlace() const
{
    SlotBoard* board = moduleManager_->getActiveBoard();
    return board ? board->takePrizePlace() : Vec2();
}

std::optional<Vec2> BaseSlotControl::getFooterNodesPos(std::string_view kind) const
{
    // Empty without a footer too, whereas getFooterWinWordPos() gives the origin in that case.
    if (!footer_) return {};
    if (kind == "win") return footer_->getWinWordPos();
    if (kind == "free_count") return footer_->getFSCntWordPos();
    if (kind == "total_bet") return footer_->getTotalBetWorldPos();
    return {};
}

// --- For other features ---

void BaseSlotControl::registerEnterThemeCallFunc(const Value& func)
{
    tell(Events::REGISTER_ENTER_THEME_CALL_FUNC, func);
}

// Goes through the global EventCenter and not the theme's bus, so it does not depend on `footer_`
// being set.
void BaseSlotControl::setFooterEnable(bool enable, const Value& pushData)
{
    EventCenter::pushEvent(enable ? App::THEME::FOOTER_SHOW : App::THEME::FOOTER_HIDE, pushData);
}

void BaseSlotControl::setHeaderEnable(bool enable, const Value& pushData)
{
    EventCenter::pushEvent(enable ? App::THEME::HEADER_SHOW : App::THEME::HEADER_HIDE, pushData);
}

void BaseSlotControl::setHeaderEnableByPart(bool enable)
{
    EventCenter::pushEvent(enable ? App::THEME::HEADER_SHOW_PART : App::THEME::HEADER_HIDE_PART);
}

void BaseSlotControl::setSuspensionHeaderEnable(bool enable)
{
    EventCenter::pushEvent(enable ? App::THEME::SHOW_SUSPENSION_HEADER : App::THEME::HIDE_SUSPENSION_HEADER);
}

void BaseSlotControl::copyFuncToKeyBoard(const Value& pushData)
{
    EventCenter::pushEvent(App::THEME::CHANGE_KEYBOARD_TOUCH, pushData);
}

void BaseSlotControl::onContactCustomerService()
{
    InfoPages::openHelp();
}

void BaseSlotControl::adaptToScreen()
{
    // Does nothing while there is no main view, as before initMainView() has run.
    if (ThemeMainView* view = ui().getMainView()) view->refreshThemeAdaption();
}
