#pragma once

#include "server/Command.h"

/// How a feature keeps the step of a guide, which the client reports with "get_guide_info" {gtype, step}:
///
///     const Guide raffleGuide("raffle", [](Call& call, int64_t step, const Value&) {
///         call.player().of("raffle").set("guide", step);
///     });
class Guide {
public:
    /// The step lies between 0 and 99. The reply has it as `guide`, and may get more.
    using Keep = void (*)(Call& call, int64_t step, const Value& reply);

    Guide(const char* gtype, Keep keep);
};
