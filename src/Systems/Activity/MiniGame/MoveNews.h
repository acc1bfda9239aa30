#pragma once

#include "engine/core/Value.h"
#include "rules/GameFacts.h"

/// What a move or a spin has won, read from the game's state before and after it.
namespace MoveNews {

/// Writes it into the reply: `pass_level_reward` and `grand_reward`, `catalog_set_reward` and
/// `catalog_grand_reward`. They say what was won; how much was paid stands in the reply's other fields. A
/// spin's reply gets the tokens of the bar that it has filled.
void spellOut(const GameFacts& game, const Value& reply, const Value& before, const Value& now);

/// Those of the game's tokens that the challenge ladder has paid with a spin. They fly by themselves.
double tokensFromLadder(const GameFacts& game, const Value& spinReply);

/// Each game calls the tokens of its own pass "pass", and several passes may run. So this writes `pass_id`
/// beside them, in all prizes of the game's state and of a reply that brings it.
void namePass(const GameFacts& game, const Value& told);

} // namespace MoveNews
