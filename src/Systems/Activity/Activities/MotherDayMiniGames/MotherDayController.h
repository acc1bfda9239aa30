#pragma once

#include "engine/core/Singles.h"
#include "src/Systems/Activity/Activities/SortingGame/SortingGameController.h"

/// The sorting game with flowers. Its tokens are prizes of the challenge ladder.
class MotherDayController : public SortingGameController, public Single<MotherDayController> {
public:
    /// A flower's colour and its kind.
    struct FlowerLook {
        std::string skin;
        int ani_index;
    };

    MotherDayController();

    static FlowerLook getFlowerSpineConfig(int flower);
    std::string getItemPicture(int item) const override;
    std::string getItemsName() const override { return "flowers"; }
};
