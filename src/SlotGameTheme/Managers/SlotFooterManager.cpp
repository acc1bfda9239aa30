/*
 * Turns events of the spin flow into calls on the ThemeFooter. At first just SET_FOOTER and
 * ENABLE_AUTO are registered; the other handlers follow when a footer arrives, which is why they
 * use `footer_` without a check. Auto spin, spin state and win totals live in slotDataManager and
 * are shared with other modules. This class keeps for itself whether it has locked the buttons and
 * whether the max-bet tip is done.
 */
#include "src/SlotGameTheme/Managers/SlotFooterManager.h"

#include "src/HControllers/Jukebox.h"

namespace Events = SlotCommonEvents;

namespace {

constexpr int kHoldTag = 1002;

} // namespace

BaseThemeModule::EventMap SlotFooterManager::getBaseEventMap()
{
    // ENABLE_AUTO belongs here and not in the footer's map because enableAuto also works without a
    // footer: it then changes only the spin data.
    return {
        on(Events::SET_FOOTER, &SlotFooterManager::setFooter),
        on(Events::ENABLE_AUTO, &SlotFooterManager::enableAuto),
    };
}

BaseThemeModule::EventMap SlotFooterManager::getFooterEventMap()
{
    using Self = SlotFooterManager;
    namespace Step = Events::BEHAVIOR_STEP;
    constexpr int kAfterRequest = 9000; // the request counts the free spin
    return {
        on(Events::ON_ENTER_THEME, &Self::onEnterTheme),
        on(Events::ENTER_THEME_PROCESS::DISABLE_THEME_BUTTONS, &Self::onDisableThemeButtons),
        on(Events::FINISH_ENTER_THEME_NORMAL, &Self::onFinishEnterThemeNormal),
        on(Events::TOUCH_SPIN_CHECK_DEAL_AUTO_SPIN, &Self::touchSpinCheckDealAutoSpin),
        on(Events::TOUCH_SPIN_BTN_BEGAN, &Self::touchSpinBtnBegan),
        on(Events::TOUCH_SPIN_BTN_ENDED, &Self::endHold),
        on(Events::TOUCH_SPIN_BTN_CANCELED, &Self::endHold),
        on(Events::START_SPIN, &Self::onStartSpin, kAfterRequest),
        on(Events::ALLOW_FAST_STOP, &Self::onAllowFastStop),
        on(Events::ON_ALL_REEL_STOP, &Self::onAllReelStop),
        on(Events::ON_FAST_STOP, &Self::onFastStop),
        on(Events::ON_OUT_OF_COINS, &Self::onOutOfCoins),
        on(Events::FOOTER_COPY_SPIN_BTN_EVENT, &Self::onCopySpinBtnEvent),
        on(Events::ENTER_FREESPIN_BOARD, &Self::updateFreeSpinNode),
        on(Events::EXIT_FREESPIN_BOARD, &Self::onExitFreespinBoard),
        on(Events::UPDATE_FOOTER_COIN, &Self::updateFooterCoin),
        on(Events::RECONNECT::INIT_RECONNECT_VIEW, &Self::onInitReconnectView),
        on(Step::BASE_ROLLUP, &Self::onBaseRollup),
        on(Step::MAIN_FINISH, &Self::onMainFinish),
        on(Step::ROLL_TO_FOOTER_AFTER_FREE, &Self::onRollToFooterAfterFree),
        on(Step::ENABLE_FREE_COLLECT_STATE, &Self::onEnableFreeCollectState),
    };
}

void SlotFooterManager::setFooter(const Value& data)
{
    footer_ = data["footer"].object<ThemeFooter>();
    // A null footer gets an empty map, so no handler that relies on footer_ is registered for it.
    registerEventMap(footer_ ? getFooterEventMap() : EventMap(), "footer");
}

void SlotFooterManager::onDestroy()
{
    // The hold sequence runs on the footer and keeps a reference to slotDataManager, so it must
    // not go on after this manager has ended.
    endHold();
}

// --- Entering ---

void SlotFooterManager::onEnterTheme()
{
    footer_->changeLabelDescription("notFS_notWin");
    footer_->changeNormalLayout(); // free games that go on change it again when their board is there
}

void SlotFooterManager::setFooterBtnsEnable(bool enable)
{
    // Remembered for onMainFinish, which lifts the lock. The two calls below take opposite senses:
    // setSpinButtonState gets true for locked, enableOtherBtns true for unlocked.
    isLocked_ = !enable;
    footer_->setSpinButtonState(!enable);
    footer_->enableOtherBtns(enable);
}

void SlotFooterManager::onFinishEnterThemeNormal()
{
    setFooterBtnsEnable(true);
    showMaxTipFirst();
}

void SlotFooterManager::onInitReconnectView()
{
    updateFooterCoin();
    // The buttons stay locked after a reconnect until a spin finishes outside free games, or
    // another event here unlocks them.
    setFooterBtnsEnable(false);
}

// --- The spin button is held ---

void SlotFooterManager::touchSpinBtnBegan()
{
    constexpr double kCharge = 0.15, kOpen = 1.3, kHide = 0.3;
    if (!footer_->canToAutoSpin() || slotDataManager.isSpinOrFeatureState()) return;
    // The lambdas hold the footer and not `this`, since the footer is what runs them.
    auto charge = [footer = footer_] {
        footer->playSpinChargeSpine();
        Jukebox::playMusic("12_Autospin");
    };
    auto open = [footer = footer_, &data = slotDataManager] {
        // Asked again because more than a second has passed since the touch began, and a spin or
        // feature may have started meanwhile.
        if (!data.isSpinOrFeatureState()) footer->displayAutoplayInterface(true);
    };
    auto hide = [footer = footer_] { footer->hideSpinChargeSpine(); };
    // Counted from the touch, the charge effect starts at 0.15 s, the auto spin choice opens at
    // 1.45 s and the effect is hidden at 1.75 s. A tap shorter than 0.15 s is stopped by endHold
    // before anything shows. The tag lets endHold find the sequence.
    footer_->run(sequence(delay(kCharge), call(charge), delay(kOpen), call(open), delay(kHide), call(hide)),
                 kHoldTag);
}

