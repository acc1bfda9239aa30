/*
 * Runs a board's spin from the tap to the steps that follow it. A tap, auto spin or a granted
 * result leads to spin(), which prepares the state, dispatches START_SPIN and sets the columns
 * turning; the reply arrives as ON_SPIN_RESULT and goes to stop_. The reels report back column by
 * column, and onAllReelStop() hands over to the step list, whose events come back to handlers here
 * that must call the `callback` they get for the list to go on. Two flags in slotDataManager,
 * spinning and spin processing, keep a second spin from starting in between.
 */
#include "src/SlotGameTheme/Managers/SlotBoardManager.h"

#include "engine/core/Log.h"
#include "engine/core/Random.h"
#include "src/Common/RunningTheme.h"
#include "src/Event/EventCenter.h"
#include "src/Event/EventNames.h"
#include "src/UI/CreatorUI/MRControllerBase.h"

namespace Events = SlotCommonEvents;
namespace App = EVENTNAMES;

#include <algorithm>

namespace {

// Shared by the pause before an automatic spin and the retry beneath a dialog, so that spin() can
// cancel whichever is pending.
constexpr int AUTO_SPIN_ACTION_TAG = 1000;

/// A tap may come in the very frame in which a dialog opens: nothing spins beneath it.
bool isThemePaused()
{
    // Without a running theme nothing counts as paused.
    auto theme = RunningTheme::get();
    return theme && theme->isPaused();
}

} // namespace

SlotBoardManager::SlotBoardManager(BaseSlotControl& mainCtl)
    : SlotBoard(mainCtl), anticipation_(*this), stop_(*this), wins_(*this)
{
}

// --- The board ---

void SlotBoardManager::onInit()
{
    // The order matters: the reels must exist before strips are set, the strips before cells are
    // filled from them, and the welcome board comes last because it may leave cells as they are.
    Node* node = slotUIManager.getThemeNode(getBoardNodePath());
    if (!node) throw std::runtime_error("the theme has no " + getBoardNodePath());
    boardNode_ = *node;
    Value boardConfig = nodeConfig(boardNode(), "slotBoardConfig");
    reel_config_ = slotDataManager.getReelConfig()["board_list"][getBoardType()];
    spinConfig_ = ReelSpinConfig::read(nodeConfig(boardNode(), "reelSpinConfig"));
    BaseSlotReel::make(*this, boardConfig, boardNode(), slotUIManager.art()).Active();
    int z = 0;
    // The layers get z 100, 200, 300 and 400 in this order, which puts the frames on top.
    for (Handle<Node>* layer : {&bonusNode, &symbolWinNode, &bonusWinNode, &winFramesNode})
        *layer = boardNode().add(std::make_shared<Node>(), z += 100);
    if (boardConfig["spinBtn"]) makeSpinButton(boardConfig["spinBtn"].text());
    resetCurrentReels(reel_config_["theme_reels"]);
    resetBoardCellsByCurrentReels();
    setWelcomeItemList();
}

void SlotBoardManager::makeSpinButton(const std::string& path)
{
    // The button starts nothing itself. A touch that begins and ends on it while the board is
    // active is passed on as an event.
    spinBtn_ = boardNode().need(path);
    spinBtn_->setTouch({.began =
                            [this](const Touch& touch) {
                                return spinBtn_->containsWorld(touch.position) && isSpinBoardActivated();
                            },
                        .ended =
                            [this](const Touch& touch) {
                                if (spinBtn_->containsWorld(touch.position))
                                    dispatchEvent(Events::FOOTER_COPY_SPIN_BTN_EVENT);
                            }});
}

void SlotBoardManager::onDestroy()
{
    // Ends what may still be running for this board; the touch callbacks are cleared because they
    // capture `this`.
    stop_.end();
    if (symbolWinNode) symbolWinNode->stopAll();
    if (spinBtn_) spinBtn_->clearTouch();
}

SlotBehaviorManager* SlotBoardManager::steps() const
{
    // Also null when the board's behavior is of another kind, so every caller has to check.
    return dynamic_cast<SlotBehaviorManager*>(boardBehavior());
}

