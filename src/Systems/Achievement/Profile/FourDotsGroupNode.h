#pragma once

#include "engine/scene/Node.h"
#include "src/Systems/Achievement/Rules/AchievementKeys.h"

#include <span>

class EditNode;

/// A row of four cells in the editor's backpack of seals.
class FourDotsGroupNode : public Node {
public:
    static constexpr int kCells = 4;
    static constexpr float kHeight = 120;

    /// Shows the first four seals; cells without one stay empty.
    FourDotsGroupNode(std::span<const FavouriteKey> seals, const std::function<void(FavouriteKey)>& tapped);
    /// Ticks the seals that the strip has, and frames that of its selected slot.
    void updateMarks(const EditNode& strip);

private:
    std::vector<std::pair<FavouriteKey, Node*>> cells_;
};
