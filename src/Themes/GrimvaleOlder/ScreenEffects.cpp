#include "src/Themes/GrimvaleOlder/ScreenEffects.h"

#include "src/Event/EventCenter.h"
#include "src/SlotGameTheme/Common/SlotShaderEffect.h"
#include "src/SlotGameTheme/Managers/SlotBoardManager.h"
#include "src/SlotGameTheme/OlderBase/ThemeBaseViewControl.h"
#include "src/Themes/GrimvaleOlder/ThemeEvent.h"
#include "src/Themes/GrimvaleScenery/ThemeHost.h"
#include "src/UI/ActionTools.h"

namespace grimvale {

namespace {

constexpr int kRipple = 1200204; // the action that ends it

Node& reels()
{
    return ThemeHost::getInstance().part("node_board_root");
}

} // namespace

ScreenEffects::ScreenEffects(ThemeBaseViewControl& theme) : ThemeBaseViewControlDelegate(theme)
{
    auto tremble = [this](const Value& data) {
        if (!this->theme().isLeft()) playReelTremble(data);
    };
    EventCenter::registerObjectEvent(THEME_EVENT::PLAY_TREMBLE, tremble, theme);
}

// --- Trembling ---

void ScreenEffects::playReelTremble(const Value& data) const
{
    constexpr float kReels = 3; // points
    double time = data["time"].number(85 / 30.0);
    stopReelTremble();
    ActionTools::shakeScene(reels(), time, kReels);
    if (data["no_header_footer"].boolean()) return;
    if (Node* header = theme().getHeader()) ActionTools::shakeScene(*header, time);
    if (Node* footer = theme().getFooter()) ActionTools::shakeScene(*footer, time);
}

void ScreenEffects::stopReelTremble() const
{
    ActionTools::stopShakeScene(reels());
    if (Node* header = theme().getHeader()) ActionTools::stopShakeScene(*header);
    if (Node* footer = theme().getFooter()) ActionTools::stopShakeScene(*footer);
}

// --- Water ---

void ScreenEffects::addWareEffect(double wareTime) const
{
    Node& view = *SlotUIManager::getInstance().getMainView();
    if (view.isActing(kRipple)) return;
    auto* water = view.component<SlotShaderEffect>();
    if (!water) water = &view.attach(std::make_shared<SlotShaderEffect>());
    water->addWareEffectNoLimit({.world_pos = theme().board().getCellWorldPos(3, 2), .strength = 40});
    auto end = [water = Handle<SlotShaderEffect>(*water)] { water->removeWareEffect(); };
    view.run(sequence(delay(wareTime), call(end)), kRipple);
}

void ScreenEffects::removeWareEffect() const
{
    if (auto* water = SlotUIManager::getInstance().getMainView()->component<SlotShaderEffect>())
        water->removeWareEffect();
}

} // namespace grimvale
