#pragma once

#include "src/Systems/Activity/Activities/BlockBlast/BlockBoardView.h"

class Button;

/// The blocks offered to the player. A finger takes one out of its slot and drags it over the board.
class BlockTray {
public:
    /// Called when a block is let go over a place where it fits. The block stays there until take() or
    /// putBack().
    using Dropped = std::function<void(int slot, BlockBoard::Place corner)>;

    /// The slots are nodes of the stage, named `slot_1` and so on.
    BlockTray(Node& stage, BlockBoardView& board, Dropped dropped);

    /// Blocks that are shown already stay as they are, also in the player's hand.
    void show(const Value& block_list);
    const Value& block(int slot) const { return slots_.at(slot - 1).block; }
    /// It is on the board now, and its slot empty.
    Value take(int slot);
    void putBack(int slot);
    /// A quarter turn, to be followed by show().
    void turn() const;
    /// None of the blocks fits: they shake, and stay grey until the next show().
    void refuse() const;

private:
    struct Slot {
        Node* holder;
        Value block;
        Handle<Node> piece;
    };

    void drag(Slot& slot, const Touch& touch);
    void drop(int number, bool isMoved);
    std::optional<BlockBoard::Place> placeOf(const Slot& slot) const;

    BlockBoardView& board_;
    Dropped dropped_;
    std::array<Slot, BlockBoard::kOffered> slots_;
};
