#pragma once

#include "src/Common/Once.h"
#include "src/SlotGameTheme/core/BaseThemeModule.h"
#include "src/Themes/GrimvaleScenery/Wheel.h"

namespace grimvale {

/// The wheel bonus: hands the server's decision to the wheel, and what was won to the total win.
class WheelManager : public BaseThemeModule {
public:
    using BaseThemeModule::BaseThemeModule;

protected:
    EventMap getExtraEventMap() override;
    void onInit() override;

private:
    void onTransitionBase2Wheel(const Value& data);
    void onTransitionWheel2Base(const Value& data);
    void onTransitionBase2Free() { wheel_->setFreeSceneShowState(true); }
    void onTransitionFree2Base() { wheel_->setFreeSceneHideState(); }
    void onReconnectFree() { wheel_->setFreeSceneShowState(false); }

    void requestBoost();
    void finish(const Value& win);
    void hideDimmer();

    Handle<Wheel> wheel_;
    std::optional<WheelBonusData> result_; // while the bonus runs
    Value ended_;
};

} // namespace grimvale
