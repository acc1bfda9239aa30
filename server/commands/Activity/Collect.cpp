#include "server/EventRules.h"

namespace {

/// {id}. What is paid, and when, is up to the event's rules.
Value collectActivity(Call& call)
{
    int id = call.fields["id"].countUpTo(INT32_MAX);
    Value state = call.activity(id);
    if (!state.isTable()) return call.refuse("no_activity");
    EventRules::actFor(call, id);
    auto collect = EventRules::of(id).collect;
    Value reply = (collect ? collect : EventRules::payPrize)(call, state);
    reply.set("act_id", id);
    EventRules::tell(call, id, reply);
    return reply;
}

const Command collectActivityCommand("collect_activity", collectActivity, Command::Grants);

} // namespace
