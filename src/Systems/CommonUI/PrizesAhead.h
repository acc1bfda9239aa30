#pragma once

#include "engine/scene/Node.h"

/// What a player can still win or receive on a screen: how to get it, and below that the things in grey.
/// It also fills a page that has nothing to show yet.
class PrizesAhead : public Node {
public:
    using Things = std::vector<std::shared_ptr<Node>>;

    /// Each thing gets a place of this size, `perLine` of them side by side. All lies around the origin.
    PrizesAhead(const std::string& how, const Things& things, Size place, size_t perLine);

    static float heightOf(size_t things, Size place, size_t perLine);
};
