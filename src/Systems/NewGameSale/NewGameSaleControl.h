#pragma once

#include "engine/core/Singles.h"
#include "engine/scene/Node.h"
#include "src/Network/Controller.h"
#include "src/Systems/Activity/ActivityEvents.h"

class NewGameSaleIcon;

namespace EVENTNAMES::NEW_GAME_SALE {
inline constexpr const char* BUY_SUCCESS = "NEW_GAME_SALE.BUY_SUCCESS";
} // namespace EVENTNAMES::NEW_GAME_SALE
namespace EVENTNAMES::ACTIVITY_C {
inline constexpr const char* ON_COLLECT_ACTIVITY = "ACTIVITY_C.ON_COLLECT_ACTIVITY";
} // namespace EVENTNAMES::ACTIVITY_C

/// A sale for one slot theme: whoever has bought it collects a second prize once he has spun enough there.
/// The controller puts its icon into that theme.
class NewGameSaleControl : public Controller, public Single<NewGameSaleControl> {
public:
    static constexpr int kId = 40040;
    static constexpr const char* kName = "new_game_sale";

    struct Progress {
        double current, target;
        bool isPurchased, isCollected;

        bool canCollect() const { return isPurchased && !isCollected && current == target; }
        double percent() const { return target > 0 ? 100 * current / target : 0; }
        /// "3/10"
        std::string text() const;
    };

    NewGameSaleControl();

    static Value sale() { return activity(kId); }
    static Progress progress();
    static double secondsLeft();

    /// The icon stays on the screen, but the theme no longer slides it in and out.
    void forgetIcon() { newGameSaleIcon = nullptr; }

private:
    void addIcon(const Value& theme);

    Handle<NewGameSaleIcon> newGameSaleIcon;
};
