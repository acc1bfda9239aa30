#pragma once

#include "engine/scene/Node.h"
#include "rules/Achievement/AchievementKeys.h"

#include <map>
#include <span>

class EditNode;

/// A row of four cells in the editor's backpack of seals.
class FourDotsGroupNode : public Node {
public:
    static constexpr int kCells = 4;
    static constexpr float kHeight = 120;

    FourDotsGroupNode(std::span<const FavouriteKey> seals, std::function<void(FavouriteKey)> tapped);

    /// Shows the first four seals; cells without one stay empty.
    void updateAllNodes(std::span<const FavouriteKey> seals);
    /// Makes the cell at a position from 1 to 4, in place of the one that was there. Null for other
    /// positions.
    Node* addSingleNode(int position, const std::optional<FavouriteKey>& seal);
    /// The cells that follow close the gap.
    void removeSingleNode(int position);
    void clear();
    /// Ticks the seals that the strip has, and frames that of its selected slot.
    void updateMarks(const EditNode& strip);

private:
    struct Cell {
        Node* node;
        std::optional<FavouriteKey> seal;
    };
    void updateLayout();

    std::function<void(FavouriteKey)> tapped_;
    std::map<int, Cell> dotNodes; // by position
};
