#pragma once

#include "src/Systems/Activity/Boards/Dialogs/GameDialog.h"
#include "src/Systems/CommonRewards/Prize.h"

class NewYearController;

/// The three cards of a pull, from its data's `reply`. It pays the PrizeParcel in `prize`.
class HotelResultDialog : public GameDialog {
public:
    HotelResultDialog(NewYearController& hotel, const Value& data);

private:
    bool closesOnBack() const override { return false; }
    void collect();

    Prize prize_;
};
