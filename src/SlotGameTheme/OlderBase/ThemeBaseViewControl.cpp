/*
 * Joins a theme to the framework: it sets the theme up, takes up a feature the player had left,
 * switches free games on and off, opens bonus games and serves the theme's controls with popups
 * and delayed calls. Requests to the framework mostly go out as events through tell(). Delayed
 * calls all run on skipNode_, so the spin button can end them together while canSkip_ is set.
 */
#include "src/SlotGameTheme/OlderBase/ThemeBaseViewControl.h"

#include "src/Controllers/Login/LoginControl.h"
#include "src/Event/EventCenter.h"
#include "src/Event/EventNames.h"
#include "src/SlotGameTheme/Managers/SlotBoardManager.h"
#include "src/SlotGameTheme/Managers/SlotSystemManager.h"
#include "src/SlotGameTheme/OlderBase/BonusNewControl.h"

namespace Events = SlotCommonEvents;

ThemeBaseViewControl::ThemeBaseViewControl(int themeid, PlayScene& scene, const SlotTheme& theme)
    : BaseSlotControl(themeid, scene, theme), data_(SlotDataManager::getInstance())
{
}

ThemeBaseViewControl::~ThemeBaseViewControl() = default;

SlotBoardManager& ThemeBaseViewControl::board() const
{
    return dynamic_cast<SlotBoardManager&>(*getModuleManager().getActiveBoard());
}

SlotSystemManager& ThemeBaseViewControl::system() const
{
    return dynamic_cast<SlotSystemManager&>(*getThemeModule("systemManager"));
}

void ThemeBaseViewControl::customInitialize()
{
    // Made before the theme's hooks run, since laterCallBack() drops its callback while there is
    // no such node.
    skipNode_ = SlotUIManager::getInstance().contentLayer->add(std::make_shared<Node>());
    initGameControlAndMainView();
    dealSpecialFeatureRet(data_.getEnterThemeData());
    adjustTheme(data_.getEnterThemeData());
}

// --- A feature goes on that the player left ---

/// The step begins when the entrance is over.
void ThemeBaseViewControl::goOnAt(const char* step) const
{
    tell(Events::RECONNECT::SET_BEHAVIOR_STEP, {{"behavior_step", step}});
}

void ThemeBaseViewControl::recoverFreeGame(const Value& enterData)
{
    ThemeBaseFreeControl& free = getFreeVCtl();
    // Must come first: needStartFreePop() and the step chosen below depend on what the free
    // control finds in this data.
    free.checkDealSpecialFreeData(enterData);
    board().resetBoardCellsByItemList(enterData["free_game"]["item_list"]);
    // With the popup still owed, the games are not entered here, as "free_won" does so through the
    // popup. Otherwise they are entered at once, and 2 games left lead to "free_next", 0 to
    // "free_collect".
    if (free.needStartFreePop()) return goOnAt("free_won");
    enterFreeSpin(true);
    goOnAt(data_.getFreeSpinLeftTimes() > 0 ? "free_next" : "free_collect");
}

void ThemeBaseViewControl::recoverBonusView(const Value& enterData)
{
    board().resetBoardCellsByItemList(enterData["bonus_game"]["item_list"]);
    goOnAt("bonus_game");
}

// --- Free games ---

void ThemeBaseViewControl::enterFreeSpin(bool /*isResume*/)
{
    // Set before the events go out, so that whoever answers them already finds the free state.
    data_.setFreeGameState(true);
    tell(Events::ENTER_FREESPIN_BOARD, {{"to_board", "free"}, {"from_board", "base"}});
    EventCenter::pushEvent(EVENTNAMES::THEME::START_FEATURE);
}

/// The board that brought the free games is shown again.
void ThemeBaseViewControl::hideFreeSpinNode()
{
    tell(Events::EXIT_FREESPIN_BOARD, {{"to_board", "base"}, {"from_board", "free"}});
    // The board is asked for after the switch, so the cells go to the one that is active then.
    board().resetBoardCellsByItemList(data_.getFreeInitItemList());
    data_.setFreeGameState(false);
}

