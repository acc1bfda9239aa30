#pragma once

#include "engine/draw/RenderTarget.h"
#include "engine/draw/Ripple.h"

/// A two-second water ripple over the theme. To use it, attach it to the main view.
class SlotShaderEffect : public Component {
public:
    /// `center` is a point of the screen. Ignored while one of these runs.
    void addWareEffect(const Ripple::Wave& wave);
    /// Adds a ripple to those running; all end two seconds after the latest.
    void addWareEffectNoLimit(const Ripple::Wave& wave);
    void removeWareEffect();

private:
    void stir(const Ripple::Wave& wave, int timer);
    void update(double seconds) override;
    void capture();

    std::shared_ptr<RenderTarget> copy_; // of what the view shows now
    Handle<Ripple> water_;
};
