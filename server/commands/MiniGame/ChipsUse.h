#pragma once

#include "server/Command.h"

/// One `type` of the command "consume_chips". The reply gets the type and the balances.
///
///     const ChipsUse bubble("magic_merge", [](Call& call) -> Value {
///         if (!ChipsUse::pay(call, 20)) return call.refuse("no_chips");
///         ...
///     });
class ChipsUse {
public:
    ChipsUse(const char* type, Command::Answer answer);
    /// False, and nothing is taken, when the player has fewer.
    [[nodiscard]] static bool pay(Call& call, double chips);
};