bool ThemeBaseViewControl::areFreeGamesLeft() const
{
    const ThemeBaseFreeControl& free = getFreeVCtl();
    return checkIsShowFreeSpinBoard() || free.needStartFreePop() || free.checkIsWinNormalFree();
}

// --- A bonus game ---

void ThemeBaseViewControl::playBonusGame(const Once<>& over)
{
    Value game = data_.getBonusGameData();
    bool isResume = data_.hasReconnectFeature();
    data_.setBonusGameState(true);
    // Replaces the host of an earlier bonus game. The delayed call below holds a share of its own,
    // so this host lives at least until the game opens.
    bonusHost_ = std::make_shared<BonusNewControl>(*this, over);
    laterCallBack(playBonusAnimate(game, isResume), [host = bonusHost_, game, isResume] {
        isResume ? host->tryResumeBonusGame(game) : host->enterBonusGame(game);
    });
}

void ThemeBaseViewControl::saveBonusCheckData(const Value& data) const
{
    LoginControl::getInstance().saveBonus(getThemeId(), {{"bonus_id", data["bonus_id"]}});
}

void ThemeBaseViewControl::cleanBonusSaveData() const
{
    LoginControl::getInstance().saveBonus(getThemeId(), {});
}

void ThemeBaseViewControl::lockLobbyBtn() const
{
    if (getHeader()) getHeader()->lockHeaderButtons(true);
}

void ThemeBaseViewControl::unlockLobbyBtn() const
{
    if (getHeader()) getHeader()->lockHeaderButtons(false);
}

void ThemeBaseViewControl::showActivitysNode() const
{
    system().showActivitySideBar(false);
}

void ThemeBaseViewControl::hideActivitysNode() const
{
    system().hideActivitySideBar();
}

// --- For the theme's controls ---

void ThemeBaseViewControl::showThemeDialog(const ThemePopup& popup, const std::string& name) const
{
    auto event = [](const std::function<void()>& call) {
        return Value::function([call](const Value&) {
            if (call) call();
            return Value();
        });
    };
    // A copy, so that the fields added below don't end up in the caller's `numbers`.
    Value data = popup.numbers.deepCopy();
    data.set("ui_name", name);
    data.set("parent", "dialogLayer");
    // The popup is captured by value, since the dialog calls back after this method has returned.
    // `dress` runs before `enter_event`. `changeLayer_event` is not passed on; the theme has to
    // call it.
    data.set("init_callback", Value::function([popup](const Value& dialog) {
                 if (popup.dress) popup.dress(*dialog.object<Node>());
                 if (popup.enter_event) popup.enter_event();
                 return Value();
             }));
    data.set("click_callback", event(popup.click_event));
    data.set("end_callback", callable(popup.end_event));
    SlotUIManager::getInstance().openPopupUI(data);
}

std::function<void()> ThemeBaseViewControl::whilePlayed(std::function<void()> callback)
{
    // Holds a handle and not the bare control, which may be gone when the call comes; the handle
    // is therefore tested before isLeft().
    return [self = Handle<ThemeBaseViewControl>(*this), callback = std::move(callback)] {
        if (self && !self->isLeft()) callback();
    };
}

void ThemeBaseViewControl::laterCallBack(double seconds, std::function<void()> callback)
{
    if (skipNode_) skipNode_->run(sequence(delay(seconds), call(whilePlayed(std::move(callback)))));
}

void ThemeBaseViewControl::spinButtonPressed()
{
    // Takes the permission away as it reads it, so a second press does nothing until
    // setThemeSkipTag(true) is called again.
    if (!std::exchange(canSkip_, false)) return;
    system().setFooterBtnsEnable(false);
    skipNode_->stopAll();
}

void ThemeBaseViewControl::collectCoins(int type, const Once<>& paid) const
{
    tell(Events::BEHAVIOR_STEP::COLLECT_COINS, {{"collect_type", type}, {"callback", callable(paid)}});
}

void ThemeBaseViewControl::startRollup(const Once<>& onEnd, const Value& options) const
{
    // Copied to leave the caller's options alone; a "callback" among them is replaced by `onEnd`.
    Value data = options.deepCopy();
    data.set("callback", callable(onEnd));
    tell(Events::BEHAVIOR_STEP::BASE_ROLLUP, data);
}
