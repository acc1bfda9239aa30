/*
 * Keeps the bet that spins use and passes each accepted change on. Events reach the handlers of
 * getBaseEventMap(), which change curBet_ or pointBet_ and end in announce(); that writes the
 * state to slotDataManager, then tells the footer and the listeners. Choices move within betList_,
 * which refreshBetList() copies from slotDataManager and which must be sorted in ascending order,
 * because the searches are binary. A point bet lies over the chosen bet without replacing it until
 * removePointBet() folds it back into the list.
 */
#include "src/SlotGameTheme/Managers/SlotBetManager.h"

#include "src/Common/FONTS.h"
#include "src/Event/EventCenter.h"
#include "src/Event/EventNames.h"
#include "src/HControllers/Jukebox.h"
#include "src/Model/User.h"
#include "src/Model/libMM.h"
#include "src/Ports/Activities.h"
#include "src/Ports/Services.h"
#include "src/UI/Banner.h"

#include <algorithm>

namespace Events = SlotCommonEvents;
namespace App = EVENTNAMES;

namespace {

constexpr const char* kLastBet = "last_bet";

} // namespace

BaseThemeModule::EventMap SlotBetManager::getBaseEventMap()
{
    using Self = SlotBetManager;
    return {
        on(Events::ON_ENTER_THEME, &Self::onRefreshBetList),
        on(Events::SET_CUR_BET, &Self::onSetCurBet),
        on(Events::CHANGE_BET_MAX, &Self::setMaxBet),
        on(Events::CHANGE_BET_UP, &Self::changeToUpBet),
        on(Events::CHANGE_BET_DOWN, &Self::changeToDownBet),
        on(Events::SET_POINT_BET, &Self::onSetPointBet),
        on(Events::REMOVE_POINT_BET, &Self::removePointBet),
        on(Events::REFRESH_BET_LIST, &Self::onRefreshBetList),
        on(Events::REFRESH_DAY, &Self::onRefreshDay),
        on(Events::ADJUST_THEME_BET, &Self::onAdjustThemeBet),
        on(Events::SET_FOOTER, &Self::onSetFooter),
        on(Events::RECONNECT::INIT_RECONNECT_VIEW, &Self::onInitReconnectView),
    };
}

void SlotBetManager::onSetFooter(const Value& data)
{
    // Nothing is shown here. The footer gets its bet with the next announce(), and until one is
    // set announce() and showLimits() pass over it.
    footer_ = data["footer"].object<ThemeFooter>();
}

// --- The list ---

void SlotBetManager::refreshBetList(bool silent)
{
    const SlotBets::List& list = slotDataManager.getNowBetList();
    // An unchanged list ends here, so repeated refreshes announce nothing.
    if (list.empty() || list == betList_) return;
    // The first list never counts as larger, since there is nothing to compare it with.
    bool isLarger = !betList_.empty() && list.back() > betList_.back();
    betList_ = list;
    bool isFirst = !curBet_;
    // A bet that the new list lacks moves up to the next one in it: with 100, 200, 500, a former
    // 150 becomes 200 and a former 900 becomes 500.
    curBet_ = nextBet(curBet_.value_or(slotDataManager.getDefaultBet()));
    // Must come before announce(), which overwrites the stored last bet that tellRaise() compares
    // with.
    if (isFirst) tellRaise();
    announce(false, silent);
    if (isLarger) onLargerBets(silent);
    EventCenter::pushEvent(App::THEME_FOOTER::REFRESH_BET_LIST);
}

/// Whether the bet is the player's own for the usual slots.
bool SlotBetManager::isUsual() const
{
    // A true result implies that curBet_ is set, so callers may dereference it.
    return curBet_ && !pointBet_ && !slotDataManager.getIsLoungeTheme() && !slotDataManager.isSpecialTheme();
}

/// The server may propose more than the player has bet before.
void SlotBetManager::tellRaise() const
{
    auto last = static_cast<double>(libMM::getIntegerForKey(kLastBet));
    if (isUsual() && last > 0 && *curBet_ > last)
        Banner::announce("Your bet is now " + FONTS::format(*curBet_, true) + ".");
}

void SlotBetManager::onLargerBets(bool silent)
{
    // The guide is told only at exactly this level, and only while getChangeLevel() holds.
    constexpr int kGuideLevel = 2, kGuideStep = 5;
    EventCenter::pushEvent(App::THEME_FOOTER::REFRESH_MAX_BET, {{"silent", silent}});
    const User& user = User::getInstance();
    if (user.getLevel() == kGuideLevel && user.getChangeLevel())
        Services::tell("usrGuideCtl.checkUserSpinGuide", {{"step", kGuideStep}});
}

/// The bet of the list that is not below this one, or the largest.
double SlotBetManager::nextBet(double bet) const
{
    // Needs a list that is not empty, since back() is read when every bet is smaller. Both callers
    // check this first.
    auto next = std::lower_bound(betList_.begin(), betList_.end(), bet);
    return next == betList_.end() ? betList_.back() : *next;
}

// --- The player's choice ---

void SlotBetManager::setCurBet(double bet, bool isUp)
{
    // The bet is not matched against the list. It may therefore lie between two entries, which is
    // why the up and down methods search by bounds and not by equality.
    if (betList_.empty() || bet == curBet_) return;
    curBet_ = bet;
    playSounds(isUp);
    announce();
}

