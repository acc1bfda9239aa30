#pragma once

#include "engine/core/Value.h"
#include "engine/scene/Node.h"

/// Two holders for prizes, with a plus sign between them.
struct PrizePair {
    struct Place {
        float x, scale;
    };
    /// Adds the sign at the origin of `parent`, and the holders "left" and "right" beside it.
    static PrizePair addTo(Node& parent, Place left, Place right, float plusScale = 1);

    /// The prize's coins go to the left, and the first of its other kinds to the right.
    void showSplit(const Value& prize, bool show_common_btn = false) const;

    Node &left, &right;
};
