/*
 * Lists the two scratch card games, which share one kind of tap but differ in level, and of which
 * the newer adds a countdown and a needed package.
 */
#include "src/Systems/Activity/Registry/Vocabulary.h"

namespace ActivityRows {
namespace {

Rows scratchCards()
{
    // clang-format off
    return {
        Row("scratch_card", 30066, level(15), withMusic(fromAdv(tail("@_popup"))), layout("adv")),
        Row("new_scratch_card", 50007, level(20), withMusic(fromAdv(tail("@_popup"))), countdown(layout("adv"))).needs({"card_stamp_challenge"}).tapOpens(),
    };
    // clang-format on
}

const Family scratchCardFamily(32, scratchCards);

} // namespace
} // namespace ActivityRows
