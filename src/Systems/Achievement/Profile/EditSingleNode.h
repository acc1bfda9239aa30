#pragma once

#include "engine/scene/Node.h"
#include "rules/Achievement/AchievementKeys.h"

/// One of the eight slots of the favourites: a seal on the colour of its star, an empty place, or a lock.
/// Its strip decides what a tap does.
class EditSingleNode : public Node {
public:
    enum class State { Normal, Selected, Locked };

    explicit EditSingleNode(std::function<void()> tapped);

    /// Shows the seal, or with nothing an empty slot.
    void fillIcon(const std::optional<FavouriteKey>& seal);
    /// Shows any picture in place of the seal. One that is missing changes nothing.
    void setIcon(std::string_view path);
    /// A locked slot hides its seal and its selection, and shows them again when it is unlocked.
    void setLocked(bool isLocked);
    void setSelected(bool isSelected);
    bool isNodeLocked() const { return isLocked_; }
    bool isNodeSelected() const { return isSelected_; }
    State getState() const
    {
        return isLocked_ ? State::Locked : isSelected_ ? State::Selected : State::Normal;
    }

    /// Puts a seal into the holder, in place of what it had. A theme's final mark keeps its own colours.
    static void showSeal(Node& holder, const std::optional<FavouriteKey>& seal);

private:
    void updateState();
    void showBackground(bool isDim);

    bool isLocked_ = false, isSelected_ = false;
    int fill_level = 0; // the number of the seal's background; 0 for none
};
