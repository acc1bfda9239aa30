#pragma once

#include "src/Controllers/Download/ResourcePath.h"

namespace BingoAndPaintingConfig {

/// The package, and the activity's name.
inline constexpr const char* kName = "bingo_and_painting";
inline constexpr ResourcePath kResources{kName};

/// The backgrounds that have small preview packages.
inline constexpr int bg_list[] = {3, 4, 5, 6, 7, 8, 9, 10, 11, 12, 13, 14, 16};

/// Popup keys.
inline constexpr const char* kAdvert = "bingo_and_painting_ad";
inline constexpr const char* kMain = "bingo_and_painting_main";
inline constexpr const char* kSale = "bingo_and_painting_sale";
inline constexpr const char* kInboxRewards = "bingo_and_painting_inbox_rewards";
inline constexpr const char* kResign = "bingo_and_painting_resign";
inline constexpr const char* kTasks = "bingo_and_painting_task";

} // namespace BingoAndPaintingConfig
