#pragma once

#include "src/Systems/Activity/Boards/Dialogs/GameDialog.h"

class NewYearController;

/// The hotel's keys have run out: packs of keys, boosters and coins for money. Its result is "spin", "chips"
/// or "later".
class HotelSaleDialog : public GameDialog {
public:
    HotelSaleDialog(NewYearController& hotel, const Value& data);
};
