/*
 * Reports on and pays out gifts that are named by a link. Both commands look the link up in a
 * fixed table and ask waitFor(), which goes by the collection time kept in the player's
 * `gift_links`. Checking changes nothing, while collecting stores the time and grants the coins.
 */
#include "engine/core/StoredTime.h"
#include "server/Command.h"
#include "server/Days.h"
#include "server/Levels.h"

#include <algorithm>
#include <optional>

namespace {

struct Gift {
    const char* link;
    const char* kind; // "gift" or "bonus"
    double bets;      // usual ones
    bool isVvip = false, isDaily = false, isExpired = false;
};

const Gift kGifts[] = {
    {"gift_welcome", "gift", 5},
    {"gift_daily", "gift", 5, false, true},
    {"gift_carnival", "gift", 20, true},
    {.link = "gift_opening", .kind = "gift", .bets = 10, .isExpired = true},
    {"bonus_thanks", "bonus", 3},
};

const Gift* findGift(const Value& link)
{
    for (const Gift& gift : kGifts)
        if (link.text() == gift.link) return &gift;
    return nullptr;
}

Value prizeOf(const Gift& gift, const Player& player)
{
    return {{"coins", gift.bets * Levels::defaultBet(player)}};
}

/// Seconds until the gift can be collected: 0 when it can now, nothing when it never can again.
std::optional<int64_t> waitFor(const Gift& gift, const Call& call)
{
    Value collected = call.player().data["gift_links"][gift.link];
    if (!collected.exists()) return 0;
    if (!gift.isDaily) return {};
    // A daily gift waits for the day after its collection; once that has begun the difference is
    // negative and becomes 0.
    return std::max<int64_t>(0, Days::next(storedTime(collected.integer(), call.now())) - call.now());
}

Value checkGift(Call& call)
{
    const Gift* gift = findGift(call.fields["link"]);
    if (!gift) return {{"result", "invalid"}};
    if (gift->isExpired) return {{"result", "expired"}};
    auto wait = waitFor(*gift, call);
    // An empty wait does not equal 0, so a gift that is gone for good also reads as "collected",
    // with 0 as its `next`.
    return {{"result", wait == 0 ? gift->kind : "collected"},
            {"vvip", gift->isVvip ? 1 : 0},
            {"rewards", prizeOf(*gift, call.player())},
            {"next", wait.value_or(0)}};
}

Value collectGift(Call& call)
{
    const Gift* gift = findGift(call.fields["link"]);
    // The null test must stand first, as the later ones use the gift.
    if (!gift || gift->isExpired || waitFor(*gift, call) != 0) return call.refuse("no_gift");
    call.player().of("gift_links").set(gift->link, call.now());
    return call.grant(prizeOf(*gift, call.player()));
}

const Command giftCommands[] = {
    {"check_gift_link", checkGift},
    {"collect_gift_link", collectGift, Command::Grants},
};

} // namespace
