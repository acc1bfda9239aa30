#include "src/SlotGameTheme/Common/SlotShaderEffect.h"

#include "engine/scene/Screen.h"
#include "engine/scene/Window.h"
#include "src/SlotGameTheme/core/ThemeViews.h"

namespace {

constexpr double kLasts = 2.1;
constexpr int kSingle = 7001, kJoined = 7002; // the actions that end them

Node& layoutOf(const Node& view)
{
    return dynamic_cast<const ThemeMainView&>(view).mainThemeScene();
}

} // namespace

void SlotShaderEffect::addWareEffect(const Ripple::Wave& wave)
{
    if (node().isActing(kSingle)) return;
    removeWareEffect();
    stir(wave, kSingle);
}

void SlotShaderEffect::addWareEffectNoLimit(const Ripple::Wave& wave)
{
    stir(wave, kJoined);
}

void SlotShaderEffect::stir(const Ripple::Wave& wave, int timer)
{
    if (!Window::canvas()) return;
    if (!water_) {
        Size screen{Screen::width(), Screen::height()};
        copy_ = std::make_shared<RenderTarget>(screen);
        water_ = node().add(std::make_shared<Ripple>());
        capture();
        water_->setFrame(copy_->frame());
        water_->setSize(screen);
        water_->setPosition(node().fromWorld(Screen::center()));
        setUpdating(true);
    }
    water_->addWave(wave);
    node().stop(timer);
    node().run(sequence(delay(kLasts), call([this] { removeWareEffect(); })), timer);
}

void SlotShaderEffect::update(double /*seconds*/)
{
    if (water_) capture();
}

/// The water lies over the whole screen, so the view itself need not be drawn.
void SlotShaderEffect::capture()
{
    Node& layout = layoutOf(node());
    Vec2 place = layout.position();
    layout.setVisible(true);
    layout.setPosition(node().fromWorld({}) * -1 + place);
    copy_->clear();
    copy_->render(layout);
    layout.setPosition(place);
    layout.setVisible(false);
}

void SlotShaderEffect::removeWareEffect()
{
    if (!water_) return;
    setUpdating(false);
    node().stop(kJoined);
    water_->removeFromParent();
    copy_.reset();
    layoutOf(node()).setVisible(true);
}