void SlotBoardManager::setBoardActive(bool active)
{
    // isActive_ starts out empty, so even a first call with false goes through and hides the
    // board.
    if (isActive_ == active) return;
    isActive_ = active;
    // Only while active does the board hear the spin events, which keeps the other boards of a
    // theme from answering the same tap or result.
    if (active)
        registerEventMap(getActiveEventMap(), "active_board");
    else
        unregisterEventGroup("active_board");
    if (steps()) steps()->activateBehaviorTree(active);
    boardNode().setVisible(active);
}

BaseThemeModule::EventMap SlotBoardManager::getActiveEventMap()
{
    using Self = SlotBoardManager;
    namespace Step = Events::BEHAVIOR_STEP;
    // A refused spin goes the same way to stopWhenFree() as a result does, but without
    // handleSpinResult().
    return mergeEventMap(
        {
            on(Events::ENABLE_AUTO, &Self::onEnableAuto),
            on(Events::TOUCH_SPIN_BTN_ENDED, &Self::touchSpinBtnEnded),
            on(Events::ON_SPIN_RESULT, &Self::onSpinResult),
            on(Events::ON_SPIN_REFUSED, &Self::stopWhenFree),
            on(Step::WIN_POS_LIST, &Self::onWinPosListStep),
            on(Step::MAIN_FINISH, &Self::onMainFinish),
            on(Step::AUTO_SPIN, &Self::checkAutoSpin),
            on(Step::STOP_DRAW_ANIMATION, &Self::stopDrawAnimate),
            on(Step::SCATTER_POS_LIST, &Self::onScatterPosListStep),
            on(Step::RESET_SYMBOL_ANIMATION, &Self::onResetSymbolAnimationStep),
            on(Events::FINISH_ENTER_THEME_RECONNECT, &Self::onFinishEnterThemeReconnect),
            on(Events::RECONNECT::SET_BEHAVIOR_STEP, &Self::onSetBehaviorStep),
            on(Events::ON_OOC_SPIN, &Self::onOOCSpin),
        },
        getExtraActiveEventMap());
}

// --- What it shows ---

Vec2 SlotBoardManager::getCenterWorldPos() const
{
    return boardNode().worldCenter();
}

/// On the top row: auto spin shows the win below, and themes have their counters above. It hides a symbol
/// that has won only when all of that row have.
Vec2 SlotBoardManager::takePrizePlace()
{
    static constexpr int kFromMiddle[] = {0, 2, -2, 1, -1}; // they are larger than symbols
    constexpr int kPlaces = std::ssize(kFromMiddle);
    // Each call moves on to the next place. On five columns the order is 3, 5, 1, 4, 2, and the
    // sixth prize is back at 3. On three columns the offsets of 2 are clamped to the edges: 2, 3,
    // 1, 3, 1.
    auto nextColumn = [this, columns = spinLayer->columnCount()] {
        return std::clamp((columns + 1) / 2 + kFromMiddle[prizes_++ % kPlaces], 1, columns);
    };
    const auto& won = slotDataManager.getWinPosList();
    int col = nextColumn();
    // Skips columns whose top symbol has won: if column 3 has, the first prize goes to 5. The
    // count limits the search to one full round, after which it is back at its first choice.
    // Skipped places are used up for later prizes as well.
    for (int left = kPlaces; left > 0 && std::ranges::count(won, BoardCell{col, 1}); --left)
        col = nextColumn();
    const BaseSlotCol& column = *spinLayer->spins(col);
    // getCellPos() is relative to the node that holds the cells, so a cell's parent does the
    // conversion.
    return column.cell(0).parent()->toWorld(column.getCellPos(1));
}

BaseSlotSymbol* SlotBoardManager::getRetCell(int col, int row, bool on_normal_damp) const
{
    BaseSlotCol* column = spinLayer ? spinLayer->spins(col) : nullptr;
    return column ? column->getRetCell(row, on_normal_damp) : nullptr;
}

Vec2 SlotBoardManager::getCellWorldPos(int col, int row) const
{
    // A place outside the board yields its center, so effects still have somewhere to go.
    BaseSlotSymbol* cell = getRetCell(col, row);
    return cell ? cell->worldCenter() : getCenterWorldPos();
}

