/*
 * Answers questions about the round straight from the server's data block, which is looked up
 * again at each call. Absent fields fall back to defaults, so callers need not check first whether
 * a round exists. The leader, the shares and the standing also need the opponent, who is built
 * from a few fields of the block and kept until one of them changes.
 */
#include "src/Systems/BigGuyClash/ClashRound.h"

#include "src/Common/ServerClock.h"
#include "src/Model/DataCenter.h"
#include "src/Ports/Challenge.h"

#include <cmath>

Value ClashRound::getData() const
{
    Value block = DataCenter::get(kBlock);
    return block.isTable() ? block : Value::table();
}

bool ClashRound::hasClashData() const
{
    return getData()["pk_end"].exists() || getData()["robot_seed"].exists();
}

// Milliseconds become whole seconds, the unit in which the round's time is counted.
double ClashRound::now()
{
    return std::floor(ServerClock::getNewServerTime() / 1000);
}

int ClashRound::getChallengeType() const
{
    Value block = getData();
    // The block's own type counts only while cha_end is above 0; otherwise the type comes from the
    // current mission. Every value but 102 gives type 1.
    int64_t mission =
        block["cha_end"].number() > 0 ? block["cha_type"].integer() : Ports::Challenge::getMissionType();
    return mission == 102 ? 2 : 1;
}

ClashRound::BetLines ClashRound::getBoostBet() const
{
    Value lines = getData()["boost_bet"];
    // The entries count from 1. A missing line falls back to its own default.
    return {lines[1].number(100'000), lines[2].number(200'000)};
}

Value ClashRound::getRobotInfo() const
{
    Value info = getData()["robot_info"];
    return info.isTable() ? info : Value::table();
}

std::string ClashRound::getRobotName(size_t longest, size_t kept) const
{
    std::string name = getRobotInfo()["nick_name"].text();
    // Lengths are in bytes, so the cut may fall inside a character and then moves back to its
    // start. If bytes 4 and 5 form one letter, a `kept` of 5 becomes 4, and four bytes remain
    // before the dots.
    if (name.size() <= longest) return name;
    while (kept > 0 && (name[kept] & 0xC0) == 0x80) --kept; // a continuation byte of UTF-8
    return name.substr(0, kept) + "...";
}

ClashRound::Leader ClashRound::getCurrentState() const
{
    double own = getPlayerCurrentBanana(), other = getCurrentRobotProgress();
    // Decides a tie by who got there first. With a start at 1000 and a refresh offset of 40 for
    // the opponent's score, an update at 1040 or earlier makes the player the leader.
    bool wasFirst = getData()["update_ts"].number() <= getPkStartTs() + opponent().getRobotRefreshTs(other);
    return (own == other ? wasFirst : own > other) ? Leader::Player : Leader::Opponent;
}

ClashRules::Shares ClashRound::getShareableCrown() const
{
    return ClashRules::share(getData(), getCurrentRobotProgress(), getCurrentState() == Leader::Player);
}

/// The server may name him later than the round, and tell him in parts.
const ClashOpponent& ClashRound::opponent() const
{
    Value block = getData(), told = Value::table();
    for (const char* field :
         {"robot_seed", "robot_score_list", "robot_time_list", "robot_balance", "robot_bet"})
        told.set(field, block[field]);
    // Many getters come through here, so the opponent is rebuilt only when a field differs. The
    // fields are kept as a deep copy, since a shared table would change along with the block and
    // the comparison would miss it.
    if (!told.sameAs(opponentFields_)) {
        opponent_ = ClashOpponent::buildRobotDataFromClash(told);
        opponentFields_ = told.deepCopy();
    }
    return opponent_;
}

ClashOpponent::Point ClashRound::robotStanding() const
{
    return opponent().standing(now() - getPkStartTs(), ClashRules::kRoundTime);
}
