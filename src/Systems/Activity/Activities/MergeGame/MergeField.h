#pragma once

#include "src/Systems/Activity/Activities/MergeGame/MergeController.h"
#include "src/Systems/Activity/Boards/BoardGrid.h"

class MergeFoodNode;

/// The cells of a merge board with the things on them. A thing follows the finger, and goes where the board
/// lets it.
class MergeField : public Node {
public:
    using Place = MergeMap::Place;
    static constexpr float kPitch = 112;

    struct Listener {
        std::function<void(std::optional<Place>)> selected;
        /// The player has moved or merged something.
        std::function<void(MergeBoard::Drop, Place)> dropped;
        std::function<bool()> isFrozen; // nothing can be selected, and what is dropped goes back
        /// Says whether the player is asked first. The thing then goes back, and playMerge() may follow.
        std::function<bool(const MergeBoard::Pair&)> asksBeforeMerge;
    };

    MergeField(MergeController& game, Listener listener);

    /// Brings cells and things in line with the board. New things pop in, from `source` if there is one.
    void refreshFood(Node* source = nullptr);
    Node& cellAt(Place place) const { return grid_->cell({place.row, place.column}); }
    /// Null when nothing is shown there.
    MergeFoodNode* nodeAt(Place place) const;
    /// Gives away the node of a thing that is leaving the board, to be animated. It stays a child.
    Handle<Node> release(Place place);

    void select(std::optional<Place> place);
    std::optional<Place> selected() const { return selected_; }

    /// Merges the first into the second, as if the player had dragged it.
    void playMerge(const MergeBoard::Pair& pair);
    /// The idle hint: the two breathe until the player does something. Who has not merged yet also sees a
    /// hand that drags one onto the other.
    void playFoodTipPop(const MergeBoard::Pair& pair);
    void stopFoodTipPop();
    /// The countdowns of the bubbles. Those that have ended burst.
    void updateBubbles();

private:
    struct Held {
        Place from;
        int id;
    };

    void showCells();
    MergeFoodNode& createNode(Place place, const MergeFood& food, Node* source);
    void drag(Place from, Vec2 point);
    void drop(std::optional<Place> to);
    MergeBoard::Drop dropOnBoard(Place from, std::optional<Place> to) const;
    void showOpenedBlocks(const MergeMap& before) const;
    /// Lights the cell if what is held can merge there, or be put down.
    void showMergeTip(std::optional<Place> under);
    void showHand(const MergeBoard::Pair& pair);
    Vec2 homeOf(Place place) const { return grid_->positionOf({place.row, place.column}); }
    void moveHome(MergeFoodNode& node, Place place) const;
    void showMerged(Place place, Node* merged);

    MergeController& game_;
    Listener listener_;
    BoardGrid* grid_;
    Node& foods_;
    std::map<int, MergeFoodNode*> nodes_; // by the things' ids; they are children of `foods_`
    std::optional<Held> held_;
    std::optional<Place> selected_, tipPlace_;
    std::vector<Handle<Node>> breathing_;
    Handle<Node> frame_, tip_, hand_;
    MergeMap shown_;
};
