#pragma once

#include "engine/scene/Node.h"
#include "src/Systems/Achievement/AchievementModel.h"

class EditSingleNode;
class ScrollView;

/// The strip of favourites, 600 x 280 around its origin: the badge of the private level and eight slots, on a
/// band that scrolls. Slots count from 1.
class EditNode : public Node {
public:
    using Favourites = AchievementModel::Favourites;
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
    const std::optional<FavouriteKey>& sealIn(int slot) const { return data_.at(slot - 1); }
    /// The first slot that holds the seal; 0 for none.
    int slotOf(const FavouriteKey& seal) const;
    void setSeal(int slot, const std::optional<FavouriteKey>& seal);

    int getSelectedBallIndex() const { return selected_; }
    void updateAchievementSelection(int slot);
    void scrollToBallInRight(int slot, double seconds = 0);

private:
    void updatePrivateNode(int privateLevel);
    void reportTouches();
    void onSlotTapped(int slot);
    /// Tells which private level opens the slot.
    void showTip(int slot);

    Mode mode_;
    Favourites data_;
    std::function<void(int)> tapped_;
    std::vector<EditSingleNode*> slots_;
    ScrollView* band_ = nullptr;
    int selected_ = 1;
};
