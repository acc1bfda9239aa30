#pragma once

#include "engine/core/Value.h"

class Node;

namespace grimvale {

/// The kind of free games, 1 to 5; `otherwise` when the server's record does not say.
inline int freeTypeOf(const Value& freeGame, int otherwise = 1)
{
    return freeGame["fg_type"].whole(1, 5).value_or(otherwise);
}

/// Gives the popup of further free games the colours of their kind.
void dressMoreFreeGames(const Node& popup, int type);

/// The popup at the end of free games congratulates only a player who has won something.
void dressFreeGamesEnd(const Node& popup, double coins);

} // namespace grimvale
