#pragma once

/// What can be caught in the fishing game, and with what. Sets and positions count from 1.
namespace FishingRules {

enum Set { Normal = 1, Giant, Crab, Lord };
inline constexpr int kKindsInSet[] = {9, 6, 3, 3}, kKinds = 21;

/// The number of the kind from 1; 0 for a place without one.
constexpr int kindAt(int set, int position)
{
    if (set < Normal || set > Lord || position < 1 || position > kKindsInSet[set - 1]) return 0;
    int kind = position;
    for (int before = Normal; before < set; ++before) kind += kKindsInSet[before - 1];
    return kind;
}
static_assert(kindAt(Lord, kKindsInSet[Lord - 1]) == kKinds);

/// The tokens of a shot at the smallest multiplier.
inline constexpr int kBets[] = {1, 2, 3, 5, 10};
inline constexpr int kLevels = 20, kFreezeSeconds = 10;
/// What a shot is fired with, the request's `act_wild`. Blows are the free hits that a caught crab or lord
/// deals to others.
enum Bullet { Net, DoubleNet, Blow };

} // namespace FishingRules
