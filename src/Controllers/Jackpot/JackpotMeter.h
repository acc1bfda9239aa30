#pragma once

#include "engine/text/Label.h"

#include <memory>
#include <optional>
#include <string>

/// What is known of one jackpot: of a pool, a level ("grand") and a tier of bets. All meters that show it
/// share it, and move it on.
struct JackpotTier {
    std::optional<double> aimIncrement; // what the server told last, until a meter is there
    bool isUpdated = false;             // by the server, since the last step of a meter
    double resetValue = 0;              // coins after somebody has won it
    std::optional<double> increment;    // coins on top of that
    double increaseRate = 0;            // coins a step
};

/// Rolls a label's jackpot: it rises by itself, and in 30 seconds comes to what the server told.
class JackpotMeter : public Component {
public:
    /// A label has one meter. `allowK` shows thousands, "25,000K".
    static JackpotMeter& on(Label& label, bool allowK);

    /// The bet has another factor than when the meter was set up. The jackpot follows it.
    void updateMul(double newMul);
    /// Another pool's highest tier: of the room with high bets, say.
    void resetJPByThemeId(int newThemeId);
    /// A locked meter stands still.
    void lockJackpotMeter(bool lock) { isLocked_ = lock; }
    void stopRoll();

private:
    friend class JackpotControl;
    void startRoll(int pool, const std::string& level, double betMul, std::shared_ptr<JackpotTier> tier);
    void updateRollData(std::shared_ptr<JackpotTier> tier);
    void step();
    void approach();
    void show();

    std::shared_ptr<JackpotTier> tier_;
    int pool_ = 0;
    std::string level_;
    double betMul_ = 1, mul_ = 1;
    double baseIncreaseRate_ = 0;
    bool allowK_ = false, isLocked_ = false, isNew_ = false;
};
