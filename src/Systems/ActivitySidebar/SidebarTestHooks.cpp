/*
 * Gives developers buttons and a stress loop for trying the sidebar on a device; debug builds
 * alone contain it. The buttons run the small functions at the top, while the loop drives the view
 * through its own show and hide calls.
 */
#include "src/Systems/ActivitySidebar/SidebarTestHooks.h"

#ifdef VEXA_DEBUG

#include "engine/core/Log.h"
#include "engine/core/Text.h"
#include "platform/Native.h"
#include "src/Controllers/Download/DownloadController.h"
#include "src/Ports/Services.h"
#include "src/Systems/ActivitySidebar/ActivitySidebarNode.h"
#include "src/UI/UICommonButton.h"

namespace {

// Shared by start and stop, so that the loop can be found among the view's other actions.
constexpr int PRESSURE_TEST_TAG = 1000;

void testTextShare()
{
    Native::shareText("VEXA LUMO", "这是一个测试分享内容",
                      Services::value("WebShopUrlConfig.SHOP_SHARE_URL").text());
}

void testScreenshotShare()
{
    Native::shareScreenshot("VEXA LUMO 截屏", "这是我分享的游戏截屏");
}

void testImageShare()
{
    Native::shareImage("res/commontips/nopack/green_wheel.png", "VEXA LUMO", "这是我分享的游戏图片");
}

void printDownloadRecords()
{
    DownloadController::getInstance().printDownloadRecords({}, true);
}

void logMemory()
{
    logs::info(format("当前内存: %.0f KB", Native::getMemoryInUse() / 1024));
}

} // namespace

void SidebarTestHooks::addTestTouchList(ActivitySidebarNode& view)
{
    auto addButton = [&view](const std::string& name, void (*hook)(), double size, Vec2 place) -> auto&
    {
        // Name and hook are copied, because the button is tapped long after the loop below has
        // ended.
        auto touched = [name, hook] {
            logs::debug("ActivitySidebarNode: " + name);
            if (hook) hook();
        };
        auto& button = UICommonButton::create(view, {name, touched, size, "green", place});
        button.setName(name);
        return button;
    };
    // Raised by 50 before each button is placed, so the four stand at -950, -900, -850 and -800.
    float y = -1000;
    for (auto [name, hook] : {std::pair("test_text_share", &testTextShare),
                              {"test_screenshot_share", &testScreenshotShare},
                              {"test_image_share", &testImageShare},
                              {"test_download_record", &printDownloadRecords}})
        addButton(name, hook, 3, {-300, y += 50});

    // Takes the place of any earlier listener. The button is held by a handle and tested at each
    // change, since the listener belongs to the states and not to the button.
    view.states().onChange = [test_btn = Handle(addButton("test", nullptr, 2, {-500, -500}))](
                                 SidebarState from, SidebarState to) {
        if (test_btn)
            test_btn->setCaption(format("%s to %s", SidebarStates::nameOf(from), SidebarStates::nameOf(to)));
    };
}

void SidebarTestHooks::testPressure(ActivitySidebarNode& view)
{
    // One round takes 0.4 in delays and logs the memory twice, before opening and before closing.
    view.run(forever(sequence(call(logMemory), call([&view] { view.showSidebar(); }), delay(0.2),
                              call(logMemory), call([&view] { view.hideSidebar(); }), delay(0.2))),
             PRESSURE_TEST_TAG);
}

void SidebarTestHooks::stopPressureTest(ActivitySidebarNode& view)
{
    view.stopOne(PRESSURE_TEST_TAG);
}

#endif
