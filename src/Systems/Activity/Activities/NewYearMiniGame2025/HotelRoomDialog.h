#pragma once

#include "src/Systems/Activity/Boards/Dialogs/GameDialog.h"
#include "src/Systems/CommonRewards/Prize.h"

class HotelWishCounter;
class NewYearController;

/// Base of the hotel's two door games and its lottery: music of their own, the wish counter in the layout's
/// `wish_node`, and one move at a time. However a move ends, the dialog takes the next tap or closes.
class HotelRoomDialog : public GameDialog {
public:
    HotelRoomDialog(NewYearController& played, const char* layout, std::string music);

protected:
    /// Draws the stored state anew.
    virtual void showState() = 0;
    /// False when the server has nothing left to play here.
    virtual bool isUnderWay() const { return true; }

    bool isBusy() const { return isBusy_; }
    /// Makes the dialog busy, and is the callback for the move's Claim. `play` runs only for an accepted
    /// move, and must lead to settle() or leaveFor().
    Once<Prize> awaitMove(std::function<void(const Prize&)> play);
    void settle();
    /// The dialog is busy until the other has closed.
    void openOver(const char* dialogKey, const Value& data, std::function<void(const Value& result)> then);
    /// Flies the move's wishes from `source`, and then closes in favour of the dialog that ends the game.
    void leaveFor(const char* dialogKey, const char* title, const Prize& prize, const Node& source);
    void guide(Node& node, const char* text);
    /// Writes a door game's prize into the `coins` and `wishes` of the node.
    static void showPrize(Node& node, const Value& prize);

    void onShowStart() override;
    void onExit() override;

    NewYearController& hotel;
    HotelWishCounter& wishes;

private:
    std::string music_;
    bool isBusy_ = false, playsMusic_ = false;
    int turn_ = 0; // counts the ends of moves, and the dialogs
};
