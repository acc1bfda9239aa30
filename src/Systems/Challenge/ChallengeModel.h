#pragma once

#include "engine/core/Value.h"
#include "src/Systems/Challenge/ChallengeConfig.h"

#include <optional>

/// Which ladder a player sees. "A guide mode" is anything but Off.
enum class ChallengeGuideMode {
    Off = 0,
    Star = 1, // level-ups fill it
    Bomb = 2,
    None // a beginner whose ladder names no guide
};

/// What the server's block `user.challenge` says; a base of ChallengeControl. Times are in seconds of the
/// server's clock, and prizes are reward descriptors whose cash is converted to `coins`.
class ChallengeModel {
public:
    static constexpr const char* kBlock = "user.challenge";

    /// The block, or with `use_system_data` the snapshot of it, which spins leave alone.
    Value getData(bool use_system_data = false) const;
    void updateData(const Value& block) { data = block.deepCopy(); }

    // --- The round ---
    bool isOpen() const { return !getData().empty(); }
    int getUnlockLevel() const;
    bool isUnlock() const;
    double getNextRoundTs() const { return getData()["next_round_ts"].number(); }
    /// The round is over, or in its last minutes.
    bool inSettleTime() const;
    ChallengeGuideMode isGuideMode() const;

    // --- The mission ---
    Value getMissionInfo() const;
    /// One of ChallengeRules' missions; 0 for none.
    int getMissionType() const { return static_cast<int>(getMissionInfo()["type"].integer()); }
    /// Null for an unknown type.
    const ChallengeConfig::Mission* getMissionConfig() const;
    double getTargetBet() const { return getMissionInfo()["target_bet"].number(200'000); }
    double getSystemMul1m() const { return getData()["system_mul_1m"].number(1); }
    /// The crowns that a lucky spin at this bet earns.
    int getTokenNum(double bet) const;
    int getMaxTokenNum() const { return ChallengeRules::maxTokens(getMissionType()); }

    // --- Progress. Levels count from 1 ---
    int getCurLevel(bool use_system_data = false) const;
    int getCurExp(bool use_system_data = false) const;
    int getTarExp(bool use_system_data = false) const;
    /// In percent.
    double getProgress() const;
    /// The last level with a prize of its own, and the first endless level.
    int getMaxLevel() const;
    int getMaxPrizeLevel() const { return getMaxLevel() + 1; }
    /// The ladder is completed, and the endless mode runs.
    bool isMaxLevel() const { return getCurLevel() >= getMaxPrizeLevel(); }

    // --- Prizes. Without a level, the current one ---
    Value getLevelPrize(std::optional<int> level = {}) const;
    Value getLevelPrizeList() const;
    Value getEndlessPrize() const { return converted(getData()["endless_prize"]); }
    /// The coins of the highest level that pays any.
    double getGrandPrize() const;
    /// When the experience booster of a prize ends.
    double getDoubleBoosterInfo() const { return getData()["_double_xp_ts"].number(); }
    /// A copy of any prize, with its cash as `coins`.
    Value converted(const Value& prize) const;

    // --- The current level's extra prize; the endless mode has none ---
    bool hasExtraPrize() const { return getData()["extra_prize"] || getData()["extra_prize_ts"]; }
    /// Guide ladders show none, whatever their block holds.
    bool showsExtraPrize() const { return hasExtraPrize() && isGuideMode() == ChallengeGuideMode::Off; }
    Value getExtraPrize() const;
    double getExtraPrizeTs() const { return isMaxLevel() ? 0 : getData()["extra_prize_ts"].number(); }
    /// When a clash stopped the countdown; 0 while it runs.
    double getExtraFreezeTs() const { return getData()["extra_prize_freeze"].number(); }
    int getExtraPrizeDifficultyLevel() const;
    /// When a countdown that starts now would end; 0 for a level without one.
    double getExtraPrizeSystemTs(std::optional<int> level = {}) const;

    // --- The extra prize's promotion, once a round ---
    bool isExtraPrizePromotionDue() const;
    void markExtraPrizePromotionShown() const;

    // --- The mission pass's boost ---
    bool getIsOpenMPChallengeBuff() const;
    bool getMPChallengeBuffActivated() const;
    double getMPExtraBoostResetTs() const;
    double getEffectiveChallengeBuffRate() const { return getData()["buff_rate"].number(); }
    int getEffectiveChallengeBuffNum() const { return static_cast<int>(getData()["buff_num"].integer()); }
    bool getIsShowMPExtraToken() const;
    double getTokenAdditionBuffRateNum(double bet) const;

protected:
    void armExtraPrizePromotion() const;

private:
    Value data;
};