void SlotFooterManager::endHold()
{
    // Several paths lead here, among them onDestroy, which may come without a footer. When no hold
    // is running there is nothing to hide either.
    if (!footer_ || !footer_->isActing(kHoldTag)) return;
    footer_->stop(kHoldTag);
    footer_->hideSpinChargeSpine();
}

void SlotFooterManager::touchSpinCheckDealAutoSpin(const Value& data)
{
    endHold();
    // While auto spin runs, a touch of the spin button means stop and not another spin.
    if (data["auto_spin"].boolean()) enableAuto({{"enable", false}});
}

void SlotFooterManager::enableAuto(const Value& data)
{
    bool isOn = data["enable"].boolean();
    slotDataManager.setAutoSpin(isOn);
    bool isPlaying = slotDataManager.isSpinProcessing() || slotDataManager.getFreeGameState() ||
                     slotDataManager.getBonusGameState();
    // Left set, the state would make touchSpinBtnBegan refuse every hold. During a spin, free game
    // or bonus it is still in use and stays untouched.
    if (!isOn && !isPlaying && slotDataManager.isSpinOrFeatureState())
        slotDataManager.changeSpinOrFeatureState(false); // between two spins auto spin keeps it
    if (footer_) footer_->enableAuto(isOn);
}

void SlotFooterManager::pauseAutoSpin()
{
    if (!slotDataManager.isAutoSpin()) return;
    // Marked only if auto spin was really on, so recoverAutoSpin won't switch on what the player
    // had off. A second pause returns above and keeps the mark.
    slotDataManager.setAutoRecoverState(true);
    enableAuto({{"enable", false}});
}

void SlotFooterManager::recoverAutoSpin()
{
    if (!slotDataManager.isAutoRecoverState()) return;
    slotDataManager.setAutoRecoverState(false);
    enableAuto({{"enable", true}, {"recover", true}});
}

// --- A spin ---

void SlotFooterManager::onStartSpin()
{
    footer_->onSpinStart();
    // The label takes the remaining count from slotDataManager, so this handler has to run after
    // the request has changed it.
    if (slotDataManager.getFreeGameState()) updateFreeSpinNode();
}

/// A tap that was meant to stop fast reels would begin the next spin.
void SlotFooterManager::onCopySpinBtnEvent()
{
    if (!slotDataManager.G_THEME_FAST_TAG()) footer_->copySpinBtnEvent();
}

void SlotFooterManager::onMainFinish()
{
    // During free games the lock is kept from spin to spin. A lock made with lockThemeFooter
    // doesn't set isLocked_, so by itself it isn't lifted here; the theme has to call
    // unlockThemeFooter.
    if (isLocked_ && !slotDataManager.getFreeGameState()) setFooterBtnsEnable(true);
    footer_->onFinishSpin();
    showMaxTipFirst();
}

void SlotFooterManager::showMaxTipFirst()
{
    // The order of the two conditions matters: a call during the entrance returns before the
    // exchange and doesn't use up the one chance. The first call after it does, even if the bet
    // turns out not to be the maximum.
    if (slotDataManager.getInEnterThemeProcess() || std::exchange(isMaxTipDone_, true)) return;
    if (slotDataManager.checkIsMaxBetNew()) footer_->showMaxTip();
}

// --- Free games ---

void SlotFooterManager::updateFreeSpinNode()
{
    footer_->changeFreeSpinLayout();
    setFreeSpinLabel(slotDataManager.getFreeSpinLeftTimes(), slotDataManager.getFreeSpinTotal());
}

void SlotFooterManager::setFreeSpinLabel(int count, int sumCount, const std::string& customDisplay)
{
    footer_->setFreeSpinLabel(count, sumCount, customDisplay);
}

// --- The win counts up ---

void SlotFooterManager::onBaseRollup(const Value& data)
{
    // Only the part not shown yet is counted up: with 200 shown and a total of 500, the footer
    // runs from 200 by 300. If nothing is left, the callback is called at once so that the waiting
    // step can go on.
    double shown = slotDataManager.getCurrentWin(), delta = slotDataManager.getTotalWin() - shown;
    if (delta > 0) return startRollup(delta, shown, data["callback"], {}, data);
    data["callback"]();
}

void SlotFooterManager::onRollToFooterAfterFree(const Value& data)
{
    // Unlike the base rollup, this counts the whole total from 0, whatever the footer has shown
    // before.
    startRollup(slotDataManager.getTotalWin(), 0, data["callback"]);
}

void SlotFooterManager::startRollup(double delta_win, double current_win, const Value& callback,
                                    std::optional<double> totalBet, const Value& extend)
{
    slotDataManager.updateCurrentWin(delta_win);
    // Changes go into a copy, so the caller's table keeps its callback. In the copy it is emptied
    // because the footer gets it as an argument of its own.
    Value how = extend.isTable() ? extend.deepCopy() : Value::table();
    how.set("callback", {});
    how.set("roll_up_fortune_chest", !slotDataManager.getFreeGameState());
    footer_->setWinCoinsEffect(
        delta_win, current_win, totalBet.value_or(slotDataManager.getCurBet()), [callback] { callback(); },
        how);
}