void SlotBoardManager::resetBoardCellsByItemList(const Value& item_list)
{
    for (int col = 1; col <= spinLayer->columnCount(); ++col)
        for (int row = 1; row <= spinLayer->spins(col)->rows(); ++row)
            if (Value key = item_list[col][row])
                getRetCell(col, row)->updateSymbolView(static_cast<int>(key.integer()), col);
    spinLayer->refreshCellsZOrder();
}

void SlotBoardManager::resetBoardCellsByCurrentReels()
{
    for (int col = 1; col <= spinLayer->columnCount(); ++col) {
        BaseSlotCol& column = *spinLayer->spins(col);
        // Goes over all cells of the column, not just the rows of a result, and takes a new key
        // from the strip for each.
        for (const auto& cell : column.getCells()) cell->updateSymbolView(column.getNextSprite(), col);
    }
    spinLayer->refreshCellsZOrder();
}

void SlotBoardManager::resetCurrentReels(const Value& reels)
{
    spinLayer->resetFakeReel(reels);
}

void SlotBoardManager::setWelcomeItemList()
{
    Value boards = reel_config_["welcome_board"];
    // Without welcome boards the symbols from the strips stay.
    if (boards.length() == 0) return;
    auto last = static_cast<int64_t>(boards.length());
    // One of the boards at random, counted from 1.
    resetBoardCellsByItemList(boards[static_cast<double>(Random::shared().whole(1, last))]);
}

/// The keys on the board, by column and row.
Value SlotBoardManager::shownItemList() const
{
    // Columns and rows are added in order, which gives the layout that resetBoardCellsByItemList()
    // reads.
    Value grid = Value::table();
    for (int col = 1; col <= spinLayer->columnCount(); ++col) {
        Value column = Value::table();
        for (int row = 1; row <= spinLayer->spins(col)->rows(); ++row)
            column.add(getRetCell(col, row)->key());
        grid.add(column);
    }
    return grid;
}

// --- A spin starts ---

void SlotBoardManager::touchSpinBtnEnded()
{
    // One button, two meanings: it starts a spin when the reels rest and asks for a fast stop
    // while they turn. Once they have stopped but the steps still run, toSpin() turns the tap
    // down.
    if (!slotDataManager.isSpinning()) return toSpin();
    if (!slotDataManager.getIsProcessing()) stop_.fastStop(true);
}

void SlotBoardManager::onEnableAuto(const Value& data)
{
    // Switching auto spin off needs nothing here, since checkAutoSpin() asks for the state after
    // each spin.
    if (data["enable"].boolean() && !data["recover"].boolean()) spinByItself();
}

void SlotBoardManager::onOOCSpin(const Value& spin_res)
{
    if (spin_res.empty()) return;
    // Holds back taps and automatic spins during the delay, so that none of them gets ahead of the
    // granted one.
    isGrantedSpinDue_ = true;
    delayCallBack(0.5, [this, spin_res] {
        // Cleared before the check, so that a granted spin that is dropped does not block later
        // taps.
        isGrantedSpinDue_ = false;
        if (!slotDataManager.isSpinning() && !slotDataManager.isSpinProcessing()) spin(spin_res);
    });
}

void SlotBoardManager::toSpin()
{
    // The common gate for taps and automatic spins. The granted spin calls spin() directly and
    // checks the two spin flags itself.
    if (!isSpinBoardActivated() || slotDataManager.isSpinning() || slotDataManager.isSpinProcessing()) return;
    if (!isThemePaused() && !isGrantedSpinDue_) spin();
}

/// Begins or goes on with auto spin or free games. Whoever stops auto spin between two spins still gets the
/// one that is due, but not from beneath a dialog.
void SlotBoardManager::spinByItself()
{
    if (!isThemePaused()) return toSpin();
    // Runs after a delay of 0 and calls spinByItself() again, so the check repeats until the
    // dialog is gone. If auto spin and free games have both ended meanwhile, the kept callback
    // releases the step list instead.
    auto resumed = [this] {
        bool goesOn = slotDataManager.isAutoSpin() || slotDataManager.hasFreeSpinLeftTimes();
        goesOn ? spinByItself() : void(autoSpinCallback_());
    };
    delayCallBack(0, resumed, AUTO_SPIN_ACTION_TAG);
}

