#pragma once

#include "engine/scene/Node.h"
#include "src/Systems/Collection/Cards/WonCard.h"

/// A card in the grid of several packs. It lies face down until PLAY_POP names its row, or -1.
class CollectionPackItem : public Node {
public:
    static constexpr Size kSize{192, 246};

    CollectionPackItem(int index, const WonCard& won, int row);

private:
    void playPop(double delay);

    WonCard won_;
};
