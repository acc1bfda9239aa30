/*
 * Opens the game's dialogs in a client without a player and checks that they fit the screen, log
 * nothing bad and close again. One part uses a bare client and a table of dialogs with their data,
 * opened on three screen heights and measured for texts and buttons that stick out. The other
 * starts a whole game through Scenario and goes through all keys that PopupController knows.
 * Warnings are gathered in told, which has to be emptied between cases.
 */
#include "app/Client.h"
#include "engine/core/Clock.h"
#include "engine/core/Log.h"
#include "engine/io/Files.h"
#include "engine/scene/Screen.h"
#include "engine/scene/Stage.h"
#include "engine/widgets/Button.h"
#include "server/Calendar.h"
#include "src/Common/ClassRegistry.h"
#include "src/Ports/Packages.h"
#include "src/StartList.h"
#include "src/UI/Popup/PopupController.h"
#include "tests/ui/Texts.h"
#include "tools/scenario/Scenario.h"

#include <gtest/gtest.h>

namespace {

// A client of 720 by 1470 on a virtual clock that starts at 0, with the modules of the start list
// loaded. Log lines from the level Warn upwards are collected in told.
struct Dialogs : testing::Test {
    Dialogs() : client({Files::temporaryFolder("dialogs"), 720, 1470, true, false})
    {
        Clock::useVirtual(0);
        logs::setSink([this](logs::Level level, std::string_view line) {
            if (level >= logs::Level::Warn) told += std::string(line) + "\n";
        });
        for (const auto& module : startList()) module.load();
    }
    // The sink holds a pointer to this fixture, so it has to be taken away before told is
    // destroyed.
    ~Dialogs() override { logs::setSink(nullptr); }

    void pass(double seconds)
    {
        for (double end = Clock::now() + seconds - 0.001; Clock::now() < end;) client.frame(1 / 60.0);
    }

