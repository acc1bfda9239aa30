#pragma once

#include "engine/text/Label.h"

#include <memory>
#include <optional>
#include <string>

/// The state of one jackpot, for a pool, a level ("grand") and a bet tier. The meters that show it share and
/// advance it.
struct JackpotTier {
    std::optional<double> aimIncrement; // the server's latest increment, until a meter reaches it
    bool isUpdated = false;             // by the server, since the last step of a meter
    double resetValue = 0;              // coins after somebody has won it
    std::optional<double> increment;    // coins on top of that
    double increaseRate = 0;            // coins a step
};

/// Rolls a label's jackpot: the value rises steadily, and reaches the server's value in 30 seconds.
class JackpotMeter : public Component {
public:
    /// A label has one meter. `allowK` shows thousands, "25,000K".
    static JackpotMeter& on(Label& label, bool allowK);

    /// Rescales the jackpot after the bet multiplier has changed.
    void updateMul(double newMul);
    /// Switches to another pool's highest tier, such as the high-bet room's.
    void resetJPByThemeId(int newThemeId);
    /// A locked meter stands still.
    void lockJackpotMeter(bool lock) { lock ? pauseRoll() : resumeRoll(); }
    void pauseRoll() { isPaused_ = true; }
    void resumeRoll() { isPaused_ = false; }
    void stopRoll();
    /// For a meter that does not roll: takes the tier and shows its reset value alone.
    void updateThemeJackpot(std::shared_ptr<JackpotTier> tier);
    /// Draws the label at `baseScale`, and smaller whenever its text would be wider than `maxWidth`.
    void fitTo(float maxWidth, float baseScale = 1);

private:
    friend class JackpotControl;
    void startRoll(int pool, const std::string& level, double betMul, std::shared_ptr<JackpotTier> tier);
    void updateRollData(std::shared_ptr<JackpotTier> tier);
    void step();
    void approach();
    void show(double value);

    std::shared_ptr<JackpotTier> tier_;
    int pool_ = 0;
    std::string level_;
    double betMul_ = 1, mul_ = 1;
    double baseIncreaseRate_ = 0;
    bool allowK_ = false, isPaused_ = false, isNew_ = false;
};
