/*
 * Runs the theme on the older base, from loading through each spin. It owns the free games, the
 * wheel, the view and the bonus counters, and passes them the base's callbacks. In a spin,
 * onSpinStart() clears the flags and puts on provisional strips, the reply then brings the wild
 * reels and moons_, and the landing callbacks read these to choose sounds, masks and symbol
 * states. specialSpeed_ and hasReelNotify_ remember which suspense has played, so that later steps
 * can end it or leave out a sound.
 */
#include "src/Themes/GrimvaleOlder/Grimvale_MainControl.h"

#include "src/Common/DeviceMemory.h"
#include "src/Event/EventCenter.h"
#include "src/SlotGameTheme/Managers/SlotBoardManager.h"
#include "src/SlotGameTheme/OlderBase/ThemeBaseBoard.h"
#include "src/SlotGameTheme/OlderBase/ThemeBaseSteps.h"
#include "src/Themes/GrimvaleOlder/Grimvale_JpControl.h"
#include "src/Themes/GrimvaleOlder/ThemeEvent.h"
#include "src/Themes/GrimvaleScenery/BoardMaskComponent.h"
#include "src/Themes/GrimvaleScenery/BoosterNoticeManager.h"
#include "src/Themes/GrimvaleScenery/FreeStrips.h"
#include "src/Themes/GrimvaleScenery/ThemeHost.h"
#include "src/UI/CreatorUI/MRControllerBase.h"

