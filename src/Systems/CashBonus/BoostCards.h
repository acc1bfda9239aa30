#pragma once

#include "engine/scene/Node.h"

#include <vector>

/// One of the cards of the time bonus's dialog that multiply its coins.
struct BoostCard {
    Node* node;
    double multiplier; // 1 while the boost is off
};

/// Fills the cards of weekly rank, VIP boost and starter pack below the dialog's root, and returns them in
/// that order; without a weekly tournament the rank has no card. `cash_bonus` has the server's multipliers.
/// Before the bonus is collected it cannot have them all, and the player's running boosts count instead.
std::vector<BoostCard> fillBoostCards(Node& root, const Value& cash_bonus, bool isCollected);
