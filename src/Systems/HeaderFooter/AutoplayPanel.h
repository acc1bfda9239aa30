#pragma once

#include "engine/scene/Node.h"

#include <optional>

/// The choice of how often the reels spin by themselves. Its origin is its lower edge.
class AutoplayPanel : public Node {
public:
    /// The callback gets the number of spins, or nullopt for unlimited. A tap beside the panel only closes
    /// it.
    explicit AutoplayPanel(std::function<void(std::optional<int> spins)> chosen);
};
