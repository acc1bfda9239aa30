// What follows the reels: wins, moons, free games, and the wheel.
#include "rules/Slots/WinTiers.h"
#include "src/Event/EventCenter.h"
#include "src/Model/User.h"
#include "src/SlotGameTheme/Managers/SlotBoardManager.h"
#include "src/SlotGameTheme/Managers/SlotSystemManager.h"
#include "src/Themes/GrimvaleOlder/Grimvale_MainControl.h"
#include "src/Themes/GrimvaleOlder/ThemeEvent.h"
#include "src/Themes/GrimvaleScenery/SymbolKeys.h"
#include "src/Themes/GrimvaleScenery/ThemeHost.h"

namespace grimvale {

namespace Events = SlotCommonEvents;

void Grimvale_MainControl::onThemeInfo(const Value& /*ret*/, const Once<>& callFunc)
{
    if (moons_.collected.empty()) return callFunc();
    const SymbolCell& moon = moons_.collected.front();
    free_bonus_list_->collect(board().getCellWorldPos(moon.col, moon.row), moon.key, callFunc);
}

void Grimvale_MainControl::checkShowBigWinEffect(const Value& ret, const Once<>& onEnd)
{
    if (ret["base_win"].number() < WinTiers::kBig * getCurBet()) return onEnd();
    view_->playBigWinEffect();
    laterCallBack(BigWinHowl::kTime, onEnd);
}

/// The moons that bring a feature play, and the board is calm again after three seconds.
void Grimvale_MainControl::playScatterWinAni(const char* sound) const
{
    tell(Events::BEHAVIOR_STEP::SCATTER_POS_LIST, {{"audio_name", sound}, {"callback", callable({})}});
}

void Grimvale_MainControl::playSpecialItemIdleAnim() const
{
    board().resetSymbolAnimation();
}

void Grimvale_MainControl::resetFreeCount(int fg_type)
{
    free_bonus_list_->reset(data_.getCurBetString(), fg_type);
}

// --- The wheel ---

double Grimvale_MainControl::playBonusAnimate(const Value& /*theGameData*/, bool /*isResume*/)
{
    constexpr double kTime = 3;
    system().setFooterBtnsEnable(false);
    board().stopDrawAnimate();
    hideActivitysNode();
    playScatterWinAni("trigger_bell");
    return kTime;
}

void Grimvale_MainControl::dealMusic_ExitBonusGame()
{
    ThemeHost::getInstance().playMusic(showFreeSpinBoard_ ? "free_bgm" : "base_background");
}

void Grimvale_MainControl::overBonusByEndGame(const Value& data)
{
    double win = 0;
    Value jackpots = data["win_jp_temp"] ? data["win_jp_temp"] : data["jp_win"];
    for (const Value& jackpot : jackpots.list()) win += jackpot["jp_win"].number();
    data_.updateTotalWin(win);
    tell(Events::UPDATE_FOOTER_COIN);
    if (showFreeSpinBoard_) return;
    unlockLobbyBtn();
    User::getInstance().addCoins(win);
}

void Grimvale_MainControl::tryJackpotBoostCollectAfterPresentation(const Value& jp_win_data,
                                                                   const Once<Value>& continueCallback) const
{
    Value callback = Value::function([continueCallback](const Value& win) {
        continueCallback(win);
        return Value();
    });
    tell(Events::REQUEST_JACKPOT_BOOST_COLLECT, {{"jp_win_data", jp_win_data}, {"callback", callback}});
}

// --- Free games ---

double Grimvale_MainControl::playFreeSpinItemAnimation(std::string_view enterType)
{
    constexpr double kMoons = 3;
    hideActivitysNode();
    system().setFooterBtnsEnable(false);
    board().stopDrawAnimate();
    if (enterType != "free_spin") {
        playScatterWinAni(enterType.empty() ? "" : "retrigger_bell");
        return enterType.empty() ? 0 : kMoons;
    }
    if (data_.isRewardTheme()) {
        free_->resetFreeNodeShow();
        return 0;
    }
    if (data_.getItemList()[4].placeOf(SymbolKeys::Wheel) > 0) return playTransition("freeSpin");
    playScatterWinAni("trigger_bell");
    laterCallBack(kMoons, [this] { playTransition("freeSpin"); });
    return kMoons + Grimvale_MainView::kIntoFreeGames;
}

void Grimvale_MainControl::changeSpinBoard(std::string_view pType, bool fromTrans)
{
    showFreeSpinBoard_ = pType == "FreeSpin";
    board().stopDrawAnimate();
    Value change{{"pType", pType}, {"otherData", Value::table()}};
    if (fromTrans) change.set("fromTrans", true);
    if (int type = free_->getFreeType()) change["otherData"].set("fgType", type);
    EventCenter::pushEvent(THEME_EVENT::CHANGE_SPIN_BOARD, change);
}

double Grimvale_MainControl::playTransition(std::string_view state)
{
    const ThemeHost& host = ThemeHost::getInstance();
    if (state == "main") {
        host.playSound("TransOutFG_Outro");
        wheel_->showBaseScene();
        free_->hideFreeCounter();
        return view_->setFreeSceneHideState();
    }
    host.playSound("TransIntoFG_Intro");
    free_->playFreeCounterAnimation();
    return showFreeScene(true);
}

double Grimvale_MainControl::showFreeScene(bool isAnimation)
{
    wheel_->showFreeScene(isAnimation, free_->getFreeType());
    return view_->setFreeSceneShowState(isAnimation, free_->getFreeType(), free_->getFreeGame());
}

void Grimvale_MainControl::enterFreeSpin(bool isResume)
{
    changeSpinBoard("FreeSpin");
    ThemeBaseViewControl::enterFreeSpin(isResume);
    if (!isResume) return;
    free_->resetFreeNodeShow();
    free_->dealMusic_PlayFreeSpinLoopMusic();
}

void Grimvale_MainControl::hideFreeSpinNode()
{
    free_->clearFreeFeatureData();
    EventCenter::pushEvent(THEME_EVENT::HIDE_FREE_NODE);
    changeSpinBoard("Normal", true);
    ThemeBaseViewControl::hideFreeSpinNode();
    ThemeHost::getInstance().playMusic("base_background");
}

} // namespace grimvale
