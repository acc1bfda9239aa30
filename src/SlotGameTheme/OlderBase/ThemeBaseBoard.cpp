/*
 * Hands what the reels and the player do on to the theme's control, which theme() looks up on
 * every call. Event handlers unpack the event's data, while the hooks of a spin read the result
 * that slotDataManager holds. The only state kept here is isStopHeard_: onReelFallBottomHandler()
 * sets it as a column lands and getReelStopAudioName() reads it, so the two must run in that order
 * for each column.
 */
#include "src/SlotGameTheme/OlderBase/ThemeBaseBoard.h"

#include "src/SlotGameTheme/OlderBase/ThemeBaseViewControl.h"

namespace Events = SlotCommonEvents;

// Casts to a reference, so a main control of any other class makes this throw instead of giving
// null.
ThemeBaseViewControl& ThemeBaseBoard::theme() const
{
    return dynamic_cast<ThemeBaseViewControl&>(getMainCtl());
}

BaseThemeModule::EventMap ThemeBaseBoard::getExtraEventMap()
{
    using Self = ThemeBaseBoard;
    return {
        on(Events::ON_BET_CHANGE, &Self::onBetChange),
        on(Events::ON_OUT_OF_COINS, &Self::onOutOfCoins),
        on(Events::ON_SYMBOL_ROLLING_UPDATE, &Self::onSymbolRolled),
        on(Events::TOUCH_SPIN_BTN_ENDED, &Self::onSpinButton),
    };
}

void ThemeBaseBoard::onBetChange(const Value& data)
{
    theme().onBetChange(data["bet"].number(slotDataManager.getCurBet()));
}

void ThemeBaseBoard::onOutOfCoins()
{
    theme().refreshNotEnoughMoney();
}

void ThemeBaseBoard::onSymbolRolled(const Value& data)
{
    // Symbols that roll by while no spin is on are not reported.
    if (slotDataManager.isSpinning())
        theme().onSymbolRolled(static_cast<int>(data["col"].integer()),
                               static_cast<int>(data["key"].integer()));
}

void ThemeBaseBoard::onSpinButton()
{
    theme().spinButtonPressed();
}

// --- A spin ---

std::string ThemeBaseBoard::getSpinBackgroundMusic()
{
    return theme().checkIsShowFreeSpinBoard() ? "free_bgm" : "base_background";
}

void ThemeBaseBoard::onSpinStartHandler()
{
    theme().onSpinStart();
}

void ThemeBaseBoard::handleSpinResult(const Value& /*reply*/)
{
    // The reply is ignored in favour of the stored result, which must therefore be in
    // slotDataManager by now.
    Value ret = slotDataManager.getRetData();
    theme().adjustThemeReels(ret);
    theme().genSpecialOtherSymbolState(ret);
}

void ThemeBaseBoard::onStopBoard()
{
    Value ret = slotDataManager.getRetData();
    // The free control takes in the result first, so that stopControl() can already ask it whether
    // free games were won.
    theme().getFreeVCtl().checkStopCtlSpecialFreeData(ret);
    theme().stopControl(ret);
}

double ThemeBaseBoard::specialSpinTime() const
{
    return theme().getSpecialSpinTime(slotDataManager.getRetData()["theme_info"]);
}

bool ThemeBaseBoard::isSpecialSpin() const
{
    return specialSpinTime() > 0;
}

/// The theme plays the sounds itself.
Value ThemeBaseBoard::getSpecialTypeData()
{
    return {{"delay", specialSpinTime()}};
}

ColumnStopConfig ThemeBaseBoard::getSpinColStopAction(const ColumnStopConfig& usual, const Value& theme_info,
                                                      int col)
{
    return theme().getSpinColStopAction(theme_info, col, usual);
}

// --- The reels land ---

bool ThemeBaseBoard::hasReelAnticipation(int col)
{
    return theme().checkSpeedUp(col);
}

std::vector<BaseSlotSymbol*> ThemeBaseBoard::getAnticipationSymbols(int col)
{
    std::vector<BaseSlotSymbol*> cells;
    // Takes only scatters left of the waiting column: for `col` 3, one in column 2 counts, and one
    // in column 3 or 4 does not.
    for (const SymbolCell& place : slotDataManager.getFeatureItemPosList(SYMBOL_TYPE::SCATTER))
        if (place.col < col) cells.push_back(getRetCell(place.col, place.row, true));
    return cells;
}

void ThemeBaseBoard::createReelAnticipationEffect(int col)
{
    theme().playReelNotifyEffect(col);
}

void ThemeBaseBoard::removeReelAnticipationEffect(int col)
{
    theme().stopReelNotifyEffect(col);
}

void ThemeBaseBoard::onReelFallBottomHandler(int col, bool is_fast)
{
    is_fast ? theme().onReelFastFallBottom(col) : theme().onReelFallBottom(col);
    // Kept until the next column lands, which overwrites it.
    isStopHeard_ = theme().checkPlaySymbolNotifyEffect(col, is_fast);
}

std::string ThemeBaseBoard::getReelStopAudioName()
{
    return isStopHeard_ ? "" : SlotBaseBoardManager::getReelStopAudioName();
}

void ThemeBaseBoard::onAllReelStopHandler()
{
    theme().onAllReelStop();
}

void ThemeBaseBoard::finshSpin()
{
    theme().finshSpin();
}
