#pragma once

#include "engine/core/Value.h"

#include <optional>
#include <vector>

/// A slot theme as the achievements' Slots page lists it.
struct ListedTheme {
    int theme_id = 0;
    int need_level = 0;
    bool isOnly = false; // it belongs to the room with high bets
    /// Only for an early-access theme: true until the player has that access, which needs no level.
    std::optional<bool> isUnlockAccess = {};

    bool operator==(const ListedTheme&) const = default;
    bool isBelowLevel() const;
    /// Its tasks may be looked at.
    bool isOpen() const { return isUnlockAccess != true && !isBelowLevel(); }
};

/// Which themes the Slots page shows, and in which order.
namespace SlotsThemeList {

// The account's settings; 1 is on.
inline constexpr const char* kHideCompleted = "achievement_filter_completed";
inline constexpr const char* kHideLocked = "achievement_filter_locked";
inline constexpr const char* kLobbyOrder = "achievement_sort_rule"; // 0: the latest played come first

/// The lobby's themes that have tasks, sorted and filtered by the settings.
std::vector<ListedTheme> build();

} // namespace SlotsThemeList
