#pragma once

#include "engine/scene/Node.h"
#include "src/Systems/Achievement/AchievementModel.h"
#include "src/Systems/Achievement/Profile/EditSingleNode.h"

class ScrollView;

/// The strip of favourites, 600 x 280 around its origin: the badge of the private level and eight slots, on a
/// band that scrolls. Slots count from 1.
class EditNode : public Node {
public:
    using Favourites = AchievementModel::Favourites;
    using Positions = std::array<Vec2, AchievementDefinitions::kFavouriteSlots>;
    enum class Mode {
        Editor,   // one open slot is selected; a locked one shows its tip
        ReadOnly, // no selection
        Profile   // no selection and no tip: taps on locked slots are reported too
    };

    /// `tapped` hears of a slot after the strip has selected it.
    EditNode(Mode mode, const Favourites& favourites, int privateLevel, std::function<void(int slot)> tapped);

    /// Shows another list. The first open slot that is empty is selected, else slot 1; the first empty slot
    /// is brought into view, else the first locked one.
    void updateDisplay(const Favourites& favourites);
    const Favourites& getData() const { return data_; }
    /// Nothing for an empty slot, and for a number that is no slot.
    std::optional<FavouriteKey> sealIn(int slot) const;
    /// The first slot that holds the seal; 0 for none.
    int slotOf(const FavouriteKey& seal) const;
    void setSeal(int slot, const std::optional<FavouriteKey>& seal);
    /// Shows the level's badge, opens the slots that it has earned, and locks the others.
    void setPrivateLevel(int privateLevel);
    /// Null for a number that is no slot.
    EditSingleNode* getEditSingleNode(int slot) const;
    struct SlotState {
        bool isLocked, isSelected;
        EditSingleNode::State state;
    };
    std::vector<SlotState> getAllEditSingleNodeStates() const;

    /// Hear of a slot that the private level opens, each time that level is set, and of one that loses its
    /// seal, also to another.
    std::function<void(int slot)> onUnlocked, onIconCleared;

    /// 0 stands for no selection.
    int getSelectedBallIndex() const { return selected_; }
    void updateAchievementSelection(int slot);

    void setAchievementPositions(const Positions& positions);
    /// Back to the zigzag.
    void resetAchievementPositions();
    /// Two rows of four, from the upper left slot.
    void arrangeAchievementGrid(Vec2 start = {50, 300}, Vec2 spacing = {100, 100});

    ScrollView& band() const { return *band_; }
    /// The band stops at its ends.
    void scrollToPosition(float offset, double seconds = 0);
    void scrollToBallInRight(int slot, double seconds = 0);
    void scrollToBallInCenter(int slot, double seconds = 0);

private:
    void updatePrivateNode(int privateLevel);
    void reportTouches();
    void onSlotTapped(int slot);
    /// Tells which private level opens the slot.
    void showTip(int slot);

    const Mode mode_;
    Favourites data_;
    std::function<void(int)> tapped_;
    std::vector<EditSingleNode*> slots_;
    ScrollView* band_ = nullptr;
    int selected_ = 0;
};
