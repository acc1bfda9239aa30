/*
 * Turns the server's bet lists into the one the player chooses from. The lists of the two rooms
 * are kept as received, sorted, and refreshNowBetList() derives the offered list from them, the
 * room, the quest flag and the player's level and coins. A change in any of these takes effect
 * only when it runs again. resetBets() must come before onEnterBets(), which builds the list from
 * the theme id and quest flag.
 */
#include "src/SlotGameTheme/core/SlotBets.h"

#include "engine/core/Text.h"
#include "src/Model/DataCenter.h"
#include "src/Model/User.h"
#include "src/Ports/VIP.h"

#include <algorithm>

namespace {

/// Ascending, and without the entries that are no amount of coins.
SlotBets::List numbers(const Value& list)
{
    SlotBets::List result;
    for (const Value& bet : list.list())
        if (bet.toNumber() >= 1) result.push_back(bet.toNumber());
    std::ranges::sort(result);
    return result;
}

} // namespace

void SlotBets::resetBets(int themeid, bool isQuest)
{
    themeid_ = themeid;
    isQuest_ = isQuest;
    syncBetState({}, {});
}

void SlotBets::onEnterBets(const Value& data)
{
    isLoungeTheme_ = data["high"].toNumber() == 1;
    defaultBet_ = data["default_bet"].toNumber(100000);
    jpUnlockBet_ = data["jp_unlock_bet"];
    // Has to follow the room flag above, which decides which list is taken.
    setNowBetList(data["bet_per_line"], data["high_bet_per_line"]);
}

void SlotBets::syncBetState(std::optional<double> curBet, std::optional<double> pointBet)
{
    curBet_ = curBet;
    pointBet_ = pointBet;
}

std::string SlotBets::getCurBetString(std::optional<double> bet) const
{
    return format("%.0f", bet.value_or(getCurBet()));
}

double SlotBets::getJpUnlockBet() const
{
    // A missing amount counts as 0.5: with user factors of 1000 and 2 the result is 0.5 * 1000 * 2
    // = 1000.
    return jpUnlockBet_.toNumber(0.5) * DataCenter::get("user.one_dollar_coins").toNumber(1) *
           DataCenter::get("user.vip.vip_mul").toNumber(1);
}

// --- The list ---

void SlotBets::setNowBetList(const Value& low, const Value& high)
{
    setBetPerLine(low, high);
    refreshNowBetList();
}

void SlotBets::setBetPerLine(const Value& low, const Value& high)
{
    betPerLine_ = numbers(low);
    highBetPerLine_ = numbers(high);
}

void SlotBets::updateBetList(const Value& data)
{
    Value low = data["bet_per_line"], high = data["high_bet_per_line"];
    // A list that is absent keeps its old value, while one that is present but empty clears it.
    if (low.exists()) betPerLine_ = numbers(low);
    if (high.exists()) highBetPerLine_ = numbers(high);
    if (low.exists() || high.exists()) refreshNowBetList();
}

void SlotBets::onChangeLounge(bool isLounge)
{
    isLoungeTheme_ = isLounge;
    refreshNowBetList();
}

void SlotBets::refreshNowBetList()
{
    // With nothing to build from, the previous list stays.
    if (betPerLine_.empty() && highBetPerLine_.empty()) return;
    makeList();
    dropSmallBet();
}

void SlotBets::makeList()
{
    // A quest starts from the low list whatever the room, and gets the high bets below only if the
    // high limit is enabled.
    nowBetList_ = isLoungeTheme_ && !isQuest_ ? highBetPerLine_ : betPerLine_;
    threshouldBet_.reset();
    if (!isQuest_ || !Ports::VIP::isHighLimitEnabled()) return;
    threshouldBet_ = highBetPerLine_.empty() ? -1 : highBetPerLine_.front();
    nowBetList_ = mergeBetList(betPerLine_, highBetPerLine_);
}

void SlotBets::dropSmallBet()
{
    const User& user = User::getInstance();
    // Needs two bets, so dropping one never empties the list.
    if (nowBetList_.size() >= 2 && BetRules::isSmallBetHidden(user.getLevel(), themeid_, user.getCoins(),
                                                              nowBetList_[0], nowBetList_[1]))
        nowBetList_.erase(nowBetList_.begin());
}

bool SlotBets::retrieveMinBet()
{
    if (nowBetList_.empty() || User::getInstance().getCoins() >= getMinBet()) return false;
    // Only a bet that dropSmallBet() removed can come back. With low bets 100, 200, 500 and 100
    // hidden, a player with 150 coins gets 100 back; a second call finds 100 as the minimum and
    // returns false.
    if (betPerLine_.size() < 2 || betPerLine_[1] != getMinBet()) return false;
    nowBetList_.insert(nowBetList_.begin(), betPerLine_[0]);
    return true;
}

SlotBets::List SlotBets::mergeBetList(const List& low, const List& high)
{
    List merged;
    // Both inputs must be sorted. A bet in both appears once: 1, 2, 5 and 5, 10 give 1, 2, 5, 10.
    std::set_union(low.begin(), low.end(), high.begin(), high.end(), std::back_inserter(merged));
    return merged;
}
