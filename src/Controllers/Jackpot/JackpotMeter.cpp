/*
 * Rolls a jackpot on a label by a repeating action of 16 steps a second. startRoll() takes a tier
 * from JackpotControl; step() then adds its rate, draws reset value plus increment, and lets
 * approach() adjust the rate when the server has reported or the tier is new to this meter. The
 * tier is shared, so its changes reach other meters that show it.
 */
#include "src/Controllers/Jackpot/JackpotMeter.h"

#include "engine/core/Log.h"
#include "src/Common/FONTS.h"
#include "src/Controllers/Jackpot/JackpotControl.h"

#include <cmath>

namespace {

constexpr double kCatchUp = 30; // seconds
constexpr int kStepAction = 11111111;

} // namespace

JackpotMeter& JackpotMeter::on(Label& label, bool allowK)
{
    auto* meter = label.component<JackpotMeter>();
    if (!meter) meter = &label.attach(std::make_shared<JackpotMeter>());
    meter->allowK_ = allowK;
    meter->isPaused_ = false;
    meter->mul_ = 1;
    return *meter;
}

void JackpotMeter::startRoll(int pool, const std::string& level, double betMul,
                             std::shared_ptr<JackpotTier> tier)
{
    pool_ = pool;
    level_ = level;
    betMul_ = betMul;
    updateRollData(std::move(tier));
    show(tier_->resetValue + *tier_->increment);
    // A label keeps its meter, so an earlier action must end first, or two would advance the
    // value.
    stopRoll();
    node().run(forever(sequence(delay(JackpotControl::kStep), call([this] { step(); }))), kStepAction);
}

void JackpotMeter::stopRoll()
{
    node().stop(kStepAction);
}

void JackpotMeter::updateRollData(std::shared_ptr<JackpotTier> tier)
{
    tier_ = std::move(tier);
    // Must be read before approach() adds its catch-up share, since approach() rebuilds the rate
    // from this plain one each time.
    baseIncreaseRate_ = tier_->increaseRate;
    isNew_ = true;
}

void JackpotMeter::updateThemeJackpot(std::shared_ptr<JackpotTier> tier)
{
    updateRollData(std::move(tier));
    show(tier_->resetValue);
}

void JackpotMeter::fitTo(float maxWidth, float baseScale)
{
    node().setScale(baseScale);
    static_cast<Label&>(node()).shrinkToWidth(maxWidth / baseScale);
}

void JackpotMeter::step()
{
    if (isPaused_) return;
    *tier_->increment += tier_->increaseRate;
    show(tier_->resetValue + *tier_->increment);
    // Cleared on a line of its own, since the || below would skip it when isUpdated is true.
    bool isDue = std::exchange(isNew_, false);
    if (std::exchange(tier_->isUpdated, false) || isDue) approach();
}

/// Until the server tells again, the jackpot rises so much faster that it would be there in time.
void JackpotMeter::approach()
{
    if (!tier_->aimIncrement) return;
    double gap = *tier_->aimIncrement - *tier_->increment;
    tier_->increaseRate = baseIncreaseRate_;
    if (gap > 0) {
        // A gap of 4800 adds 10 coins a step, which 480 steps make up in 30 seconds.
        tier_->increaseRate += gap / kCatchUp * JackpotControl::kStep;
        return;
    }
    // At or past the aim, the value takes the server's figure at once, even if it falls.
    tier_->increment = std::exchange(tier_->aimIncrement, {});
}

void JackpotMeter::show(double value)
{
    std::string text = FONTS::format(allowK_ ? std::floor(value / 1000) : value, true);
    static_cast<Label&>(node()).setText(text + (allowK_ ? "K" : ""));
}

void JackpotMeter::updateMul(double newMul)
{
    if (std::exchange(mul_, newMul) == newMul) return;
    auto& jackpots = JackpotControl::getInstance();
    // betMul_ stays the starting bet, so multipliers do not pile up: from 2, a multiplier of 3
    // gives 6, and a later 4 gives 8.
    double betMul = newMul * betMul_;
    if (auto tier =
            jackpots.takeTier(pool_, level_, betMul, jackpots.getJackpotMultiplier(pool_, level_, betMul)))
        updateRollData(tier);
}

void JackpotMeter::resetJPByThemeId(int newThemeId)
{
    auto& jackpots = JackpotControl::getInstance();
    // With no bet given this is the last tier's multiplier, used both as bet and as tier key.
    betMul_ = jackpots.getJackpotMultiplier(newThemeId, level_);
    if (auto tier = jackpots.takeTier(newThemeId, level_, betMul_, betMul_)) updateRollData(tier);
}
