/*
 * Keeps the player's level, experience and highest bet in step with the server's replies. A login,
 * a level-up in a spin's reply and direct calls all go through set(), which stores the level and,
 * when it replaces an earlier one, tells the listeners, the event center, the trackers and the
 * device's store. A level-up queues its bonus before it calls set().
 */
#include "src/Model/UserLevel.h"

#include "engine/io/Store.h"
#include "platform/Device.h"
#include "src/Common/ServerClock.h"
#include "src/Common/Tracking.h"
#include "src/Event/EventCenter.h"
#include "src/Event/EventNames.h"
#include "src/Model/DataCenter.h"
#include "src/Ports/HeaderFooter.h"

#include <cmath>

namespace {

constexpr int kMostLevels = 1'000'000;

void reportLevel(int level)
{
    // The "checkpoint_" event goes out in each case, while the analytics event follows only when
    // the "level_" event returned true.
    std::string number = std::to_string(level);
    Tracking::attribution("checkpoint_" + number);
    if (level == 18 && Device::shared().isIOS()) Tracking::advertising("AchieveLevel");
    if (Tracking::attribution("level_" + number)) Tracking::analytics("GP_Level" + number);
}

} // namespace

std::string UserLevel::timeKey(int level) const
{
    return player_ + "_level_" + std::to_string(level);
}

double UserLevel::getTimeOf(int level) const
{
    return Store::shared().number(timeKey(level));
}

void UserLevel::onLogin(const Value& reply)
{
    // Must come before set(), which may store a time under a key that holds the player's id.
    player_ = reply["user_id"].toText();
    set(Value(reply["level"].toNumber()).place(kMostLevels).value_or(std::max(level_, 1)));
    exp_ = reply["experience"].toNumber(exp_);
    maxExp_ = reply["max_exp"].toNumber(maxExp_);
}

void UserLevel::set(int level)
{
    // Level 0 means that none is known yet, so going from 0 to 18 at the first login is stored but
    // not announced, and neither is a repeated 18.
    bool isChange = level != level_ && level_ != 0;
    // Pushed before level_ is assigned, so a handler that calls get() still sees the old level.
    if (isChange && level == 2) EventCenter::pushEvent(EVENTNAMES::USERGUIDE::STOP_AUTO_SPIN);
    level_ = level;
    DataCenter::set("user.level", level);
    if (!isChange) return;

    isChanged_ = true;
    // Because of the copy, a listener that is removed during the loop is still called in this
    // round.
    auto all = listeners; // one may end itself
    for (const auto& [tag, listener] : all) listener(level);
    EventCenter::pushEvent(EVENTNAMES::USER::LEVEL, {{"level", level}});
    reportLevel(level);
    // The server's clock is in milliseconds, and getTimeOf() gives seconds.
    Store::shared().set(timeKey(level), std::floor(ServerClock::getServerTime() / 1000));
}

void UserLevel::onSpin(const Value& result)
{
    // Cleared before levelUp(), so that a level-up in this very spin sets it again. In free games
    // it stays, and a level-up there is still known afterwards.
    if (!Ports::HeaderFooter::isInFG()) isChanged_ = false;
    bool isLevelUp = result["levelup"].exists();
    // Lists in a Value count from 1, so this is the first step.
    if (isLevelUp) levelUp(result["levelup"][1]);
    if (!result["experience"].exists()) return;

    double before = exp_;
    exp_ = result["experience"].toNumber();
    maxExp_ = result["max_exp"].toNumber(maxExp_);
    // A level-up refreshes the display even when the experience happens to be the same number.
    if (exp_ != before || isLevelUp)
        EventCenter::pushEvent(EVENTNAMES::USER::REFRESH_EXP, {{"exp", exp_}, {"level_up", isLevelUp}});
}

void UserLevel::levelUp(const Value& step)
{
    double before = maxBet_;
    Value bets = step["bet_per_line"];
    double highest = bets[static_cast<double>(bets.length())].toNumber();
    bool isRaised = highest > before;
    // The highest bet only rises here. With 200 before and a list that ends in 500, the flag is
    // true and the bonus carries 500; with a list that ends in 200, the flag is false and the
    // bonus has no max_bet.
    if (isRaised) maxBet_ = highest;
    DataCenter::set("config.unlock_max_bet_flag", isRaised);
    if (step["one_dollar_coins"].isNumber())
        DataCenter::set("user.one_dollar_coins", step["one_dollar_coins"]);
    // Queued before set(), so a listener that hears of the new level already finds the bonus.
    if (Value coins = step["level_up_bonus"]; coins.exists())
        queue.enQueue({coins.toNumber(), isRaised ? std::optional(maxBet_) : std::nullopt});
    set(Value(step["level"].toNumber()).place(kMostLevels).value_or(level_));
}

void UserLevel::onBets(const Value& bets)
{
    // An empty list keeps the known bet. Unlike levelUp(), this may also lower it.
    if (bets.length() > 0) maxBet_ = bets[static_cast<double>(bets.length())].toNumber();
}
