#pragma once

#include "rules/BigGuyClash/ClashOpponent.h"
#include "rules/BigGuyClash/ClashRules.h"

#include <string>

/// Reads the clash block `user.clash`: the round's times, both sides' bananas and the pot. Times are seconds
/// of the new server clock.
class ClashRound {
public:
    static constexpr const char* kBlock = "user.clash";
    enum class Leader { Player = 1, Opponent };
    /// Bananas count from the lower bet on, and twice from the upper.
    struct BetLines {
        double lower, upper;
    };

    /// Empty when no clash exists.
    Value getData() const;
    bool hasClashData() const;

    // --- Time ---
    static double now();
    double getEndTs() const { return getData()["pk_end"].number(); }
    double getPkStartTs() const { return getEndTs() > 0 ? getEndTs() - ClashRules::kRoundTime : 0; }
    /// Also true when no clash exists.
    bool isClashEnded() const { return now() >= getEndTs(); }
    bool isInClash() const { return !isClashEnded(); }
    double getClashRemainingTime() const { return std::max(getEndTs() - now(), 0.0); }
    /// The ladder's period is over, so the crowns are paid as coins.
    bool checkChallengeTimeEnded() const { return now() > getData()["cha_end"].number(); }
    /// Which of the ladder's two tokens is played for: 2 for mission type 102, else 1.
    int getChallengeType() const;

    // --- The two sides ---
    double getPlayerCurrentBanana() const { return getData()["current"].number(); }
    BetLines getBoostBet() const;
    /// {nick_name, icon, frame, fb}
    Value getRobotInfo() const;
    /// A name of more than `longest` bytes is cut to at most `kept`, between characters, and ends with "...".
    std::string getRobotName(size_t longest = 10, size_t kept = 9) const;
    double getCurrentRobotProgress() const { return robotStanding().bananas; }
    double getCurrentRobotCoin() const { return robotStanding().coins; }
    /// With equal bananas, the side that had them first.
    Leader getCurrentState() const;

    // --- The pot ---
    std::vector<double> getTargetList() const { return ClashRules::targetList(getData()); }
    std::vector<double> getCrownList() const { return ClashRules::crownList(getData()); }
    /// The highest jar reached, from 1; 0 for none.
    int getCrownIndexByBanana(double bananas) const { return ClashRules::jarOf(getData(), bananas); }
    int getCurrentCrownIndex() const { return getCrownIndexByBanana(getPlayerCurrentBanana()); }
    int getRobotCrownIndex() const { return getCrownIndexByBanana(getCurrentRobotProgress()); }
    int getMaxCrownIndex() const { return std::max(getCurrentCrownIndex(), getRobotCrownIndex()); }
    /// As it would be shared now.
    ClashRules::Shares getShareableCrown() const;
    ClashRules::Result getPKResult() const
    {
        return ClashRules::settle(getData(), getCurrentRobotProgress());
    }

protected:
    const ClashOpponent& opponent() const;

private:
    ClashOpponent::Point robotStanding() const;

    mutable ClashOpponent opponent_;
    mutable Value opponentFields_; // what he was built from
};
