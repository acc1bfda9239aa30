#pragma once

#include "engine/scene/Node.h"

#include <map>
#include <set>

/// A set's decoration scene: its background, and the pieces of each card that the player owns. It is a square
/// with its lower left corner at the node's position.
class CollectionScene : public Node {
public:
    static constexpr float kSide = 630;

    explicit CollectionScene(int set_idx);

    /// Adds the pieces of a card that the player has got meanwhile.
    void addCard(int card_idx);
    /// None for a card that is missing.
    std::vector<Node*> piecesOf(int card_idx) const;
    /// Where the card's motif is seen, which need not be the middle of its pieces.
    Vec2 spotOf(int card_idx) const;

private:
    void addEntry(int entry);
    void addPiece(int entry, const std::string& picture, Vec2 offset, int z);

    int setIdx_;
    std::set<int> cards_;
    std::map<int, std::vector<Node*>> pieces_; // by card; the scene never removes them
};
