#pragma once

/// The holiday passes, for client and server. A row here and one in the registry make a pass.
namespace HolidayPassRows {

inline constexpr int kLevels = 15;
/// From this level of the pass on, the player stands on its leaderboard.
inline constexpr int kRankLevel = 7;

struct Row {
    int id;
    const char* name;
    int playerLevel;              // from which it is played; as in the registry
    bool opensByPromoKey = false; // its row in the registry opens "<name>_popup"
};

inline constexpr Row kAll[] = {
    {5001803, "labor_day_pass", 100},
    {5002003, "halloween_pass", 100},
    {5002203, "thanksgiving_pass", 100, true},
    {5002303, "christmas_pass", 100, true},
    {5002903, "new_year_pass", 100, true},
    {5003103, "valentine_day_pass", 100},
    {5003203, "st_patricks_pass", 100},
    {5003303, "easter_pass", 100},
    {5003703, "mother_day_pass", 2},
    {5003803, "maritime_day_pass", 100},
    {5003903, "father_day_pass", 2},
    {5004103, "independence_day_pass", 2},
    {5004203, "summer_pass", 2},
    {5004303, "balloon_day_pass", 2},
    {5004603, "labor_day_pass2", 2},
    {5004703, "mid_autumn_pass", 2},
    {5004803, "beer_pass", 2},
    {5004903, "circus_carnival_pass", 2},
    {5005103, "halloween_pass_2025", 2},
    {5005303, "thanksgiving_pass_2025", 2},
    {5005403, "shopping_pass", 2},
    {5005503, "christmas_pass_2025", 100},
    {5005603, "boxing_pass", 100},
    {5005703, "new_year_pass_2025", 100},
    {5005903, "ski_fun_pass", 100},
    {5006003, "valentine_day_pass_2025", 100},
    {5006103, "spring_festival_pass_2026", 100},
    {5006203, "sp_day_pass_2026", 100},
    {5006303, "easter_pass_2026", 100},
    {5006903, "mother_day_pass_2026", 100},
    {5007303, "father_day_pass_2026", 100},
    {5007603, "independence_day_pass_2026", 100},
    {5007803, "confetti_day_pass_2026", 100},
    {5008203, "summer_carnival_pass_2026", 100},
    {5008303, "beer_festival_pass_2026", 100},
    {5008403, "labor_day_pass_2026", 100},
    {5008703, "mid_autumn_pass_2026", 100},
};

} // namespace HolidayPassRows
