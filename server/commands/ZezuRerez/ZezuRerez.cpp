/*
 * Tells the client which themes are boosted, how many of them the player has open and when the
 * period ends: in the `vip` block at login, and in a keepalive reply with `day_flag`. isOn()
 * decides by the same list and count, so a theme is never boosted that the client shows as closed.
 */
#include "server/commands/ZezuRerez/ZezuRerez.h"

#include "server/Days.h"
#include "server/slots/Grimvale.h"

namespace {

Value periodThemes()
{
    return Value::list({Grimvale::kTheme});
}

/// The next midnight between Sunday and Monday.
int64_t periodEnd(int64_t now)
{
    constexpr int64_t kWeek = 7, kFirstMonday = 4; // of 1970
    // Day 10, a Sunday, gives 6 / 7 * 7 + 7 + 4 = 11; Monday, day 11, already gives 18.
    return ((Days::of(now) - kFirstMonday) / kWeek * kWeek + kWeek + kFirstMonday) * Days::kSeconds;
}

/// Each VIP level opens one more theme of the list.
size_t openCount(const Player& player)
{
    return std::min(static_cast<size_t>(player.data["vip"]["level"].integer(1)), periodThemes().length());
}

void addPeriod(Call& call, const Value& reply)
{
    Value vip = call.player().of("vip").deepCopy();
    vip.set("gm_theme", periodThemes());
    vip.set("gm_count", openCount(call.player()));
    vip.set("gm_end", periodEnd(call.now()));
    reply.set("vip", vip);
}

constexpr int kAfterVipBlock = 1;
const Addition periodAtLogin("login", addPeriod, kAfterVipBlock);
const Addition periodOnNewDay("keepalive", [](Call& call, const Value& reply) {
    if (reply["day_flag"]) addPeriod(call, reply);
});

} // namespace

bool ZezuRerez::isOn(const Call& call, int64_t theme)
{
    const Player& player = call.player();
    size_t place = periodThemes().placeOf(theme);
    // Places count from 1, and 0 means that the theme is not in the list.
    return place > 0 && place <= openCount(player) && player.data["vip"]["vboost_end"].integer() > call.now();
}
