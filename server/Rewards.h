#pragma once

#include "server/Command.h"

/// How the server pays one key of a reward descriptor. The common kinds are in Rewards.cpp; a feature with a
/// kind of its own (cards, tokens, jackpot boosts) adds a line beside its commands:
///
///     const Grant tickets("raffle_token", [](Call& call, const Value& amount, const Value& reply) {
///         Value raffle = call.player().of("raffle");
///         raffle.set("tickets", raffle["tickets"].number() + amount.number());
///         reply.set("delta_raffle_token", amount);
///     });
///
/// `coins`, `b_coins` and `cash` become the reply's `win`, and `chips` its `delta_chips`.
class Grant {
public:
    /// Books the descriptor's value, and writes the delta and the owning feature's block into the reply.
    using Book = std::function<void(Call& call, const Value& value, const Value& reply)>;

    Grant(const char* key, Book book);

    /// For Call::grant. `multiplier` applies to cash. Throws for a key that has no Grant.
    static Value bookAll(Call& call, const Value& descriptor, double multiplier);
};
