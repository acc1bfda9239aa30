#pragma once

#include "engine/core/Value.h"
#include "rules/Badge/BadgeConfig.h"

#include <array>
#include <bit>
#include <vector>

/// What the server has said of the player's badges: the tasks of each theme, and the pick game that they lead
/// to. Themes go by their normal ids, and tasks count from 1.
class BadgeStatus {
public:
    /// A theme with badges. Bit 0 of `bin` stands for task 1, and is set once that is done.
    struct Brief {
        int tid;
        unsigned bin;

        int count() const { return std::popcount(bin); }
    };

    /// In the lobby's order.
    const std::vector<Brief>& getAllBriefStatus() const { return allBriefStatus_; }
    /// Null for a theme without badges.
    const Brief* getItemFromStatus(int theme) const;
    /// The badges earned in each tier, over all themes.
    std::array<int, BadgeConfig::totalType> getTotalCompleteCount() const;

    // --- A theme's tasks. What the server has not sent is null ---

    Value getTaskCurrentVal(int theme, int task) const { return entry(theme, "current_list", task); }
    Value getTaskTotalVal(int theme, int task) const { return entry(theme, "target_list", task); }
    Value getTaskPickCount(int theme, int task) const { return entry(theme, "token_list", task); }
    /// 0 for an unfinished task, and -1 for one that the server has not sent.
    double getTaskCompleteTime(int theme, int task) const { return entry(theme, "ts_list", task).number(-1); }
    bool isTaskComplete(int theme, int task) const { return getTaskCompleteTime(theme, task) > 0; }

    // --- The pick game ---

    bool isGameKnown() const { return !gameStatus_.empty(); }
    int getPickLeft() const { return gameNumber("picks"); }
    int getPickMulti() const { return gameNumber("multi"); }
    int getPickProgress() const { return gameNumber("progress"); }
    int getPickProgressLen() const
    {
        return gameStatus_["pick_target"].place(kMostPicks).value_or(BadgeConfig::kPickTarget);
    }
    /// What the picks have won and the player has not collected yet, as a reward's descriptor.
    Value getPickPrize() const { return gameStatus_["game_prize"]; }
    bool hasPickPrize() const { return !getPickPrize().empty(); }
    /// The latest pick's prizes: first the one that was won, then those in the other boxes.
    Value getPickInfo(bool multiplied, int index) const;

protected:
    struct Badge {
        int tid, task;
    };

    void clearStatus() { *this = BadgeStatus(); }
    void setBriefStatus(const Value& list);
    /// Records replace what they carry. Returns the badges that are new: their tasks were known before, and
    /// not completed.
    std::vector<Badge> setTaskStatus(const Value& block);
    void setGameStatus(const Value& record);
    void setPickInfo(const Value& reply);

    std::vector<Brief> allBriefStatus_;

    Value entry(int theme, const char* list, int task) const { return record(theme)[list][task]; }
    Value record(int theme) const { return taskStatus_[std::to_string(theme)]; }

private:
    static constexpr int kMostPicks = 1000;

    int gameNumber(const char* field) const { return gameStatus_[field].countUpTo(INT32_MAX); }
    void refreshBriefStatus();

    Value taskStatus_ = Value::table(), gameStatus_ = Value::table();
    Value pickInfo_, pickMulInfo_;
};
