#include "server/Command.h"

namespace {

/// The client's `user.feature_list`: an entry for each theme in which free games or a bonus game wait.
void addFeatureList(Call& call, const Value& reply)
{
    Value normal = Value::table();
    for (const auto& [theme, games] : call.player().of("slot_features").fields())
        if (!games.empty())
            normal.add({{"tid", theme.toNumber()}, {"gm", games["free_game"]["gm_flag"].number()}});
    reply.set("feature_list", {{"quest", Value::table()}, {"normal", normal}});
}

const Addition featureLists[] = {
    {"login", addFeatureList},
    {"enter_lobby", addFeatureList},
    {"enter_theme", addFeatureList},
};

} // namespace
