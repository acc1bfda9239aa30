#pragma once

#include "engine/core/Singles.h"
#include "src/Systems/Activity/Activities/SortingGame/SortingGameController.h"

/// The sorting game with the turkey's eggs. Its tokens come from spins and for chips.
class ThanksgivingDayController : public SortingGameController, public Single<ThanksgivingDayController> {
public:
    ThanksgivingDayController();

    std::string getItemPicture(int item) const override;
    std::string getItemsName() const override { return "eggs"; }
};
