#pragma once

#include "engine/draw/RenderTarget.h"
#include "engine/draw/Ripple.h"

#include <optional>

class BaseSlotView;

/// Water ripples over the theme. To use it, attach it to a BaseSlotView.
class SlotShaderEffect : public Component {
public:
    struct Request {
        std::optional<Vec2> world_pos = {}; // default: the view's getWareWorldPos, else the screen's middle
        Ripple::Kind ripple_type = Ripple::Kind::Water;
        std::optional<double> strength = {}; // default: 4, in addWareEffectInFragment 1
        double radius = 800, lifespan = 2, rippleCycle = 0.25;
    };

    /// Shows a rippled copy in place of the view for 2.1 seconds. Ignored while one of these runs.
    void addWareEffect(const Request& info);
    /// Adds a ripple to those running; all end 2.1 seconds after the latest.
    void addWareEffectNoLimit(const Request& info);
    /// Ends the two kinds above.
    void removeWareEffect();
    /// Lays a rippled copy over the view, which stays visible. All such ripples end half a second after the
    /// lifespan of the latest.
    void addWareEffectInFragment(const Request& info);

private:
    BaseSlotView& view() const;
    void stir(const Request& info, int timer);
    void addWave(Handle<Ripple>& water, const Request& info, double usualStrength);
    void endAfter(double seconds, int timer, std::function<void()> end);
    void remove(Handle<Ripple>& water);
    void update(double seconds) override;
    void capture();

    std::shared_ptr<RenderTarget> copy_; // of what the view shows now
    Handle<Ripple> water_, fragment_;    // in place of the view, and over it
    int frames_ = 0;                     // since water_ was made
};
