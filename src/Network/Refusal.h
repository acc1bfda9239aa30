#pragma once

#include "engine/core/Value.h"

/// What of a reply says that the server has refused. A request names it in the line that names its command,
/// unless it is the usual; everybody else asks the request, or the Prize that came of it.
namespace Refusal {

using Test = bool (*)(const Value& reply);

inline constexpr int kSuccess = 1000; // the `code` of some replies

/// An `error`, an `err_code`, any `code` but that of success, or nothing at all.
inline bool usual(const Value& reply)
{
    Value code = reply["code"];
    return reply.empty() || reply["error"].exists() || reply["err_code"].number() != 0 ||
           (code.exists() && code != kSuccess);
}

/// The usual, but an empty reply grants: it has nothing to pay or to tell, such as a leaderboard without
/// players.
inline bool unlessEmpty(const Value& reply)
{
    return !reply.empty() && usual(reply);
}

/// The usual, or no news of the event's state.
inline bool noState(const Value& reply)
{
    return usual(reply) || !reply["activity_data"].isTable();
}

} // namespace Refusal
