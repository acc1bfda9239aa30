#pragma once

#include "src/Systems/Activity/Boards/Dialogs/GameDialog.h"
#include "src/Systems/Activity/Boards/PrizeWheel.h"
#include "src/Systems/CommonRewards/Prize.h"

/// One spin of a PrizeWheel, which the server decides. Its result is the PrizeParcel of the spin, and nothing
/// when the player has left or the spin has failed. The board pays it:
///
///     openOver("WHEEL_DIALOG", {}, [this](const Value& won) { finishMove(PrizeParcel::unwrap(won), stage());
///     });
class GameWheelDialog : public GameDialog {
public:
    struct Wheel {
        std::vector<PrizeWheel::Sector> sectors;
        std::function<void(Once<Prize>)> requestSpin; // by a Claim, which tells the player of a failure
        /// The sector that an accepted reply names, from 1.
        std::function<int64_t(const Value& reply)> wonSector;
        Value motion = {};
        std::string title = "BONUS WHEEL";
    };

    GameWheelDialog(MiniGameController& played, Wheel wheel);

private:
    bool closesOnBack() const override { return !isSpinning_; }
    void spin();

    Wheel wheel_;
    bool isSpinning_ = false;
};
