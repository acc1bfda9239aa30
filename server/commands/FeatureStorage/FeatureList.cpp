#include "server/Command.h"
#include "server/slots/SlotRules.h"

namespace {

/// What waits in an event's reward theme is offered by the event.
bool isListed(const Value& theme, const Value& games)
{
    int64_t id = Value(theme.toNumber()).integer();
    return !games.empty() && !(SlotRules::has(id) && SlotRules::of(id).needsFeature());
}

/// The client's `user.feature_list`: an entry for each theme in which free games or a bonus game wait.
void addFeatureList(Call& call, const Value& reply)
{
    Value normal = Value::table();
    for (const auto& [theme, games] : call.player().of("slot_features").fields())
        if (isListed(theme, games))
            normal.add({{"tid", theme.toNumber()}, {"gm", games["free_game"]["gm_flag"].number()}});
    reply.set("feature_list", {{"quest", Value::table()}, {"normal", normal}});
}

const Addition featureLists[] = {
    {"login", addFeatureList},
    {"enter_lobby", addFeatureList},
    {"enter_theme", addFeatureList},
};

} // namespace
