#pragma once

#include "engine/core/Value.h"
#include "rules/Achievement/AchievementKeys.h"

#include <map>

/// One level of an achievement, or one task of a slot theme.
struct AchievementLevel {
    std::string name;
    std::string desc;   // "%s" stands for the target
    std::string counts; // the deed, by the server's name
    double target = 1;
    int star = 1; // the seal's colour, 1 to 5
    int token = 0, exp = 0;
};

struct AchievementDefinition {
    AchievementId id;
    std::vector<AchievementLevel> levels; // never empty
    bool single_task = false;
    int title_id = 0;   // above 0 when the last level brings a title
    int need_level = 0; // from which a slot theme is open

    int levelCount() const { return static_cast<int>(levels.size()); }
    /// From 1. A number outside gives the nearest level.
    const AchievementLevel& level(int number) const;
};

enum class PrivateBenefit { Store = 1, Weekly, Social, Friend, Guild };

struct PrivateLevel {
    int number = 1;
    int total_points = 0; // the experience at which it is reached
    double coin = 0;      // in dollars
    int token = 0;
    std::array<double, 5> benefits{};

    /// A fraction: 0.05 is 5 %.
    double benefit(PrivateBenefit kind) const { return benefits[static_cast<size_t>(kind) - 1]; }
    /// Five tiers of five steps, both from 1.
    int tier() const { return (number - 1) / 5 + 1; }
    int step() const { return (number - 1) % 5 + 1; }
};

/// Something that tokens buy.
struct MarketItem {
    enum class Type { Normal, Avatar, Frame, Background };
    static constexpr int kMostAtOnce = 999;
    static constexpr int kMostBoostDays = 20; // that a player can have ahead

    Type type = Type::Normal;
    int index = 0; // the place in the catalogue, or the id of the avatar, frame or background
    int price = 0;
    int64_t time = 0;   // from which it is offered, in seconds
    std::string reward; // as JSON

    /// What one of it pays.
    Value descriptor() const;
    /// The field of "redeem_achievement_market" that names it.
    const char* field() const;
    /// The block of `user` with the ids that the player owns; null for what can be bought again.
    const char* ownedList() const;
};

/// The contents of res/achievement_config/allAchieveConfig.json, for client and server.
class AchievementDefinitions {
public:
    static constexpr int kUnlockLevel = 100;
    static constexpr int kFavouriteSlots = 8;

    /// Throws when the file is missing or broken.
    static const AchievementDefinitions& get();
    explicit AchievementDefinitions(const Value& config);

    /// In the order of their indexes, which may have gaps.
    const std::vector<AchievementDefinition>& of(AchievementCategory category) const;
    /// Null when there is none. A completed achievement is given as it was before it changed.
    const AchievementDefinition* find(AchievementId id, bool isCompleted = false) const;
    /// From 1. A number outside gives the nearest level.
    const PrivateLevel& privateLevel(int number) const;
    int privateLevelCount() const { return static_cast<int>(privateLevels_.size()); }
    /// All items of the token store, also those that are not offered yet.
    const std::vector<MarketItem>& market() const { return market_; }

private:
    std::array<std::vector<AchievementDefinition>, kAchievementCategories.size()> categories_;
    std::map<AchievementId, AchievementDefinition> old_;
    std::vector<PrivateLevel> privateLevels_;
    std::vector<MarketItem> market_;
};
