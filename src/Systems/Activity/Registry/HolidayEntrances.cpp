/*
 * Lists holiday entrances as data: a row joins a name, an id, a lock and a tap, and some rows add
 * the names they need. holidayEntrances() builds the list, and the Family object at the end takes
 * that function, so no other call is made here. The ids follow a pattern across the holiday
 * tables: 5004101 is an entrance, while the game, pass and sign-in of the same holiday are
 * 5004102, 5004103 and 5004104. Taps are either tail() or festivalDirect(), and the pattern "@" or
 * "@_popup" has to suit the dialog of that row.
 */
#include "src/Systems/Activity/Registry/Vocabulary.h"

namespace ActivityRows {
namespace {

/// A holiday's entrance has no advert of its own.
Rows holidayEntrances()
{
    // clang-format off
    return {
        Row("labor_day_enter", 5001801, rookie(100), tail("@")).needs({"labor_day_mini_games", "labor_day_pass"}),
        Row("haunt_the_house_enter", 5002001, rookie(100), tail("@")),
        Row("thanksgiving_day_enter", 5002201, rookie(100), tail("@")).needs({"thanksgiving_day_mini_games", "thanksgiving_pass"}),
        Row("christmas_party_enter", 5002301, rookie(100), tail("@")),
        Row("new_year_enter", 5002901, rookie(100), tail("@")).needs({"new_year_pass"}),
        Row("valentine_day_enter", 5003101, level(2), tail("@")),
        Row("sp_day_enter", 5003201, level(2), tail("@")),
        Row("easter_enter", 5003301, level(2), festivalDirect("@")),
        Row("mother_day_enter", 5003701, level(2), festivalDirect("@")),
        Row("maritime_day_enter", 5003801, rookie(100), festivalDirect("@")),
        Row("father_day_enter", 5003901, level(2), festivalDirect("@")).needs({"father_day_pass"}),
        Row("independence_day_enter", 5004101, level(2), festivalDirect("@_popup")).needs({"independence_day_pass"}),
        Row("summer_carnival_enter", 5004201, level(2), festivalDirect("@_popup")).needs({"summer_carnival_enter"}),
        Row("balloon_day_enter", 5004301, level(2), festivalDirect("@_popup")).needs({"balloon_day_enter", "balloon_day_pass"}),
        Row("labor_day_enter2", 5004601, level(2), festivalDirect("@_popup")).needs({"labor_day_enter2"}),
        Row("moon_festival_enter", 5004701, level(2), festivalDirect("@_popup")).needs({"moon_festival_pass"}),
        Row("beer_enter", 5004801, level(2), festivalDirect("@_popup")).needs({"beer_enter"}),
        Row("circus_carnival_enter", 5004901, level(2), festivalDirect("@_popup")).needs({"circus_carnival_pass"}),
        Row("thanksgiving_enter_2025", 5005301, level(2), festivalDirect("@_popup")),
        Row("christmas_enter_2025", 5005501, rookie(100), festivalDirect("@_popup")),
        Row("ski_fun_enter", 5005901, level(100), festivalDirect("@")).needs({"ski_fun_pass"}),
        Row("valentine_day_enter_2025", 5006001, rookie(100), tail("@")),
        Row("spring_festival_enter_2026", 5006101, rookie(100), festivalDirect("@_popup")),
        Row("easter_enter_2026", 5006301, rookie(100), festivalDirect("@")),
        Row("mother_day_enter_2026", 5006901, level(100), festivalDirect("@")),
        Row("maritime_day_enter_2026", 5007001, level(100), festivalDirect("@")),
        Row("father_day_enter_2026", 5007301, level(100), festivalDirect("@_popup")).needs({"father_day_shop_2026"}),
        Row("independence_day_enter_2026", 5007601, level(100), festivalDirect("@_popup")),
        Row("xmax_july_enter_2026", 5007701, level(100), festivalDirect("@")).needs({"xmax_july_shop_2026"}),
        Row("confetti_day_enter_2026", 5007801, level(100), festivalDirect("@")),
        Row("summer_carnival_enter_2026", 5008201, level(100), festivalDirect("@")).needs({"summer_carnival_shop_2026"}),
        Row("beer_festival_enter_2026", 5008301, level(100), festivalDirect("@")),
        Row("labor_day_enter_2026", 5008401, level(100), festivalDirect("@")).needs({"labor_day_shop_2026", "labor_day_pass_2026"}),
        Row("moon_festival_enter_2026", 5008701, level(100), festivalDirect("@")),
    };
    // clang-format on
}

// Nothing refers to this object again and its internal linkage hides it from other files, so its
// constructor is what makes the rows known. It receives the function, not a finished list.
// Construction happens during static initialisation, whose order between source files is not
// fixed, so don't let a row depend on a global of another file. The names in needs() are plain
// strings: after a rename of father_day_pass the compiler won't point here.
const Family holidayEntranceFamily(60, holidayEntrances);

} // namespace
} // namespace ActivityRows
