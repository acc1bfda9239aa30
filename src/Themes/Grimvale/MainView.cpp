#include "engine/scene/Screen.h"
#include "src/Common/ClassRegistry.h"
#include "src/SlotGameTheme/Common/BaseSlotView.h"

namespace grimvale {

namespace {

class MainView : public BaseSlotView {
public:
    using BaseSlotView::BaseSlotView;

protected:
    void dealOtherThemeAdapt(const ThemeFit& /*fit*/, bool /*have_rank*/) override
    {
        fitLand();
        fitPopups();
    }

private:
    void fitLand();
    void fitPopups();
};

/// The land behind the reels stays where they are, and reaches to the edges of the screen.
void MainView::fitLand()
{
    Node& land = mainThemeScene().need("theme_bg");
    land.setPosition(mainThemeScene().need("down_node").position());
    float centre = land.toWorld({}).y, reach = std::max(centre, Screen::height() - centre);
    land.setScale(std::max(1.f, 2 * reach / land.need("main").height()));
}

/// Popups have their place between header and footer.
void MainView::fitPopups()
{
    constexpr float kHeight = 860, kMiddle = 46; // of a popup, from its origin
    Value lines = getLayoutResult();
    auto top = static_cast<float>(lines["ref_top_y"].number());
    auto bottom = static_cast<float>(lines["ref_bottom_y"].number());
    float scale = std::min(1.f, (top - bottom) / kHeight);
    Node& popups = mainThemeScene().need("dialog_layer");
    popups.setPosition(
        popups.parent()->fromWorld({popups.toWorld({}).x, (top + bottom) / 2 - kMiddle * scale}));
    popups.setScale(scale);
}

const ClassRegistry::Entry mainViewEntry("Themes/Grimvale/MainView", [](const Value& data, const Once<>&) {
    return std::make_shared<MainView>(data["path"].text());
});

} // namespace

} // namespace grimvale
