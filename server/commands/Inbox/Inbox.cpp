/*
 * Serves the player's inbox: it pays gifts and the prizes that ended events left behind, and every
 * reply, refusals included, carries both lists as they then stand. A gift leaves its list before
 * its prize is granted. An expired prize is found by its key and paid by the trip, the event's own
 * hook or the default payer, in that order of choice.
 */
#include "server/Achievements.h"
#include "server/EventRules.h"
#include "server/commands/FeatureTrip/FeatureTrip.h"

namespace {

Value withInbox(Call& call, const Value& reply)
{
    for (const char* block : {"gift_list", "inbox_expired_prize"}) reply.set(block, call.player().of(block));
    return reply;
}

Value getGiftList(Call& call)
{
    return withInbox(call, Value::table());
}

/// {gift_id}
Value collectGift(Call& call)
{
    Value gifts = call.player().of("gift_list");
    // Places count from 1. Removing an item inside the loop does no harm, since the first match
    // returns at once.
    for (int place = 1; gifts.has(place); ++place) {
        Value gift = gifts[place];
        if (gift["gift_id"] != call.fields["gift_id"]) continue;
        gifts.removeItem(place);
        Achievements::count(call.player(), "gifts");
        return withInbox(call, call.grant(gift["prize"]));
    }
    return withInbox(call, call.refuse("no_gift"));
}

/// {id, prize_type, collect_type}. The entry of a feature without an id is named by `prize_type`.
Value collectExpiredPrize(Call& call)
{
    EventRules::bringUpToDate(call); // the client may have seen the event end first
    int id = call.fields["id"].countUpTo(INT32_MAX);
    std::string key = call.fields.has("id") ? std::to_string(id) : call.fields["prize_type"].text();
    Value inbox = call.player().of("inbox_expired_prize"), mail = inbox[key];
    if (!mail.isTable()) return withInbox(call, call.refuse("no_mail"));

    EventRules::actFor(call, id);
    const FeatureTrip* trip = FeatureTrip::find(id);
    auto collect = EventRules::of(id).collectMail;
    if (!collect) collect = EventRules::payPrize;
    Value reply =
        trip && call.fields["prize_type"] == "1" ? trip->collectMail(call, mail) : collect(call, mail);
    // The entry goes only when its collector has emptied it; whatever is left can be claimed
    // again.
    if (mail.empty()) inbox.set(key, {});
    reply.set("id", call.fields["id"]);
    return withInbox(call, reply);
}

const Command inboxCommands[] = {{"get_gift_list", getGiftList},
                                 {"collect_gift", collectGift, Command::Grants},
                                 {"collect_inbox_expired_prize", collectExpiredPrize, Command::Grants}};

} // namespace
