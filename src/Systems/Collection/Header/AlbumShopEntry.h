#pragma once

#include "engine/scene/Node.h"

/// The header's way into the point store, with the points held.
class AlbumShopEntry : public Component {
public:
    /// Builds into `holder`, where it keeps itself up to date.
    static void create(Node& holder);

private:
    void updateShopNode();
};
