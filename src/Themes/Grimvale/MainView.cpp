#include "src/Common/ClassRegistry.h"
#include "src/SlotGameTheme/Common/BaseSlotView.h"

namespace grimvale {

namespace {

/// The land behind the reels stays where they are.
class MainView : public BaseSlotView {
public:
    using BaseSlotView::BaseSlotView;

protected:
    void dealOtherThemeAdapt(const ThemeFit& /*fit*/, bool /*have_rank*/) override
    {
        mainThemeScene().need("theme_bg").setPosition(mainThemeScene().need("down_node").position());
    }
};

const ClassRegistry::Entry entry("Themes/Grimvale/MainView", [](const Value& data, const Once<>&) {
    return std::make_shared<MainView>(data["path"].text());
});

} // namespace

} // namespace grimvale
