/*
 * Keeps the state of the free games and drives their counter, popups and music. Replies come in
 * through the two check methods, which store the record and its type in freeGame_ and fgType_;
 * counter, popups and start board read them from there. The popups rewire the events they are
 * given, so that board changes and transitions happen between the player's click and the end of
 * the dialog. clearFreeFeatureData() drops the record when the games are over.
 */
#include "src/Themes/GrimvaleOlder/Grimvale_FreeControl.h"

#include "engine/core/Random.h"
#include "src/SlotGameTheme/Managers/SlotBoardManager.h"
#include "src/SlotGameTheme/Managers/SlotSystemManager.h"
#include "src/Themes/GrimvaleOlder/Grimvale_MainControl.h"
#include "src/Themes/GrimvaleScenery/FreeType.h"
#include "src/Themes/GrimvaleScenery/SymbolKeys.h"
#include "src/Themes/GrimvaleScenery/ThemeHost.h"

namespace grimvale {

namespace {

/// Where wild reels stand when the games begin, by their number.
const std::vector<std::vector<int>> kWildReels[] = {
    {{1}, {2}, {3}, {4}, {5}},
    {{1, 4}, {1, 5}, {2, 4}, {2, 5}, {3, 4}, {3, 5}, {4, 5}},
    {{1, 4, 5}, {2, 4, 5}, {3, 4, 5}},
};

/// The board before the first free spin.
Value startBoard(size_t wildReels)
{
    // Copied because the wild columns are written into it, and the configuration must stay as it
    // is.
    Value board = ThemeHost::getInstance().config("free_init_board").deepCopy();
    // Covers games without wild reels, and any number the table has no row for.
    if (wildReels < 1 || wildReels > std::size(kWildReels)) return board;
    const auto& places = kWildReels[wildReels - 1];
    auto last = static_cast<int64_t>(places.size()) - 1;
    // One of the places is drawn at random. For 2 wild reels there are 7, so the index runs from 0
    // to 6; index 3 gives {2, 5}, and columns 2 and 5 are filled with four wilds each.
    for (int col : places[static_cast<size_t>(Random::shared().whole(0, last))])
        board.set(col, Value::list({SymbolKeys::Wild, SymbolKeys::Wild, SymbolKeys::Wild, SymbolKeys::Wild}));
    return board;
}

} // namespace

Grimvale_FreeControl::Grimvale_FreeControl(Grimvale_MainControl& theme)
    : ThemeBaseFreeControl(theme), theme_(theme), counter_(addScenery<FreeSpinCounter>())
{
}

// --- The server's replies ---

void Grimvale_FreeControl::take(const Value& freeGame)
{
    freeGame_ = freeGame;
    fgType_ = freeTypeOf(freeGame);
}

void Grimvale_FreeControl::checkDealSpecialFreeData(const Value& reply)
{
    Value game = reply["free_game"];
    if (!game) return;
    take(game);
    Value left = game["free_spins"];
    // The start popup is due only while no spin has been played: 10 left of 10 asks for it, 7 left
    // of 10 is a game to resume without it.
    needStartPop_ =
        !data().isRewardTheme() && left.isNumber() && left.number() >= 0 && left == game["free_spin_total"];
}

void Grimvale_FreeControl::checkStopCtlSpecialFreeData(const Value& reply)
{
    if (!reply["free_spins"] || !reply["free_game"]) return;
    // Games won during free games keep the type and record that are already running.
    if (!theme_.checkIsShowFreeSpinBoard()) take(reply["free_game"]);
    isWinNormalFree_ = true;
}

void Grimvale_FreeControl::onSpinStartFree()
{
    isWinNormalFree_ = false;
    counter_->refershFreeLabelsCount(data().getFreeSpinLeftTimes(), data().getFreeSpinTotal());
    counter_->fitLabels(data().getFreeSpinTotal(), fgType_);
}

void Grimvale_FreeControl::clearFreeFeatureData()
{
    isWinNormalFree_ = false;
    fgType_ = 0;
    freeGame_ = {};
}

// --- The counter ---

void Grimvale_FreeControl::updateImageAndFontByFgType(bool prepareForEntrance)
{
    int total = data().getFreeSpinTotal();
    // The type's looks go on first, then the numbers, and the labels are fitted last.
    counter_->updateImageAndFontByFgType(fgType_, prepareForEntrance);
    counter_->refershFreeLabelsCount(data().getFreeSpinLeftTimes(), total);
    counter_->fitLabels(total, fgType_);
}

void Grimvale_FreeControl::playFreeCounterAnimation()
{
    updateImageAndFontByFgType(true);
    counter_->setFreeSceneShowState(true);
}

void Grimvale_FreeControl::resetFreeNodeShow()
{
    // While the start popup is still due, the free scene must not appear ahead of it.
    if (needStartPop_) return;
    updateImageAndFontByFgType(false);
    counter_->setFreeSceneShowState(false);
    theme_.showFreeScene(false);
}

// --- Popups ---

void Grimvale_FreeControl::playStartFreeSpinDialog(ThemePopup popupData)
{
    constexpr double kPause = 0.5;
    constexpr int kBoosted = 5; // popups 6 to 10 belong to the booster
    // Taking end_event out of the popup keeps the dialog from firing it; it follows half a second
    // after the click, once the start board is laid out.
    auto begin = [this, clicked = popupData.click_event, change = popupData.changeLayer_event,
                  end = std::exchange(popupData.end_event, {})] {
        needStartPop_ = false;
        clicked();
        change();
        theme_.board().resetBoardCellsByItemList(startBoard(freeGame_["wild_reels"].integer()));
        theme_.laterCallBack(kPause, [end] { end(); });
    };
    popupData.click_event = begin;
    // Type 3 opens "d_free3", or "d_free8" when the record is flagged for the booster.
    int popup = fgType_ + (data().getGMFlag("free", freeGame_) == 1 ? kBoosted : 0);
    theme_.showThemeDialog(popupData, "d_free" + std::to_string(popup));
}

void Grimvale_FreeControl::playMoreFreeSpinDialog(ThemePopup popupData)
{
    theme_.board().stopDrawAnimate();
    // The type is captured by value, so the popup does not depend on this object when it is
    // dressed.
    popupData.dress = [type = fgType_](Node& popup) { dressMoreFreeGames(popup, type); };
    theme_.showThemeDialog(popupData, "d_free_more");
}

void Grimvale_FreeControl::playCollectFreeSpinDialog(ThemePopup popupData)
{
    constexpr double kPause = 0.5, kSlide = 0.3;
    constexpr Vec2 kBelow(0, -500);
    theme_.board().stopDrawAnimate();
    popupData.numbers.set("roll_time", 0.1);
    popupData.enter_event = [this] {
        theme_.system().setFooterBtnsEnable(false);
        ThemeHost::getInstance().playSound("fg_dialog_collect");
        theme_.resetFreeCount(fgType_);
    };
    popupData.click_event = [this, clicked = popupData.click_event,
                             end = std::exchange(popupData.end_event, {})] {
        clicked();
        // The end waits for the transition to play out and for half a second more: after one of 2
        // seconds, it comes at 2.5.
        theme_.laterCallBack(theme_.playTransition("main") + kPause, [end] { end(); });
    };
    popupData.dress = [coins = popupData.numbers["win_coins"].number()](Node& popup) {
        dressFreeGamesEnd(popup, coins);
        // The popup starts 500 below its place and slides up to it in 0.3 seconds.
        popup.setPosition(kBelow);
        popup.run(moveTo(kSlide, {}));
    };
    theme_.showThemeDialog(popupData, "d_free_collect");
}

// --- Music ---

void Grimvale_FreeControl::dealMusic_PlayFreeSpinLoopMusic() const
{
    ThemeHost::getInstance().playMusic("free_bgm");
}

void Grimvale_FreeControl::dealMusic_PlayFSEnterMusic()
{
    const ThemeHost& host = ThemeHost::getInstance();
    // The closing sound of the wheel may still ring when its prize was these games.
    host.stopSound("WheelBonusMusicTerm");
    host.playMusic("free_trigger_bgm");
}

void Grimvale_FreeControl::dealMusic_PlayFSEnterClickMusic()
{
    // Ends the trigger music before the loop takes over.
    ThemeHost::getInstance().stopMusic();
    dealMusic_PlayFreeSpinLoopMusic();
}

void Grimvale_FreeControl::dealMusic_PlayFSMoreMusic()
{
    ThemeHost::getInstance().playSound("fg_dialog_more");
}

void Grimvale_FreeControl::dealMusic_PlayFSCollectClickMusic()
{
    const ThemeHost& host = ThemeHost::getInstance();
    host.stopMusic();
    host.playSound("FreeGamesMusicTerm");
}

} // namespace grimvale
