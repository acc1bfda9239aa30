/*
 * Checks two pieces of theme interface in a running client: how a view scales and places its
 * content, and how a popup closes when its layout is incomplete. Both use the fixture's scene and
 * read positions or handles after the work is done.
 */
#include "engine/scene/Screen.h"
#include "src/SlotGameTheme/Common/BaseSlotDialog.h"
#include "src/SlotGameTheme/Common/BaseSlotView.h"
#include "tests/slots/Theme.h"

namespace {

struct OpenView : BaseSlotView {
    // The using lines make inherited methods public, so that the test can call them directly.
    OpenView() : BaseSlotView("theme_test/ui/main_game") {}
    using BaseSlotView::adaptThemePosAndScale2;
    using BaseSlotView::fixAdaptOfDown;
};

TEST_F(Theme, aDownFitKeepsTheContentOnTheFooterWhateverItsCentre)
{
    auto& view = Stage::shared().scene()->add(std::make_shared<OpenView>());
    view.setPosition(Screen::center());
    // The band reaches from y 100 to y 600 whatever the window's height. A theme of 1000 gets
    // scale 0.5 in it, and its middle is at 100 + 250 = 350.
    Value band{{"delta_top", Screen::height() - 600},
               {"delta_bottom", 100},
               {"adaptation_solution", Value::list({Value::list({0, "down"})})}};
    Value adapt_config{{"theme_height", 1000}, {"to_center_delta", 40}, {"no_rank", band}};
    // Fitting twice must give the same result; a fit that built on the last one would shrink the
    // content again.
    for (int fits = 0; fits < 2; ++fits)
        view.adaptThemePosAndScale2({{"adapt_config", adapt_config}, {"have_rank", false}});
    EXPECT_EQ(view.getLayoutResult()["scale"].number(), 0.5);
    EXPECT_NEAR(view.mainThemeScene().need("down_node.down_node").toWorld({}).y, 350, 0.01);
    EXPECT_NEAR(view.getLayoutResult()["theme_top_distance"].number(), 20, 0.01);

    view.fixAdaptOfDown();
    EXPECT_NEAR(view.mainThemeScene().need("down_node").toWorld({}).y, 380, 0.01);
}

TEST_F(Theme, aPopupWhoseLayoutLacksItsNodesStillClosesByItself)
{
    std::string folder = Files::temporaryFolder("bare_popup");
    Files::writePath(folder + "/bare/ui/popup.json", R"([{"name": "popup"},
        {"type": "MRNode", "name": "root", "controllerList": [{"name": "dialogConfig", "config": {
            "dialog_type": 2, "btn_info": {"node": "btn"}, "spine_info": {"node": "wolf"},
            "label_info": {"node": "num", "max_width": 0, "max_length": 0}, "auto_close_time": 1}}]}])");
    Files::setSearchPaths({folder});
    int ends = 0;
    Value data{{"path", "bare/ui/popup"},
               {"end_callback", Value::function([&ends](const Value&) { return Value(++ends); })}};
    Handle<Node> popup = layout->add(std::make_shared<BaseSlotDialog>(data));
    // The popup closes after one second: it is there at 0.9 and gone at 1.2, and its callback ran
    // once.
    pass(0.9);
    EXPECT_TRUE(popup);
    pass(0.3);
    EXPECT_FALSE(popup);
    EXPECT_EQ(ends, 1);
}

} // namespace
