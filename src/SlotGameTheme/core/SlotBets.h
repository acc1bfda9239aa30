#pragma once

#include "engine/core/Value.h"

#include <optional>
#include <string>
#include <vector>

/// The bets that a theme offers to the player, and what he bets.
class SlotBets {
public:
    using List = std::vector<double>; // ascending

    /// What the bet manager decided: the bet that the player chose, and the one that a feature fixed.
    void syncBetState(std::optional<double> curBet, std::optional<double> pointBet);
    /// What the next spin costs: the fixed bet, else the chosen one, else the theme's first.
    double getCurBet() const { return pointBet_.value_or(curBet_.value_or(defaultBet_)); }
    /// The key of data that the server keeps for each bet.
    std::string getCurBetString(std::optional<double> bet = {}) const;
    double getDefaultBet() const { return defaultBet_; }

    const List& getNowBetList() const { return nowBetList_; }
    /// 0 without a list.
    double getMinBet() const { return nowBetList_.empty() ? 0 : nowBetList_.front(); }
    double getMaxBet() const { return nowBetList_.empty() ? 0 : nowBetList_.back(); }
    /// Of the chosen bet; "New" counts a fixed one too.
    bool checkIsMaxBet() const { return !nowBetList_.empty() && curBet_.value_or(0) >= getMaxBet(); }
    bool checkIsMaxBetNew() const { return !nowBetList_.empty() && getCurBet() >= getMaxBet(); }
    bool checkIsMinBet() const { return !nowBetList_.empty() && curBet_.value_or(0) <= getMinBet(); }
    bool checkIsSingleBet() const { return nowBetList_.size() <= 1; }
    /// So low that an offer has to help a player whose coins don't cover it.
    bool checkIsMinBetOoc() const { return curBet_.value_or(0) <= kSmallBet; }

    /// Remembers what the server allows in both rooms, and makes the list of it. A room without a list has no
    /// bets.
    void setNowBetList(const Value& low, const Value& high);
    /// Only remembers.
    void setBetPerLine(const Value& low, const Value& high);
    /// From any reply: takes `bet_per_line` and `high_bet_per_line`, each when it is there.
    void updateBetList(const Value& data);
    void refreshNowBetList();
    /// The room for high bets.
    bool getIsLoungeTheme() const { return isLoungeTheme_; }
    void onChangeLounge(bool isLounge);
    /// For a player whose coins no longer cover the smallest bet, an even smaller one comes back. False when
    /// there is none.
    bool retrieveMinBet();

    /// In a quest: a bet of the high room.
    bool isCurBetOverThreshold() const { return threshouldBet_ && getCurBet() >= *threshouldBet_; }
    /// The bet from which a common jackpot counts as unlocked.
    double getJpUnlockBet() const;

    static List mergeBetList(const List& low, const List& high);

protected:
    void resetBets(int themeid, bool isQuest);
    void onEnterBets(const Value& data);

private:
    static constexpr double kSmallBet = 10000;

    void makeList();
    void dropSmallBet();

    int themeid_ = 0;
    bool isQuest_ = false, isLoungeTheme_ = false;
    List betPerLine_, highBetPerLine_, nowBetList_;
    double defaultBet_ = 100000;
    std::optional<double> curBet_, pointBet_, threshouldBet_;
    Value jpUnlockBet_;
};
