#pragma once

#include "engine/scene/Node.h"

#include <span>

/// The bar at the foot of the lobby: the time bonus in its middle, and features around it. Its origin is the
/// middle of the screen's lower edge.
class LobbyFooter : public Node {
public:
    LobbyFooter();

private:
    struct Entry;
    void addSide(std::span<const Entry> entries, float middle);
    void addEntry(const Entry& entry, float x);
};
