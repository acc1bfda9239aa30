#pragma once

#include "engine/core/Value.h"

/// What of a reply says that the server has refused. A request names it in the line that names its command,
/// unless it is the usual; everybody else asks the request, or the Prize that came of it.
namespace Refusal {

using Test = bool (*)(const Value& reply);

/// An `error`, a `code` from 500,000 on, or nothing at all.
inline bool usual(const Value& reply)
{
    return reply.empty() || reply["error"].exists() || reply["code"].number() >= 500'000;
}

/// The same, and any other `code`.
inline bool anyCode(const Value& reply)
{
    return usual(reply) || reply["code"].exists();
}

/// The same, but for 1000, which is success.
inline bool anyOtherCode(const Value& reply)
{
    return anyCode(reply) && reply["code"] != 1000;
}

/// The usual, and an `err_code` other than 0.
inline bool errCode(const Value& reply)
{
    return usual(reply) || reply["err_code"].number() != 0;
}

/// The same, but for an empty reply: it has nothing to pay or to tell, such as a leaderboard without players.
inline bool errCodeAlone(const Value& reply)
{
    return !reply.empty() && errCode(reply);
}

/// Any code, or no news of the event's state.
inline bool noState(const Value& reply)
{
    return anyCode(reply) || !reply["activity_data"].isTable();
}

} // namespace Refusal
