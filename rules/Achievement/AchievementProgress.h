#pragma once

#include "rules/Achievement/AchievementDefinitions.h"

enum class AchievementStage { Open = 1, Collectable, Done };

/// Where the player stands in one achievement, or in one task of a slot theme.
struct AchievementState {
    const AchievementDefinition* definition; // never null
    AchievementKey ach_key;
    AchievementStage state = AchievementStage::Open;
    double progress = 0;
    int cur_level = 1;   // the level being worked on, the last when all are done; for a theme, the task
    int NeedCollect = 0; // levels that can be collected now

    /// From the server's record {progress, collect}.
    static AchievementState ofMission(const AchievementDefinition& definition, const Value& record);
    /// From the task's value in its theme's record.
    static AchievementState ofTask(const AchievementDefinition& theme, int task, double value);

    const AchievementLevel& level() const { return definition->level(cur_level); }
    bool isReached() const { return state != AchievementStage::Open; }
    /// The highest level that counts as reached, collected or not; 0 for none.
    int sealLevel() const;
    /// Towards the target of `cur_level`, 0 to 100.
    int percent() const;
};

/// Where the player stands in a slot theme.
struct ThemeState {
    const AchievementDefinition* definition; // never null
    int theme_id = 0;
    std::vector<AchievementState> tasks = {}; // five
    AchievementStage state = AchievementStage::Open;
    int completed = 0, NeedCollect = 0; // tasks collected, and tasks that can be
    int64_t spin = -1;                  // spins in the theme; -1 when unknown

    /// From the server's record {current, spin}.
    static ThemeState of(const AchievementDefinition& theme, const Value& record);
};

/// Reads a player's achievement block, on the client and on the server. States are worked out at each call,
/// so they are never out of date.
class AchievementProgress {
public:
    virtual ~AchievementProgress() = default;
    virtual Value getAchievementData() const = 0;
    static const AchievementDefinitions& definitions() { return AchievementDefinitions::get(); }

    /// Nothing for a key without a definition.
    std::optional<AchievementState> getState(const AchievementKey& key) const;
    /// In the order of the definitions; for Slots, the tasks of all themes.
    std::vector<AchievementState> getSinglepageData(AchievementCategory category) const;
    std::optional<ThemeState> getThemeState(int theme_id) const;
    std::vector<ThemeState> getSlotsData() const;
    /// True when it can be collected now, or is done.
    bool isAchievementUnlocked(AchievementId id) const;

    /// How many levels and tasks can be collected.
    int getPageRedCount(AchievementCategory category) const;
    int getAchievementRedCount() const;

    int getToken() const;
    int getTotalExp() const;
    /// From 1.
    int getPrivateLevelData() const;
    double getBenefitsValueByType(PrivateBenefit kind) const;

    /// The highest seal of each achievement, and the seal of each task, that the player has reached.
    std::vector<FavouriteKey> getFavoriteAchData(AchievementCategory category) const;
    /// The private level that opens a slot of the favourites; slots count from 1.
    static int getFavouriteUnlockLevel(int slot) { return slot <= 3 ? 1 : slot - 2; }
};
