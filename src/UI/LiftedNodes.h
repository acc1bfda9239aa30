#pragma once

#include "engine/scene/Node.h"

/// Takes nodes into a layer above a dimming sheet, as a guide does, and puts them back.
///
/// A lifted node hangs in a holder that follows its parent. So it keeps its own position and scale, and what
/// moves it meanwhile still moves it correctly. While screens lay themselves out anew, all nodes are at home.
class LiftedNodes : public Object {
public:
    LiftedNodes();

    /// The node lies above those lifted before. One without a parent is left alone.
    void lift(Node& node, Node& layer);
    /// Each node gets its old place among its siblings, unless it has been removed or moved elsewhere.
    void putBack();
    std::vector<Node*> nodes() const;
    /// Whether they came up only a moment ago. A guide takes no tap then: it was meant for what the player
    /// saw before, and would close a speech that he has not read.
    bool isNew() const;

    /// Adds an empty node to the layer that keeps the place and the scale of `model`'s space.
    static Node& addHolder(Node& layer, Node& model, int z = 0);

private:
    void sendHome();
    void liftAgain();

    struct Lifted {
        Handle<Node> node, home, holder;
        int z;
        std::vector<Handle<Node>> above; // its later siblings of the same z
    };

    std::vector<Lifted> lifted_;
    double liftedAt_ = 0;
};