namespace grimvale {

Grimvale_JpControl& Grimvale_MainControl::getJpViewCtl() const
{
    // The cast to a reference throws if the module under this key has another type, so the key
    // must stay tied to Grimvale_JpControl in makeOlderTheme().
    return dynamic_cast<Grimvale_JpControl&>(*getThemeModule(Grimvale_JpControl::kKey));
}

BoardMaskComponent& Grimvale_MainControl::masks() const
{
    // The component is attached to the board in makeOlderTheme(); without it there this would
    // dereference null.
    return *board().component<BoardMaskComponent>();
}

// --- Entering ---

void Grimvale_MainControl::initGameControlAndMainView()
{
    free_ = std::make_unique<Grimvale_FreeControl>(*this);
    wheel_ = std::make_unique<Grimvale_WheelControl>(*this);
    view_ = std::make_unique<Grimvale_MainView>();
    effects_ = std::make_unique<ScreenEffects>(*this);
    Value unknown = Value::list({100, 5, 5, 5});
    // Needs view_ to exist already, since it works on the view's counters. The list holds what
    // they show until real data is taken.
    free_bonus_list_.emplace(ThemeHost::getInstance(), view_->counters, unknown);
}

void Grimvale_MainControl::dealSpecialFeatureRet(const Value& data)
{
    // The counters get their data before the event goes out, so its listeners find them up to
    // date.
    free_bonus_list_->take(data_.getAllDiskData());
    EventCenter::pushEvent(THEME_EVENT::DEAL_RESUME_DATA, data);
}

void Grimvale_MainControl::adjustTheme(const Value& /*data*/)
{
    // Must be set before the onBetChange() below, which does nothing without it.
    isOverInitGame_ = true;
    EventCenter::pushEvent(THEME_EVENT::ADJUST_THEME_SHOW);
    changeSpinBoard("Normal");
    onBetChange(data_.getCurBet());
}

void Grimvale_MainControl::onBetChange(double /*bet*/)
{
    if (isOverInitGame_) free_bonus_list_->show(data_.getCurBetString());
}

// --- A spin ---

void Grimvale_MainControl::onSpinStart()
{
    specialSpeed_ = hasReelNotify_ = false;
    moons_ = {}; // a refused spin has none
    view_->notify.endWildReel();
    // Both this and the strips below depend on showFreeSpinBoard_, which must already be right for
    // this spin.
    view_->teaser.onSpinStart(showFreeSpinBoard_);
    if (showFreeSpinBoard_) free_->onSpinStartFree();
    masks().show(true);
    resetCurrentReels();
}

/// Where reels may be wild, all roll so until the server has named those that are.
void Grimvale_MainControl::resetCurrentReels()
{
    Value boards = data_.getReelConfig()["board_list"];
    if (!showFreeSpinBoard_) return board().resetCurrentReels(boards["base"]["theme_reels"]);
    // Columns count from 0 here, and an empty table means that no reel is wild.
    Value wild = free_->isWildReelFree() ? Value::list({0, 1, 2, 3, 4}) : Value::table();
    board().resetCurrentReels(freeStrips(boards["free"], wild));
}

void Grimvale_MainControl::onSymbolRolled(int col, int key)
{
    view_->teaser.onSymbol(col, key);
}

void Grimvale_MainControl::adjustThemeReels(const Value& ret)
{
    // Taken on either board, ahead of the return for spins without wild reels.
    if (ret["all_disk_data"]) free_bonus_list_->take(data_.getAllDiskData());
    Value info = ret["theme_info"], wild = info["wild_reel_list"];
    if (!showFreeSpinBoard_ || !wild) return;
    view_->teaser.onWildReels(wild);
    // Replaces the strips of resetCurrentReels(), on which all five reels could be wild, with
    // those for the reels the server named.
    board().resetCurrentReels(freeStrips(data_.getReelConfig()["board_list"]["free"], wild));
    Value extra = info["gm_special_wild_reel"]; // of games that are played with the booster
    // The booster's reel is announced only if it is among the wild ones. The server counts from 0
    // and the view from 1, so 2 lights reel 3.
    if (wild.placeOf(extra) > 0) view_->notify.showWildReel(static_cast<int>(extra.integer()) + 1);
}

void Grimvale_MainControl::genSpecialOtherSymbolState(const Value& rets)
{
    // Works out from the final board which moons are worth a reaction; checkSpeedUp() and the
    // landing methods rely on it.
    moons_ = {rets["item_list"], showFreeSpinBoard_};
}

double Grimvale_MainControl::getSpecialSpinTime(const Value& theme_info)
{
    // Auto spins, free games and devices with little memory skip the long spin, and 0 stands for
    // that.
    bool isSpecial =
        theme_info["special_type"].number() > 0 && !isAutoSpin() && !showFreeSpinBoard_ && !hasLittleMemory();
    return isSpecial ? data_.getCustomConfig("special_type_delay").number() : 0;
}

ColumnStopConfig Grimvale_MainControl::getSpinColStopAction(const Value& theme_info, int pCol,
                                                            const ColumnStopConfig& usual)
{
    constexpr double kTurbo = 0.75, kSpeedUp = 10 / 60.0, kUntilStopped = 1000;
    ColumnStopConfig stop = usual;
    double slowDown = nodeConfig(board().boardNode(), "reelSpinConfig")["speedDownTime"].number(25 / 60.0);
    // Without a configured time this is 25/60, about 0.42 seconds; at a speed factor of 1, turbo
    // cuts it to about 0.31.
    stop.speedDownTime = slowDown / ReelSpinConfig::speedFactor() * (usual.turbo ? kTurbo : 1);
    double longer = getSpecialSpinTime(theme_info);
    if (longer == 0) return stop;
    // Every column gets the longer spin, but only column 1 starts the effect, so it is shown once.
    auto show = [this, isShown = pCol == 1 && theme_info["special_type"] == 1](int) {
        if (!isShown) return;
        specialSpeed_ = true;
        view_->addSpecialSpeed();
        wheel_->moon->showWin(false, 0);
    };
    stop.ClearAction = true;
    // The first phase holds full speed for the configured delay; the second keeps the reel
    // rolling, with a time far longer than any spin, until it is told to stop.
    stop.actions = {
        {.endSpeed = stop.maxSpeed, .totalTime = longer, .accelerationTime = kSpeedUp, .beginFun = show},
        {.endSpeed = stop.maxSpeed, .totalTime = kUntilStopped, .accelerationTime = kUntilStopped}};
    return stop;
}

// --- Suspense ---

bool Grimvale_MainControl::checkSpeedUp(int checkCol)
{
    constexpr int kLast = 4; // that moons land on
    return checkCol == kLast && moons_.anticipates;
}

void Grimvale_MainControl::playReelNotifyEffect(int pCol)
{
    view_->notify.show(pCol);
    for (const char* sound : {"reel_notify", "Anticipation"}) ThemeHost::getInstance().playSound(sound);
    // Tells land() that suspense has been heard, so it leaves out "IncrementSymbol".
    hasReelNotify_ = true;
}

void Grimvale_MainControl::stopReelNotifyEffect(int /*pCol*/)
{
    const ThemeHost& host = ThemeHost::getInstance();
    view_->notify.hide();
    masks().hide(true);
    host.stopSound("Anticipation");
    Value ret = data_.getRetData();
    // The closing sound is kept for a miss; a won free game or bonus goes without it.
    if (!ret["free_game"] && !ret["bonus_game"]) host.playSound("AnticipationTerm");
}

// --- The reels land ---

void Grimvale_MainControl::onReelFallBottom(int pCol)
{
    land(pCol, false);
}

void Grimvale_MainControl::onReelFastFallBottom(int pCol)
{
    land(pCol, true);
    // When the wild reel itself is stopped fast, its notice ends with it.
    if (pCol == view_->notify.wildReel()) view_->notify.endWildReel(0.1);
}

void Grimvale_MainControl::land(int pCol, bool isFast)
{
    masks().hideByCol(pCol, false);
    view_->teaser.onReelStop(pCol);
    // Columns without an entry land without any of the sounds below.
    auto found = moons_.landings.find(pCol);
    if (found == moons_.landings.end()) return;
    const int count = found->second.count;
    const bool isWheel = found->second.isWheel;
    const ThemeHost& host = ThemeHost::getInstance();
    // Three moons or a wheel that no suspense announced. A third moon landing normally then plays
    // "IncrementSymbol" and "SmartSound3", in a fast stop only the first; a wheel in a fast stop
    // plays only "WheelSymbol".
    bool isLate = (count >= 3 || isWheel) && !hasReelNotify_;
    bool isOneSound = isFast && isWheel;
    if (isLate && !isOneSound) host.playSound("IncrementSymbol");
    if (isWheel)
        host.playSound("WheelSymbol");
    else if (!isFast || !isLate)
        host.playSound("SmartSound" + std::to_string(count));
}

bool Grimvale_MainControl::checkPlaySymbolNotifyEffect(int pCol, bool isFast)
{
    const ThemeHost& host = ThemeHost::getInstance();
    Value config = host.config("reel_stop_config");
    const double ordinary = config["max_stop_level"].number();
    double level = ordinary;
    auto found = moons_.landings.find(pCol);
    for (const SymbolCell& place : data_.getFeatureItemPosList(SYMBOL_TYPE::SCATTER)) {
        // Scatters in other columns are skipped, since this runs for one reel at a time.
        BaseSlotSymbol* cell = place.col == pCol ? board().getRetCell(pCol, place.row, !isFast) : nullptr;
        if (!cell) continue;
        bool isNotable = found != moons_.landings.end() && found->second.has(place.row);
        isNotable ? cell->changeToDampState() : cell->changeToIdleState();
        // The lowest level wins: with an ordinary level of 5 and cells of 3 and 2,
        // "special_stop2_1" plays. A symbol without a level counts as ordinary and changes
        // nothing.
        if (isNotable) level = std::min(level, config["symbol_stop_level"][place.key].number(ordinary));
    }
    // False means that no special stop sound was played, even if a cell went into its damp state.
    if (level >= ordinary) return false;
    host.playSound("special_stop" + std::to_string(static_cast<int>(level)) + "_1");
    return true;
}

void Grimvale_MainControl::onAllReelStop()
{
    masks().hide(false);
    // The rest undoes what getSpinColStopAction() began, so it runs only if that effect was shown.
    if (!specialSpeed_) return;
    const ThemeHost& host = ThemeHost::getInstance();
    host.stopSound("SuperAnticipation");
    host.playSound("SuperAnticipationTerm");
    wheel_->moon->hideWin();
}

// --- The theme ---

namespace {

// The keys matter: behavior_config pairs board and steps by them, and getJpViewCtl() looks up its
// module by one.
SlotTheme makeOlderTheme()
{
    return {
        .module_config = {themeModule<ThemeBaseBoard, BoardMaskComponent>("baseBoardManager"),
                          themeModule<ThemeBaseSteps>("baseBoardBehavior"),
                          themeModule<Grimvale_JpControl>(Grimvale_JpControl::kKey),
                          themeModule<BoosterNoticeManager>("boosterNoticeManager")},
        .behavior_config = {{"baseBoardManager", "baseBoardBehavior"}},
        .mainView = "Themes/Grimvale/MainView",
    };
}

// Registers the theme during static initialisation, under the same number that the bonus entry in
// Grimvale_BGControl.cpp uses.
const auto olderGrimvale = slotTheme<Grimvale_MainControl>(12002, makeOlderTheme, kOlderForm);

} // namespace

} // namespace grimvale
