#pragma once

#include "engine/core/Value.h"
#include "src/Common/MirtQueue.h"

#include <functional>
#include <map>
#include <optional>
#include <string>

/// The player's level and experience, and the rewards of level-ups that are not paid yet.
class UserLevel {
public:
    struct Bonus {
        double coins = 0;
        std::optional<double> max_bet; // when the level-up raised the highest bet
    };
    using Listener = std::function<void(int level)>;

    /// 0 before the first login.
    int get() const { return level_; }
    double getExp() const { return exp_; }
    double getMaxExp() const { return maxExp_; }
    /// True after a level-up since the last spin outside free games.
    bool isChanged() const { return isChanged_; }
    void setChanged(bool isChanged) { isChanged_ = isChanged; }
    double getMaxBet() const { return maxBet_; }
    /// Server time in seconds when this player reached the level on this device, or 0.
    double getTimeOf(int level) const;

    void onLogin(const Value& reply);
    void onSpin(const Value& result);
    /// The bets that the player may choose from, the highest last.
    void onBets(const Value& bet_per_line);
    void set(int level);

    std::map<std::string, Listener> listeners; // by tag
    MirtQueue<Bonus> queue;

private:
    std::string timeKey(int level) const;
    void levelUp(const Value& step);

    std::string player_;
    int level_ = 0;
    double exp_ = 0, maxExp_ = 0, maxBet_ = 0;
    bool isChanged_ = false;
};
