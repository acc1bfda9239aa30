#pragma once

#include <array>
#include <optional>
#include <string>
#include <string_view>

// The four ways in which an achievement is named. Each `parse` gives nothing unless all parts of the text are
// plain digits or a category's name, so a key from outside is safe in a path.

/// The number is that of the category's tab.
enum class AchievementCategory { Career = 1, Events, Slots, Hidden };

inline constexpr std::array kAchievementCategories = {AchievementCategory::Career,
                                                      AchievementCategory::Events, AchievementCategory::Slots,
                                                      AchievementCategory::Hidden};
/// A slot theme has so many tasks. The last is due when the others are collected.
inline constexpr int kThemeTasks = 5;

std::string nameOf(AchievementCategory category);

/// An achievement, or a slot theme with all its tasks: "Career_5", "Slots_12002".
struct AchievementId {
    AchievementCategory category = AchievementCategory::Career;
    int index = 0; // from 1; for Slots the theme's id

    static std::optional<AchievementId> parse(std::string_view text);
    std::string text() const;
    bool isTheme() const { return category == AchievementCategory::Slots; }
    auto operator<=>(const AchievementId&) const = default;
};

/// What the server calls `ach_key`: "1_5", "2_7", "3_13" (Hidden), and "12002_3" for a theme's task.
struct AchievementKey {
    AchievementId id;
    int task = 0; // only for a theme

    static std::optional<AchievementKey> parse(std::string_view text);
    std::string text() const;
    bool operator==(const AchievementKey&) const = default;
};

/// Where the main screen opens: "Events_7_2", "Slots_12002_3_1". A tab's number may stand for the category.
struct OpenKey {
    AchievementId id;
    int level = 1; // or a theme's task

    static std::optional<OpenKey> parse(std::string_view text);
    std::string text() const;
    bool operator==(const OpenKey&) const = default;
};

/// One earned seal, as the list of favourites has it: "1_5_2", "12002_3_1".
struct FavouriteKey {
    AchievementId id;
    int level = 1; // or a theme's task

    static std::optional<FavouriteKey> parse(std::string_view text);
    std::string text() const;
    bool operator==(const FavouriteKey&) const = default;
};