    Client client;
    std::string told;
};

/// The buttons that a player sees but cannot reach whole.
std::string buttonsOffScreen(const Node& node)
{
    std::string told;
    if (auto* button = dynamic_cast<const Button*>(&node);
        button && button->isShown() && button->isTouchable()) {
        // The corners are carried into world coordinates, so the scale and place of all parents
        // count. The y axis points upwards: a box leaves the screen at the top when top() exceeds
        // the height.
        Rect box = button->world().bounds({0, 0, button->width(), button->height()});
        if (box.x < 0 || box.y < 0 || box.right() > Screen::width() || box.top() > Screen::height())
            told += button->path() + "\n";
    }
    for (const auto& child : node.children()) told += buttonsOffScreen(*child);
    return told;
}

struct DialogCase {
    const char* name; // a popup's key, or a dialog's class
    // Stays empty for dialogs that are opened by their name alone.
    Value data;
};

TEST_F(Dialogs, fitOnEveryScreen)
{
    // A name appears several times where its data leads to different contents, such as a gift, a
    // bonus or an expired link.
    const DialogCase cases[] = {
        {"UI/Dialog/ConnectLostDialog"},
        {"UI/Dialog/sessionErrorDialog"},
        {"UI/Dialog/SyncLogoutDialog"},
        {"invalid_ip", {{"ip_state", 1}}},
        {"invalid_ip", {{"ip_state", 2}}},
        {"UI/Dialog/LoginErrorDialog"},
        {"Systems/Lobby/PolicyDialog"},
        {"download_error_pop", {{"down_type_enum", 2}, {"down_key", "inbox"}}},
        {"exit"},
        {"new_version"},
        {"purchase_progress"},
        {"purchase_fail", {{"code", 7}, {"msg", "newpay_failed"}}},
        {"purchase_recovery"},
        {"bonus_center_purchase_fail"},
        {"coins_swell_popup"},
        {"deal_special_popup"},
        {"ooc_popup"},
        {"update01"},
        {"update02", {{"name", "The Grand Carnival of the Wild Wolves"}}},
        {"web_otp_login_dialog"},
        {"community_dialog"},
        {"rate_us"},
        {"lowest_free"},
        {"lowest_free_wheel"},
        {"cash_bonus"},
        {"facebook_new_popup", {{"type", 0}}},
        {"facebook_new_popup", {{"type", 1}}},
        {"facebook_new_popup", {{"type", 2}}},
        {"facebook_new_bind_error_popup", {{"platform", "samsung"}}},
        {"gift_link", {{"result", "gift"}, {"rewards", {{"coins", 123456789}, {"chips", 200}}}}},
        {"gift_link", {{"result", "gift"}, {"vvip", 1}, {"rewards", {{"coins", 1}}}}},
        {"gift_link", {{"result", "bonus"}, {"rewards", {{"coins", 1}}}}},
        {"gift_link_result", {{"result", "collected"}, {"next", 4000}}},
        {"gift_link_result", {{"result", "expired"}, {"vvip", 1}}},
    };
    auto& popups = PopupController::getInstance();
    for (Size screen : {Size{720, 1470}, {720, 960}, {720, 1600}}) {
        client.resize(static_cast<int>(screen.width), static_cast<int>(screen.height));
        for (const auto& [name, data] : cases) {
            SCOPED_TRACE(std::string(name) + " on " + std::to_string(static_cast<int>(screen.height)));
            // A fresh scene for each case leaves the dialog of the last case behind, which is what
            // makes exactly one open dialog a fair demand below.
            Stage::shared().runScene(std::make_shared<Scene>("scene"));
            // Names without a popup configuration are class names: the dialog is created from the
            // registry and shows itself.
            if (popups.getPopupDialogConfig(name))
                popups.popupDialogDirectly(name, data);
            else
                ClassRegistry::create<CreatorNode>(name, data)->show();
            // The boxes are measured after a second and a half of frames, not at the moment of
            // opening.
            pass(1.5);
            auto open = popups.openDialogs();
            // This has to be an ASSERT: front() of an empty list is undefined.
            ASSERT_EQ(open.size(), 1);
            EXPECT_TRUE(open.front()->node().isShown());
            EXPECT_EQ(textsThatLeaveTheirBox(*open.front()), "");
            EXPECT_EQ(buttonsOffScreen(*open.front()), "");
            EXPECT_EQ(told, "");
            // Otherwise the warnings of one dialog would fail all cases after it.
            told.clear();
        }
    }
}

TEST_F(Dialogs, ofAFailedPackageWaitForNoPackage)
{
    auto scene = std::make_shared<Scene>("scene");
    Stage::shared().runScene(scene);
    // Every package is reported as not here, also the one that the dialog itself would need. No
    // frame passes before the check, so the dialog has to open at once instead of waiting for a
    // download. The answer is tied to the scene.
    Ports::Packages::isHere.provide(*scene, [](const auto&) { return false; });
    PopupController::getInstance().popupDialogDirectly("download_error_pop", {{"down_key", "commontips"}});
    EXPECT_TRUE(PopupController::getInstance().getDialogByKey("download_error_pop"));
}

/// A rare dialog may open only once in a month of play. Here each opens on a short screen, with what the
/// server tells of its event.
TEST(EveryPopup, opensAndClosesWithoutAnError)
{
    // The level and the events are set before the start, so the game begins with all of them in
    // place.
    Scenario scenario(Files::temporaryFolder("popups"));
    scenario.playLine("size 720 960");
    scenario.playLine("level 100");
    for (const Value& row : Calendar::rows().list()) scenario.playLine("event " + row["name"].text());
    for (const char* line : {"start", "until 10 shown play_btn", "tap play_btn", "step 5"})
        scenario.playLine(line);

    auto& popups = PopupController::getInstance();
    popups.setPopupState(false); // the events' greetings wait
    auto closeAll = [&] {
        // Hiding is followed by one frame, so that the closing can take effect before anyone
        // looks.
        for (const auto& dialog : popups.openDialogs()) dialog->hide();
        scenario.step(1 / 60.0);
    };
    // Clears away what the start of the game has opened, or it would be open along with the first
    // popup.
    closeAll();
    for (const std::string& key : popups.keys()) {
        // The error count runs on through the whole test, so each popup is measured by the
        // difference. The expectations do not stop the loop, and one run names all popups that
        // fail.
        int errorsBefore = errors::count();
        popups.popupDialogDirectly(key);
        scenario.step(1 / 60.0);
        closeAll();
        EXPECT_EQ(errors::count(), errorsBefore) << key;
        EXPECT_FALSE(popups.getDialogByKey(key)) << key;
    }
}

} // namespace