void SlotBoardManager::spin(const Value& ooc_spin_res)
{
    // Checked before any state changes, so a refusal leaves nothing to undo.
    if (!slotDataManager.checkCoinsCanSpin(ooc_spin_res.exists()))
        return dispatchEvent(Events::ON_OUT_OF_COINS);
    // A spin that starts another way replaces the automatic one that is waiting; otherwise that
    // one would fire later.
    slotUIManager.cancelDelayCallBack(AUTO_SPIN_ACTION_TAG);
    slotDataManager.onSpinStart();
    stop_.onSpinStart();
    // Set before the event and onSpinStartHandler(), so a board that clears it there has its way
    // for this spin.
    canFastStop = true;
    // The first prize of each spin is again placed at the middle.
    prizes_ = 0;
    resetCurrentReels(reel_config_["theme_reels"]);
    dispatchEvent(Events::START_SPIN, {{"ooc_spin_res", ooc_spin_res}, {"board_type", getBoardType()}});
    stopDrawAnimate();
    slotAudioManager.playBackgroundMusic(getSpinBackgroundMusic());
    slotAudioManager.playMusicByName("reel_start");
    // The listeners and the theme's hook are guarded separately, ahead of the call that turns the
    // reels.
    errors::guard("listeners of a spin", [] { EventCenter::pushEvent(App::THEME::SPIN_START); });
    errors::guard("onSpinStartHandler", [this] { onSpinStartHandler(); });
    spinBoard();
}

void SlotBoardManager::spinBoard()
{
    double speed = ReelSpinConfig::speedFactor();
    std::vector<std::pair<int, ColumnSpinConfig>> orders;
    for (int col = 1; col <= spinLayer->columnCount(); ++col) {
        // Each column gets a record of its own, so what the hook changes for one does not carry
        // over to the next.
        ColumnSpinConfig action = spinConfig_.start(speed);
        getSpinColStartActionSpecial(action, col);
        orders.push_back({col, action});
    }
    spinLayer->spin(orders);
}

// --- The result is there ---

void SlotBoardManager::onSpinResult(const Value& reply)
{
    errors::guard("handleSpinResult", [&] { handleSpinResult(reply); });
    stopWhenFree();
}

bool SlotBoardManager::isSpecialSpin() const
{
    // During auto spin the reels keep their usual time, even for this type.
    return slotDataManager.getSpecialType() == 1 && !slotDataManager.isAutoSpin();
}

Value SlotBoardManager::getSpecialTypeData()
{
    return {{"delay", 3}, {"start_audio", "special_type"}, {"stop_audio", "special_type_term"}};
}

double SlotBoardManager::getReelAnticipationDelay(int /*col*/)
{
    // The board's configuration goes first, then the common extra time. Here it is the same for
    // every column.
    return reel_config_["anticipation_delay"].number(spinConfig_.extraReelTime);
}

// --- The reels tell ---

void SlotBoardManager::onSymbolRollingUpdate(int key, int col)
{
    dispatchEvent(Events::ON_SYMBOL_ROLLING_UPDATE,
                  {{"key", key}, {"col", col}, {"board_type", getBoardType()}});
}

void SlotBoardManager::onReelFallBottom(int col, bool is_fast)
{
    for (const auto& cell : spinLayer->spins(col)->getCells()) cell->checkHideTail();
    // The hook comes before the anticipation, so that what a theme counts on this column is known
    // when the next one is considered.
    errors::guard("onReelFallBottomHandler", [&] { onReelFallBottomHandler(col, is_fast); });
    anticipation_.stopReelAnticipation(col);
    // Suspense moves along with the stops: when column 3 lands, it ends there and may begin on
    // column 4. A fast stop starts none.
    if (!is_fast) anticipation_.startReelAnticipation(col + 1);
    dispatchEvent(Events::ON_REEL_STOP, {{"col", col}, {"is_fast", is_fast}, {"board_type", getBoardType()}});
    slotAudioManager.playMusicByName(getReelStopAudioName()); // once, when columns land in one frame
}

void SlotBoardManager::onReelStop(int col)
{
    // The symbols are raised before the hook runs, so animations that a theme starts there play
    // above the reels.
    for (const auto& cell : spinLayer->spins(col)->getCells()) cell->elevateSymbolSpine(*bonusNode);
    errors::guard("onReelStopHandler", [&] { onReelStopHandler(col); });
}

