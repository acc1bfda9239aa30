/*
 * Draws ripples on a screen-sized copy of the view's shaky node, which is rendered anew on each
 * update while a ripple node exists. `water_` replaces the live node and `fragment_` lies over it;
 * both draw from `copy_`, which is released when neither is left. Tagged delay actions on the node
 * end them.
 */
#include "src/SlotGameTheme/Common/SlotShaderEffect.h"

#include "engine/scene/Screen.h"
#include "engine/scene/Window.h"
#include "src/SlotGameTheme/Common/BaseSlotView.h"

namespace {

constexpr double kLasts = 2.1;
constexpr int kSingle = 7001, kJoined = 7002, kFragment = 7003; // tags of the actions that end them

} // namespace

BaseSlotView& SlotShaderEffect::view() const
{
    return dynamic_cast<BaseSlotView&>(node());
}

void SlotShaderEffect::addWareEffect(const Request& info)
{
    if (node().isActing(kSingle)) return;
    // Ends joined ripples together with their timer, which would otherwise cut the new one short.
    removeWareEffect();
    stir(info, kSingle);
}

void SlotShaderEffect::addWareEffectNoLimit(const Request& info)
{
    stir(info, kJoined);
}

void SlotShaderEffect::stir(const Request& info, int timer)
{
    if (!Window::canvas()) return;
    // Read before addWave, which fills `water_`.
    bool isNew = !water_;
    addWave(water_, info, 4);
    if (isNew) {
        water_->setVisible(false);
        frames_ = 0;
    }
    endAfter(kLasts, timer, [this] { removeWareEffect(); });
}

void SlotShaderEffect::addWareEffectInFragment(const Request& info)
{
    if (!Window::canvas()) return;
    addWave(fragment_, info, 1);
    endAfter(info.lifespan + 0.5, kFragment, [this] { remove(fragment_); });
}

/// Makes the water, which covers the screen, when there is none yet.
void SlotShaderEffect::addWave(Handle<Ripple>& water, const Request& info, double usualStrength)
{
    if (!copy_) copy_ = std::make_shared<RenderTarget>(Size{Screen::width(), Screen::height()});
    if (!water) {
        capture();
        water = node().add(std::make_shared<Ripple>(), view().getShakyNode().z());
        water->setFrame(copy_->frame());
        water->setSize(copy_->size());
        water->setPosition(node().fromWorld(Screen::center()));
        setUpdating(true);
    }
    Vec2 centre = info.world_pos.value_or(view().getWareWorldPos().value_or(Screen::center()));
    water->addWave({water->fromWorld(centre), info.ripple_type, info.strength.value_or(usualStrength),
                    info.radius, info.lifespan, info.rippleCycle});
}

void SlotShaderEffect::endAfter(double seconds, int timer, std::function<void()> end)
{
    // Stopping the timer of the same tag restarts the countdown, so the latest request decides the
    // end.
    node().stop(timer);
    node().run(sequence(delay(seconds), call(std::move(end))), timer);
}

void SlotShaderEffect::update(double /*seconds*/)
{
    // Updates 1 and 2 leave the live node on screen; the third shows the water and hides the live
    // node.
    constexpr int kLiveFrames = 2;
    if (copy_) capture();
    if (!water_ || ++frames_ <= kLiveFrames) return;
    water_->setVisible(true);
    view().getShakyNode().setVisible(false);
}

void SlotShaderEffect::capture()
{
    Node& live = view().getShakyNode();
    Vec2 place = live.position();
    bool wasVisible = live.isVisible();
    // The live node may be hidden behind the water, so it is shown and moved to its world place
    // just for the rendering, then both are put back.
    live.setVisible(true);
    live.setPosition(node().toWorld(place));
    copy_->clear();
    copy_->render(live);
    live.setPosition(place);
    live.setVisible(wasVisible);
}

void SlotShaderEffect::removeWareEffect()
{
    if (!water_) return;
    node().stop(kJoined);
    remove(water_);
    view().getShakyNode().setVisible(true);
}

void SlotShaderEffect::remove(Handle<Ripple>& water)
{
    // The handle is emptied first, so the next check counts only ripples that are left.
    if (water) std::exchange(water, {})->removeFromParent();
    if (water_ || fragment_) return;
    setUpdating(false);
    copy_.reset();
}
