#pragma once

#include "engine/scene/Node.h"
#include "src/Systems/Achievement/Rules/AchievementKeys.h"

/// One of the eight slots of the favourites: a seal on the colour of its star, an empty place, or a lock.
/// Its strip decides what a tap does.
class EditSingleNode : public Node {
public:
    EditSingleNode(bool isLocked, std::function<void()> tapped);

    /// Shows the seal, or with nothing an empty slot.
    void fillIcon(const std::optional<FavouriteKey>& seal);
    void setSelected(bool isSelected);
    bool isNodeLocked() const { return isLocked_; }

    /// Puts a seal into the holder, in place of what it had. A theme's final mark keeps its own colours.
    static void showSeal(Node& holder, const std::optional<FavouriteKey>& seal);

private:
    bool isLocked_;
};
