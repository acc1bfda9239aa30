#pragma once

#include "engine/core/Value.h"
#include "rules/Slots/BetRules.h"

#include <optional>
#include <string>
#include <vector>

/// The bets that a theme offers, and the player's current bet.
class SlotBets {
public:
    using List = std::vector<double>; // ascending

    /// Stores the bet manager's state: the player's chosen bet, and the one that a feature fixed.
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
    /// Checks the chosen bet; the "New" variant also considers a fixed bet.
    bool checkIsMaxBet() const { return !nowBetList_.empty() && curBet_.value_or(0) >= getMaxBet(); }
    bool checkIsMaxBetNew() const { return !nowBetList_.empty() && getCurBet() >= getMaxBet(); }
    bool checkIsMinBet() const { return !nowBetList_.empty() && curBet_.value_or(0) <= getMinBet(); }
    bool checkIsSingleBet() const { return nowBetList_.size() <= 1; }
    /// Whether the bet is so small that a player who cannot pay it needs an out-of-coins offer.
    bool checkIsMinBetOoc() const { return curBet_.value_or(0) <= BetRules::kSmallBet; }

    /// Remembers what the server allows in both rooms, and makes the list of it. A room without a list has no
    /// bets.
    void setNowBetList(const Value& low, const Value& high);
    /// Stores the server's lists without rebuilding the current bet list.
    void setBetPerLine(const Value& low, const Value& high);
    /// From any reply: takes `bet_per_line` and `high_bet_per_line`, each when it is there.
    void updateBetList(const Value& data);
    void refreshNowBetList();
    /// Whether the theme is played in the high-bet room.
    bool getIsLoungeTheme() const { return isLoungeTheme_; }
    void onChangeLounge(bool isLounge);
    /// Restores a smaller bet for a player who cannot pay the smallest listed one. False when there is none.
    bool retrieveMinBet();

    /// In a quest: whether the bet belongs to the high-bet room.
    bool isCurBetOverThreshold() const { return threshouldBet_ && getCurBet() >= *threshouldBet_; }
    /// The bet from which a common jackpot counts as unlocked.
    double getJpUnlockBet() const;

    static List mergeBetList(const List& low, const List& high);

protected:
    void resetBets(int themeid, bool isQuest);
    void onEnterBets(const Value& data);

private:
    void makeList();
    void dropSmallBet();

    int themeid_ = 0;
    bool isQuest_ = false, isLoungeTheme_ = false;
    List betPerLine_, highBetPerLine_, nowBetList_;
    double defaultBet_ = 100000;
    std::optional<double> curBet_, pointBet_, threshouldBet_;
    Value jpUnlockBet_;
};
