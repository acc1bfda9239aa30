#pragma once

#include "rules/Pass/HolidayPassRows.h"
#include "src/Systems/Activity/BaseCommonBActivityPass/PassTotals.h"

#include <optional>

/// The part of BasePassControl that answers for a pass's state, and for what the account remembers of it.
/// Levels count from 1. server/commands/Pass/HolidayPass.cpp describes the state.
class PassModel {
public:
    explicit PassModel(int id) : id_(id) {}

    /// The state as it lies in the store, with amounts in cash; an empty table when there is none.
    Value getRawData() const;
    /// A copy in which the coin box and all rewards are in coins.
    Value getData() const;
    /// The names of a track's lists in the state: "pro_flag", "pro_prize".
    static std::string flagsOf(PassTrack track);
    static std::string prizesOf(PassTrack track);

    int getLevel() const { return getRawData()["level"].countUpTo(getTotalLevel()); }
    /// The level before the latest `tokens` were won.
    int getLevelBefore(double tokens) const;
    static int getTotalLevel() { return HolidayPassRows::kLevels; }
    double getEndTs() const { return getRawData()["end_ts"].number(); }

    // --- Tracks ---

    bool isPayPassPro() const { return ownsTrack(PassTrack::Pro); }
    bool isPayPassDeluxe() const { return ownsTrack(PassTrack::Deluxe); }
    bool getIsBuyPass() const { return isPayPassPro() || isPayPassDeluxe(); }
    /// The free track, or one that is bought.
    bool ownsTrack(PassTrack track) const;
    /// Stricter: the purchase's mark is exactly 1.
    bool getHasBuyMissionByType(PassTrack track) const;
    /// The offers of the pro track, the deluxe track and both.
    Value getLaborPassStoreInfo() const;

    // --- Rewards ---

    /// 1 once the reward is collected.
    int getLBCollectState(PassTrack track, int level) const;
    /// The server has paid it, and need not tell so.
    void markCollected(PassTrack track, int level) const;
    /// The rewards that can be collected now, and their totals.
    int getCanCollectNum() const;
    PassTotals getLBCanCollectPrize() const;
    /// Also counts rewards whose mark is neither 0 nor 1.
    int getCanCollectPass() const;
    /// What a track holds, whether bought or collected or not.
    PassTotals getTotals(PassTrack track, bool onlyReached = false) const;
    double getValue(std::string_view kind, PassTrack track, bool onlyReached = false) const
    {
        return getTotals(track, onlyReached).of(kind);
    }

    // --- Coin box ---

    double getTotalPiggyCoins() const;
    bool getBoxIsMax() const;

    // --- What the account remembers ---

    /// True until updateSystemEndTs() has been called in this run of the pass.
    bool isFirstEnter() const;
    void updateSystemEndTs() const;
    bool isTodayEnteredRank() const;
    /// {level, token, piggy, piggy_level} as the main dialog last showed them, with `piggy` in coins.
    Value getOldData() const;
    /// The record's `piggy` is in cash.
    void setOldData(const Value& record) const;
    void updateOldData() const;
    /// -1 for none.
    int getOldPlayerRank() const;
    void updateOldPlayerRank(int rank = -1) const;
    /// Stores only the first rank of a player who has reached the leaderboard.
    void updateOldPlayerRankSpecial(int newRank, int oldRank) const;

protected:
    std::string accountKey(std::string_view suffix) const
    {
        return std::to_string(id_) + std::string(suffix);
    }

private:
    double inCoins(const char* field) const;

    int id_;
};