void SlotBoardManager::onAllReelStop()
{
    anticipation_.clearAnticipation();
    stop_.end();
    // From here on a tap no longer means a fast stop. The flag is cleared before the hook and the
    // listeners run, and the step list starts last, when they are through.
    slotDataManager.setSpinning(false);
    errors::guard("onAllReelStopHandler", [this] { onAllReelStopHandler(); });
    dispatchEvent(Events::ON_ALL_REEL_STOP);
    if (steps()) steps()->onAllReelStop();
}

// --- Steps after a spin ---

void SlotBoardManager::onWinPosListStep(const Value& data)
{
    // The list goes on at once, while the display of wins keeps running until stopDrawAnimate(),
    // which the next spin calls at the latest.
    wins_.start();
    data["callback"]();
}

void SlotBoardManager::onScatterPosListStep(const Value& data)
{
    // Here, unlike with the line wins, the callback is handed over, and the list waits until the
    // display calls it.
    wins_.showScatters(data, [callback = data["callback"]] { callback(); });
}

void SlotBoardManager::resetSymbolAnimation(SYMBOL_TYPE type, SYMBOL_STATE_CONFIG state)
{
    for (int col = 1; col <= spinLayer->columnCount(); ++col)
        for (int row = 1; row <= spinLayer->spins(col)->rows(); ++row)
            getRetCell(col, row)->resetSymbolAnimationByType(type, state);
}

void SlotBoardManager::onMainFinish(const Value& data)
{
    constexpr double kFade = 1, kUntilFade = 5; // seconds
    EventCenter::pushEvent(App::THEME::FINISH_ACTIONS);
    slotAudioManager.dealMusic_FadeLoopMusic(kFade, 1, 0, kUntilFade);
    EventCenter::pushEvent(App::THEME::FINISH_SPIN);
    // The theme's hook runs before the callback, because that may start the next step right away.
    finshSpin();
    data["callback"]();
}

void SlotBoardManager::checkAutoSpin(const Value& data)
{
    constexpr double kPause = 0.4, kPauseAfterWin = 0.8;
    // With nothing left to spin by itself, the list goes straight on to its next step.
    if (!slotDataManager.isAutoSpin() && !slotDataManager.hasFreeSpinLeftTimes()) {
        data["callback"]();
        return;
    }
    // Kept instead of called, which holds the list here. spinByItself() needs it if spinning ends
    // beneath a dialog.
    autoSpinCallback_ = data["callback"];
    bool hasWon = slotDataManager.getRetData()["total_win"].number() > 0;
    auto next = [this] {
        // Must come before spinByItself(), since toSpin() refuses while the flag is set. Clearing
        // it only after the pause also keeps taps from spinning during the pause.
        slotDataManager.setSpinProcessing(false);
        spinByItself();
    };
    // The next spin comes after 0.8 if the last one won anything, otherwise after 0.4.
    delayCallBack(hasWon ? kPauseAfterWin : kPause, next, AUTO_SPIN_ACTION_TAG);
}

// --- A feature goes on that the player left ---

void SlotBoardManager::onSetBehaviorStep(const Value& data)
{
    if (!steps()) return;
    // Paused first, since the step may finish at once and would take the list further before the
    // theme is ready. onFinishEnterThemeReconnect() lets it go on.
    steps()->pauseBehaviorTree();
    steps()->switchProcessTo(data["behavior_step"].text());
}

void SlotBoardManager::onFinishEnterThemeReconnect()
{
    if (steps()) steps()->resumeBehaviorTree();
}

// --- Looks that a theme may change ---

void SlotBoardManager::playCellRoundEffect(Vec2 cellPos, int /*key*/, int col, int row, int /*lineIndex*/)
{
    // A theme without this animation shows no frame.
    if (!slotDataManager.getResourceConfig()["spine_list"]["win_line"]) return;
    slotUIManager.art()->addSpineAnimation({.key = "win_line",
                                            .parent = winFramesNode.get(),
                                            .pos = cellPos,
                                            .zOrder = col * 10 + row,
                                            .animation = "animation"});
}
