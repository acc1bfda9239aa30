#include "engine/core/Clock.h"
#include "rules/Games.h"
#include "src/Model/DataCenter.h"
#include "tools/holdings/Holding.h"

namespace {

Value waitingStampLevels(const Value& flags)
{
    Value levels = Value::table();
    for (const auto& [level, flag] : flags.fields())
        if (flag == 1) levels.add(level);
    return levels;
}

/// A run that is over or has earned nothing is left out, since the client hears of a change later.
Value stampChallengeIn(const Value& states)
{
    Value state = states[std::to_string(Games::kCardStampChallenge)];
    if (state["token"].number() <= 0 || state["end_ts"].number() <= Clock::wall()) return Value::table();
    return Value::list({state["token"], state["is_purchase"], waitingStampLevels(state["can_collect_flag"]),
                        waitingStampLevels(state["pur_collect_flag"])});
}

const Holding stampChallengeHolding(
    "card-stamp challenge's tokens, purchase and waiting prizes",
    [] { return stampChallengeIn(DataCenter::get("user.activity_data")); },
    [](const Player& player) { return stampChallengeIn(player.data["activity_data"]); });

} // namespace
