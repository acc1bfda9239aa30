/*
 * Builds the rows of the holiday passes, which share one shape: the advert layout "adv" and an
 * opening tap. holidayPass() adds these fixed parts, holidayPasses() supplies name, id, lock and
 * tap, and the Family object at the end takes the list's function. The ids here end in 03, next to
 * 01 for the entrance and 02 for the game or shop of the same holiday.
 */
#include "src/Systems/Activity/Registry/Vocabulary.h"

namespace ActivityRows {
namespace {

// Fits only passes that use the plain "adv" layout. One that needs something else, such as a
// countdown around its advert, has to be written as a full Row, as shell_bounty is among the
// holiday programmes.
Row holidayPass(const char* name, int id, Lock lock, Tap tap)
{
    // Lock and tap are moved because they are by-value parameters with no later use.
    return Row(name, id, std::move(lock), std::move(tap), layout("adv")).tapOpens();
}

// Choose the tap wrapper with care: most rows use fromAdv(), but ski_fun_pass,
// valentine_day_pass_2025 and mother_day_pass_2026 use fromAdvUnlessAuto(). Entrances and sign-ins
// name several of these passes as strings in needs(), so a rename has to be repeated there.
Rows holidayPasses()
{
    // clang-format off
    return {
        holidayPass("labor_day_pass", 5001803, rookie(100), fromAdv(tail("@"))),
        holidayPass("thanksgiving_pass", 5002203, rookie(100), fromAdv(tail("@_popup"))),
        holidayPass("christmas_pass", 5002303, rookie(100), fromAdv(tail("@_popup"))),
        holidayPass("new_year_pass", 5002903, rookie(100), fromAdv(tail("@_popup"))),
        holidayPass("valentine_day_pass", 5003103, rookie(100), fromAdv(tail("@"))),
        holidayPass("st_patricks_pass", 5003203, rookie(100), fromAdv(tail("@"))),
        holidayPass("easter_pass", 5003303, rookie(100), fromAdv(tail("@"))),
        holidayPass("mother_day_pass", 5003703, level(2), fromAdv(tail("@"))),
        holidayPass("maritime_day_pass", 5003803, rookie(100), fromAdv(tail("@"))),
        holidayPass("father_day_pass", 5003903, level(2), fromAdv(tail("@"))),
        holidayPass("independence_day_pass", 5004103, level(2), fromAdv(tail("@"))),
        holidayPass("summer_pass", 5004203, level(2), fromAdv(tail("@"))),
        holidayPass("balloon_day_pass", 5004303, level(2), fromAdv(tail("@"))),
        holidayPass("labor_day_pass2", 5004603, level(2), fromAdv(tail("@"))),
        holidayPass("mid_autumn_pass", 5004703, level(2), fromAdv(tail("@"))),
        holidayPass("beer_pass", 5004803, level(2), fromAdv(tail("@"))),
        holidayPass("circus_carnival_pass", 5004903, level(2), fromAdv(tail("@"))),
        holidayPass("halloween_pass_2025", 5005103, level(2), fromAdv(tail("@"))),
        holidayPass("thanksgiving_pass_2025", 5005303, level(2), fromAdv(tail("@"))),
        holidayPass("shopping_pass", 5005403, level(2), fromAdv(tail("@"))),
        holidayPass("christmas_pass_2025", 5005503, rookie(100), fromAdv(tail("@"))),
        holidayPass("new_year_pass_2025", 5005703, rookie(100), fromAdv(tail("@"))),
        holidayPass("ski_fun_pass", 5005903, level(100), fromAdvUnlessAuto(tail("@"))),
        holidayPass("valentine_day_pass_2025", 5006003, rookie(100), fromAdvUnlessAuto(tail("@"))),
        holidayPass("spring_festival_pass_2026", 5006103, rookie(100), fromAdv(tail("@"))),
        holidayPass("mother_day_pass_2026", 5006903, level(100), fromAdvUnlessAuto(tail("@"))),
        holidayPass("father_day_pass_2026", 5007303, level(100), fromAdv(tail("@"))),
        holidayPass("independence_day_pass_2026", 5007603, level(100), fromAdv(tail("@"))),
        holidayPass("confetti_day_pass_2026", 5007803, level(100), fromAdv(tail("@"))),
        holidayPass("summer_carnival_pass_2026", 5008203, level(100), fromAdv(tail("@"))),
        holidayPass("beer_festival_pass_2026", 5008303, level(100), fromAdv(tail("@"))),
        holidayPass("labor_day_pass_2026", 5008403, level(100), fromAdv(tail("@"))),
        holidayPass("mid_autumn_pass_2026", 5008703, level(100), fromAdv(tail("@"))),
    };
    // clang-format on
}

// Constructed at start-up from the function above; adding a pass means adding a row there, with no
// change to this line.
const Family holidayPassFamily(80, holidayPasses);

} // namespace
} // namespace ActivityRows
