#pragma once

#include "engine/scene/Node.h"

class MiniGameController;

/// The book on a GameBoard that opens the catalogue. It counts the pieces, and has a mark while one is new.
class CatalogButton : public Node {
public:
    CatalogButton(const MiniGameController& game, std::function<void()> tapped);

    /// The stored state.
    void show();
    /// A piece, [set, piece], rises from `source` and flies into the book.
    void flyIn(const Value& piece, const Node& source);

private:
    const MiniGameController& game_;
};
