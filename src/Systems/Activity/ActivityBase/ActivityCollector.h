#pragma once

#include "engine/core/Singles.h"
#include "src/Systems/CommonRewards/Claim.h"

/// Sends "collect_activity" for all events: a command that they share needs a single Claim, since a Claim
/// takes every reply of its command for its own. The hub has stored the new state when the callback runs.
class ActivityCollector : public Controller, public Single<ActivityCollector> {
public:
    /// The request has the activity's `id`, and what else its rules on the server ask for.
    void collect(const Value& request, Once<Prize> answered) { claim_.send(request, std::move(answered)); }

private:
    Claim claim_{*this, "collect_activity"};
};
