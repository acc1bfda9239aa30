/*
 * Stores gifts in the player's data under rising ids; the login reply carries the list, and at
 * other commands the whole list is pushed.
 */
#include "server/Gifts.h"

namespace {

constexpr const char* kGiftList = "gift_list";

const Addition giftsAtLogin("login", [](Call& call, const Value& reply) {
    reply.set(kGiftList, call.player().of(kGiftList));
});

} // namespace

void Gifts::give(Call& call, std::string_view name, const Value& prize)
{
    const Player& player = call.player();
    // Counted apart from the list, so an id isn't given again once its gift is gone.
    int64_t id = player.data["last_gift_id"].integer() + 1;
    player.data.set("last_gift_id", id);
    player.of(kGiftList).add({{"gift_id", id}, {"name", name}, {"time", call.now()}, {"prize", prize}});
    if (call.command != "login") call.push("inbox_new_gift_spc", {{kGiftList, player.of(kGiftList)}});
}
