#pragma once

#include "src/Systems/Activity/Boards/Dialogs/GameDialog.h"

class NewYearController;

/// Lets the player wish for one of the lottery's five-star prizes.
class HotelWishDialog : public GameDialog {
public:
    HotelWishDialog(NewYearController& hotel, const Value& data);

private:
    void wishFor(int entry, Node& card);

    NewYearController& hotel_;
    bool isAsking_ = false;
};
