#include "engine/Screen.h"
#include "src/Common/ClassRegistry.h"
#include "src/SlotGameTheme/Common/BaseSlotView.h"

namespace grimvale {

namespace {

/// The land behind the reels stays where they are, and reaches to the edges of the screen.
class MainView : public BaseSlotView {
public:
    using BaseSlotView::BaseSlotView;

protected:
    void dealOtherThemeAdapt(const ThemeFit& /*fit*/, bool /*have_rank*/) override
    {
        Node& land = mainThemeScene().need("theme_bg");
        land.setPosition(mainThemeScene().need("down_node").position());
        float centre = land.toWorld({}).y, reach = std::max(centre, Screen::height() - centre);
        land.setScale(std::max(1.f, 2 * reach / land.need("main").height()));
    }
};

const ClassRegistry::Entry entry("Themes/Grimvale/MainView", [](const Value& data, const Once<>&) {
    return std::make_shared<MainView>(data["path"].text());
});

} // namespace

} // namespace grimvale
