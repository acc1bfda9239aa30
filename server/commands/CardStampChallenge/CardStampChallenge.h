#pragma once

#include "server/Command.h"

/// A pass whose levels are reached by spending tokens in mini-games.
namespace CardStampChallenge {

/// For a game's move that has cost tokens. While the challenge runs, the reply gets its state.
void countTokens(Call& call, double tokens, const Value& reply);

} // namespace CardStampChallenge
