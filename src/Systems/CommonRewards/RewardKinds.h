#pragma once

#include "src/Systems/CommonRewards/Rewards.h"

#include <span>

/// The table of reward kinds: where each is named, what it looks like, where it is kept and how it flies.
namespace RewardKinds {

/// How a field gives amounts and variants.
enum class Shape {
    Amount,       // 20
    NamedAmount,  // 20, and the field's name is the variant
    TokenRecord,  // a table that stands for one token, whatever it is worth
    Id,           // 7: one item with this id
    IdList,       // [7, 8]
    Pack,         // [0, tier]: one pack
    PackList,     // [[0, tier], ...]: one pack each
    TierCounts,   // [[tier, count], ...]
    CountsByTier, // {"2": count} or [count of tier 1, count of tier 2]
    OpenedPack,   // the result of one pack
    OpenedPacks   // a list of such results
};
struct Field {
    const char* key; // a "*" matches the variant
    Shape shape = Shape::Amount;
};

enum class Flight { Coins, Chips, Packs, Stamps, Skips, Booster, ToEvent, Rise };

struct Row {
    RewardKind kind;
    const char* name; // a "*" stands for the variant
    const char* title;
    const char* about; // for the tip that a tap on the cell opens
    std::vector<Field> described, paid;
    Flight flight = Flight::Rise;
    /// The block of `user` that the library takes from a reply. Null where the model or a feature keeps it.
    const char* block = nullptr;
    const char* unit = nullptr; // written after the amount
};

std::span<const Row> all();
const Row& of(RewardKind kind);

} // namespace RewardKinds