void SlotBetManager::playSounds(bool isUp) const
{
    auto play = [](const char* name) { Jukebox::playMusic(name); };
    // Sounds in addition to the up or down sound, not in place of it. curBet_ must already hold
    // the new bet.
    if (*curBet_ >= betList_.back()) play("bet_max");
    play(isUp ? "bet_up" : "bet_down");
}

void SlotBetManager::changeToUpBet()
{
    if (betList_.empty()) return;
    // Finds the first larger bet. With 100, 200, 500: 200 goes to 500, 150 goes to 200, and 500
    // wraps to 100. A bet above the whole list, such as 700, is neither the last nor has a larger
    // one, so nothing changes.
    auto next = std::upper_bound(betList_.begin(), betList_.end(), *curBet_);
    bool isLast = *curBet_ == betList_.back();
    if (next != betList_.end() || isLast) setCurBet(isLast ? betList_.front() : *next, true);
}

void SlotBetManager::changeToDownBet()
{
    if (betList_.empty()) return;
    // Finds the first bet that is not smaller; the one before it is the largest smaller bet. With
    // 100, 200, 500: 200 goes to 100, 150 goes to 100, and 100 wraps to 500. A bet of 50 stays,
    // because std::prev must not be taken from the beginning.
    auto place = std::lower_bound(betList_.begin(), betList_.end(), *curBet_);
    bool isFirst = *curBet_ == betList_.front();
    if (place != betList_.begin() || isFirst) setCurBet(isFirst ? betList_.back() : *std::prev(place));
}

void SlotBetManager::setMaxBet()
{
    if (!betList_.empty()) setCurBet(betList_.back());
}

void SlotBetManager::setMinBet()
{
    setCurBetToIndex(1);
}

void SlotBetManager::setCurBetToIndex(size_t index)
{
    // The lower bound also keeps index - 1 from wrapping around at 0.
    if (index >= 1 && index <= betList_.size()) setCurBet(betList_[index - 1]);
}

// --- A bet that a feature fixes ---

void SlotBetManager::onInitReconnectView(const Value& data)
{
    // The first positive bet is taken, so the free game's goes before the bonus game's.
    for (const char* feature : {"free_game", "bonus_game"})
        if (double bet = data[feature]["bet"].toNumber(); bet > 0) return setPointBet(bet);
}

void SlotBetManager::onSetPointBet(const Value& data)
{
    // An event without a `point_bet` clears the point bet but, unlike removePointBet(), leaves the
    // chosen bet as it was.
    setPointBet(data["point_bet"].exists() ? std::optional(data["point_bet"].toNumber()) : std::nullopt);
}

void SlotBetManager::setPointBet(std::optional<double> bet)
{
    // Read before pointBet_ changes, so that POINT_BET is pushed only if the bet in force differs.
    // With 200 in force, a point bet of 500 pushes it and one of 200 does not.
    double before = getCurBet();
    pointBet_ = bet;
    announce();
    if (bet && *bet != before) EventCenter::pushEvent(App::THEME::POINT_BET);
}

void SlotBetManager::removePointBet()
{
    // Cleared first, so that everything below already works with the chosen bet.
    auto removed = std::exchange(pointBet_, std::nullopt);
    if (removed && removed != curBet_) {
        // The player goes on near the feature's bet, not at the earlier choice. With 100, 200, 500
        // and a chosen 100, removing a point bet of 200 leaves 200, and removing 300 leaves 500.
        // Without a list the earlier choice stays.
        if (!betList_.empty()) curBet_ = nextBet(*removed);
        EventCenter::pushEvent(App::THEME::POINT_BET);
    }
    refreshBetList();
    announce();
    // Pushed again when the list had no such bet, as with the 300 that became 500, or when the
    // refresh moved it.
    if (removed && getCurBet() != *removed) EventCenter::pushEvent(App::THEME::POINT_BET);
}

// --- Everybody hears of it ---

void SlotBetManager::announce(bool isRefreshDay, bool silent)
{
    double bet = getCurBet();
    // The shared state is written before the footer and the listeners are told.
    slotDataManager.syncBetState(curBet_, pointBet_);
    // Point bets are not stored, so the next tellRaise() compares with the player's own bet.
    if (isUsual()) libMM::setIntegerForKey(kLastBet, *curBet_);
    slotDataManager.broadCastIsAnyExtraCoinRate(); // the footer tells it beside the bet
    if (footer_) footer_->setBetInfo(bet);         // jackpots are written in the unit that it shows
    dispatchEvent(Events::ON_BET_CHANGE, {{"bet", bet},
                                          {"isPointBet", pointBet_.has_value()},
                                          {"isRefreshDay", isRefreshDay},
                                          {"silent", silent}});
    // A point bet leaves the footer's buttons as they are, since it is not a place in the list.
    if (!pointBet_ && !isRefreshDay && !silent) showLimits();
    Ports::Activities::setThemeFooterFlag(false);
    EventCenter::pushEvent(App::THEME::CHANGE_BET, {{"bet", bet}, {"isPointBet", pointBet_.has_value()}});
}

void SlotBetManager::showLimits()
{
    if (!footer_ || betList_.empty()) return;
    // A bet above the list counts as the largest too.
    bool isMax = *curBet_ >= betList_.back();
    footer_->setMaxBetState(isMax);
    footer_->setMaxBetBtnEnable(!isMax);
    // Both stay enabled even at the ends, because the bets wrap around there.
    footer_->setSubAndAddBetBtnEnable(true);
}
