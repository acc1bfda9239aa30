#pragma once

#include <span>

/// The holidays' token shops, for client and server.
namespace HolidayShopRows {

/// The tokens of whichever shop runs, in a reward descriptor. The tracks of holiday passes call them `store`.
inline constexpr const char* kTokenKey = "holiday_store_token";

struct Row {
    int id;
    const char* name; // in the registry, of its package and of its icon
    int longPass = 0; // of the same holiday
};

// clang-format off
inline constexpr Row kAll[] = {
    {5005202, "veterans_day_shop"},
    {5005602, "boxing_shop"},
    {5005902, "ski_festival_shop"},
    {5006602, "feast_day_shop_2026", 5006603},
    {5006902, "mother_day_shop_2026"},
    {5007002, "maritime_day_shop", 5007004},
    {5007302, "father_day_shop_2026"},
    {5007702, "xmax_july_shop_2026", 5007703},
    {5007802, "confetti_day_shop_2026"},
    {5008202, "summer_carnival_shop_2026"},
    {5008402, "labor_day_shop_2026"},
    {5008302, "beer_festival_shop_2026"},
    {5008702, "moon_festival_shop_2026"},
};
// clang-format on

} // namespace HolidayShopRows
