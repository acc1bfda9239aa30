#pragma once

#include "engine/core/Value.h"

#include <array>

/// Fixed figures of the card collection. The server shares them.
///
/// A set has two names: its index (`set_idx`, an int from 1), which all code uses, and its id (the text of
/// the index plus 100), which appears only in the server's data.
namespace CollectionConfig {

inline constexpr int CARD_COUNT_EACH_SET = 8;
inline constexpr int SET_COUNT_EACH_LINE = 3;
inline constexpr int kNormalCardsEachSet = 6; // the others are golden
inline constexpr int kCardsToUnlockLine = 16; // for each line above it
inline constexpr int kFirstShopSeason = 11;   // from here on, points buy in the store instead of gifts
inline constexpr int kMostBoughtAtOnce = 99;  // of one row of the point store
inline constexpr double kSetCash = 20;        // the prize of a completed set, in dollars
inline constexpr int kDailyAsks = 1, kDailySends = 5; // cards asked of friends, and sent to them

/// The points that one gift after the other costs.
inline constexpr std::array exchangeTarget{10, 20, 40, 60, 80, 100, 120, 150};

inline int getNextGiftTarget(int target)
{
    for (int next : exchangeTarget)
        if (next > target) return next;
    return exchangeTarget.back();
}

inline std::string convertSetIdx(int set_idx)
{
    return std::to_string(set_idx + 100);
}

/// Takes an id as text or number. 0 when it names no set.
inline int convertSetId(const Value& set_id)
{
    double index = set_id.toNumber() - 100;
    return index >= 1 && index < 10'000 ? static_cast<int>(index) : 0;
}

/// The album's line that holds the set, from 1.
constexpr int lineOfSet(int set_idx)
{
    return (set_idx + SET_COUNT_EACH_LINE - 1) / SET_COUNT_EACH_LINE;
}

constexpr int firstSetOfLine(int line)
{
    return SET_COUNT_EACH_LINE * (line - 1) + 1;
}

// --- The schedule. Each season adds four lines, which open in two pairs ---

inline constexpr int kLinesEachSeason = 4;
inline constexpr int64_t kSeason5Start = 1'741'248'000, kSeasonLength = 4'834'800;
inline constexpr int64_t kFirstOpening = 1'206'000, kOpeningStep = 1'209'600;

constexpr int64_t seasonStart(int season)
{
    return kSeason5Start + (season - 5) * kSeasonLength;
}

/// When the season's new line of this number (1 to 4) opens.
constexpr int64_t pairedOpening(int season, int number)
{
    return seasonStart(season) + kFirstOpening + 2 * kOpeningStep * ((number - 1) / 2);
}

/// The cards of the whole album at the end of a season.
constexpr int cardsOfSeason(int season)
{
    return (season - 4) * 96 + 624;
}

} // namespace CollectionConfig

/// One card of the album.
struct CardInfo {
    int set_idx = 1;
    int card_idx = 1; // 1 to 8

    bool isGolden() const { return card_idx > CollectionConfig::kNormalCardsEachSet; }
    bool operator==(const CardInfo&) const = default;
};

/// Also the places in the lists `store_card` and `new_store_card`.
enum class PackKind { Normal = 1, Golden, Wild };
