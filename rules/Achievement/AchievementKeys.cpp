/*
 * Translates between achievement ids and their text forms. Each parse() lets KeyParts split and
 * check the text, then judges by the count of numbers and by whether a category was named. The
 * server's forms go through serverKey(), which tells themes from other achievements by the size of
 * the first number. The category numbers differ between forms: 3 is Hidden in a server key, but
 * Slots as a tab.
 */
#include "rules/Achievement/AchievementKeys.h"

#include "engine/core/Text.h"

#include <algorithm>

namespace {

constexpr int kThemeIdsAbove = 10000;
constexpr int kHiddenTypeId = 3;

/// A key's parts. The first may be a category's name; the others are numbers from 1.
struct KeyParts {
    std::optional<AchievementCategory> named;
    std::vector<int> numbers; // without the name; empty for a text that is no key

    explicit KeyParts(std::string_view text)
    {
        // Nine digits stay below the limit of int, so std::stoi cannot overflow. Zero and leading
        // zeros are refused, which leaves one spelling for each number.
        constexpr size_t kMostDigits = 9;
        std::vector<std::string> parts = split(text, '_');
        for (AchievementCategory category : kAchievementCategories)
            if (!parts.empty() && parts[0] == nameOf(category)) named = category;
        for (size_t i = named ? 1 : 0; i < parts.size(); ++i) {
            const std::string& part = parts[i];
            if (part.empty() || part.size() > kMostDigits || part[0] == '0' ||
                part.find_first_not_of("0123456789") != part.npos) {
                // One bad part spoils the whole key. The name may stay set, but the callers also
                // check the count of numbers, and none accepts 0.
                numbers.clear();
                return;
            }
            numbers.push_back(std::stoi(part));
        }
    }

    /// From the first two numbers.
    std::optional<AchievementKey> serverKey() const
    {
        using enum AchievementCategory;
        if (named) return {};
        // Callers must have checked that there are at least two numbers.
        int first = numbers[0], second = numbers[1];
        // "12002_3" is task 3 of theme 12002. "12002_6" fails here and then at the next line,
        // since 12002 is no category.
        if (first > kThemeIdsAbove && second <= kThemeTasks) return AchievementKey{{Slots, first}, second};
        if (first > kHiddenTypeId) return {};
        // 3 has to be turned into Hidden by hand, because a plain cast would give Slots.
        return AchievementKey{
            {first == kHiddenTypeId ? Hidden : static_cast<AchievementCategory>(first), second}};
    }
};

} // namespace

std::string nameOf(AchievementCategory category)
{
    constexpr const char* kNames[] = {"Career", "Events", "Slots", "Hidden"};
    return kNames[static_cast<int>(category) - 1];
}

std::optional<AchievementId> AchievementId::parse(std::string_view text)
{
    KeyParts parts(text);
    if (!parts.named || parts.numbers.size() != 1) return {};
    return AchievementId{*parts.named, parts.numbers[0]};
}

std::string AchievementId::text() const
{
    return nameOf(category) + "_" + std::to_string(index);
}

std::optional<AchievementKey> AchievementKey::parse(std::string_view text)
{
    KeyParts parts(text);
    return parts.numbers.size() == 2 ? parts.serverKey() : std::nullopt;
}

std::string AchievementKey::text() const
{
    if (id.isTheme()) return format("%d_%d", id.index, task);
    // Hidden is 4 in the enum and is written as 3, so Hidden 13 gives "3_13". Themes have left
    // above, so the 3 is not ambiguous.
    return format("%d_%d", std::min(static_cast<int>(id.category), kHiddenTypeId), id.index);
}

std::optional<OpenKey> OpenKey::parse(std::string_view text)
{
    KeyParts parts(text);
    std::vector<int>& numbers = parts.numbers;
    // Here the number is a tab's, so 4 is Hidden: "4_13_1" reads as "Hidden_13_1". Moving it out
    // of the list leaves both spellings with the same numbers.
    if (!parts.named && !numbers.empty() && numbers[0] <= std::ssize(kAchievementCategories)) {
        parts.named = static_cast<AchievementCategory>(numbers[0]);
        numbers.erase(numbers.begin());
    }
    if (!parts.named || numbers.size() < 2 || numbers.size() > 3) return {};
    // A third number is accepted but not kept; text() writes 1 in its place for a theme.
    return OpenKey{{*parts.named, numbers[0]}, numbers[1]};
}

std::string OpenKey::text() const
{
    return id.text() + "_" + std::to_string(level) + (id.isTheme() ? "_1" : "");
}

std::optional<FavouriteKey> FavouriteKey::parse(std::string_view text)
{
    KeyParts parts(text);
    auto key = parts.numbers.size() == 3 ? parts.serverKey() : std::nullopt;
    if (!key) return {};
    // In "12002_3_1" the task is the second number and the third is dropped; in "1_5_2" the third
    // is the level.
    return FavouriteKey{key->id, key->id.isTheme() ? key->task : parts.numbers[2]};
}

std::string FavouriteKey::text() const
{
    return AchievementKey{id, level}.text() + "_" + std::to_string(id.isTheme() ? 1 : level);
}
