/*
 * Plays a real game up to the lobby through Scenario and checks what the lobby shows for the
 * features, levels and themes at hand. Features are stood in for by ports provided on a plain
 * node, and withdrawn by letting that node go. Most steps are lines of the scenario's script,
 * while levels and popups are also set directly. Where a test changes what the lobby is built
 * from, it calls reopen() before it looks.
 */
#include "src/Ports/Lobby.h"
#include "engine/io/Files.h"
#include "engine/text/Label.h"
#include "engine/widgets/ScrollView.h"
#include "src/Model/User.h"
#include "src/Ports/Achievements.h"
#include "src/Ports/Activities.h"
#include "src/Ports/Collection.h"
#include "src/Ports/EventsCenter.h"
#include "src/Ports/Inbox.h"
#include "src/Ports/Profile.h"
#include "src/Ports/Sidebar.h"
#include "src/Ports/Store.h"
#include "src/UI/Popup/PopupController.h"
#include "tools/scenario/Scenario.h"

#include <gtest/gtest.h>

namespace {

/// A player of level 5 in the lobby.
struct InLobby : testing::Test {
    InLobby()
    {
        // The level is set before the start, and the wait for a theme's poster makes sure that the
        // lobby is there before a test begins.
        play({"level 5", "start", "until 10 shown play_btn", "tap play_btn", "until 5 shown theme_12002"});
    }
    void play(std::initializer_list<std::string> steps)
    {
        for (const std::string& step : steps) scenario.playLine(step);
    }
    // Builds the lobby scene anew and gives it half a second, so that it takes in ports and themes
    // that have changed since.
    void reopen()
    {
        Ports::Lobby::initScene("LobbyScene", false);
        play({"step 0.5"});
    }
    bool isShown(const char* path)
    {
        // A node that does not exist counts as not shown, so a button may be hidden or left out
        // altogether.
        Node* node = scenario.find(path);
        return node && node->isShown();
    }
    // The box is given in world coordinates, because the nodes compared have different parents.
    Rect worldBox(const char* path)
    {
        Node& node = scenario.need(path);
        return node.world().bounds({0, 0, node.width(), node.height()});
    }

    Scenario scenario{Files::temporaryFolder("lobby")};
};

TEST_F(InLobby, showsAButtonExactlyWhileItsFeatureIsPresent)
{
    const std::pair<const Port<void()>&, const char*> buttons[] = {
        {Ports::Store::openStore, "buy_btn_2"},
        {Ports::Store::openDeals, "deal_btn1"},
        {Ports::EventsCenter::openCenter, "events_node.events"},
        {Ports::Profile::openProfile, "head_btn"},
        {Ports::Inbox::openInbox, "inbox_node.btn_main"},
        {Ports::Achievements::openMain, "achieve_node.btn"},
        {Ports::Collection::openAlbum, "collection_node.root.btn"},
    };
    // The game is started again at level 100, as at level 5 some of these buttons would be locked.
    play({"quit", "level 100", "start", "until 10 shown later_btn", "tap later_btn",
          "until 5 shown theme_12002"}); // unlocks all
    for (const auto& [port, button] : buttons) {
        int opened = 0;
        // The port is provided as long as this node lives. Resetting the pointer takes the feature
        // away, and the next lobby must do without its button.
        auto feature = std::make_shared<Node>();
        port.provide(*feature, [&] { ++opened; });
        reopen();
        play({std::string("tap ") + button});
        EXPECT_EQ(opened, 1) << button;
        feature.reset();
        reopen();
        EXPECT_FALSE(isShown(button)) << button;
    }
}

TEST_F(InLobby, thePosterMakesRoomForAdvertsAndSidebar)
{
    auto events = std::make_shared<Node>();
    // Both features claim their room without putting anything into it; the answers alone make the
    // poster move aside.
    Ports::Activities::fillLobbyAdverts.provide(*events, [](Node&) { return true; });
    Ports::Sidebar::fillLobbySidebar.provide(*events, [](Node&, const auto& tellRoom) { tellRoom(true); });
    for (const char* size : {"size 720 960", "size 720 1600"}) {
        play({size, "step 0.5"});
        // On the lowest and on the highest screen the poster must end below the adverts and left
        // of the sidebar, and must not reach down into the lowest 120 units.
        Rect poster = worldBox("theme_12002");
        EXPECT_LE(poster.y + poster.height, worldBox("adv_node").y) << size;
        EXPECT_LE(poster.x + poster.width, worldBox("sidebar_node").x) << size;
        EXPECT_GE(poster.y, 120) << size;
    }
}

TEST_F(InLobby, theUnlockPopupShowsEveryTheme)
{
    // Up to seven themes fit without scrolling, and eleven need the slider. All entries name the
    // same theme, so equal ones must not be merged.
    for (size_t count : {1, 3, 7, 11}) {
        Value themes = Value::table();
        for (size_t i = 0; i < count; ++i) themes.add({{"theme_id", 12002}});
        PopupController::getInstance().popupDialogDirectly("level_up_unlock_theme",
                                                           {{"level", 5}, {"themes", themes}});
        play({"step 2"});
        size_t shown = 0;
        for (const char* group : {"theme_node", "Node_Layout"})
            for (const auto& slot : scenario.need(group).children())
                shown += slot->isShown() && slot->find("theme_icon");
        EXPECT_EQ(shown, count);
        EXPECT_EQ(isShown("slider_bg"), count > 7);
        if (count > 7) {
            // A touch on a popup that scrolls must not close it, and there must be something to
            // scroll.
            play({"touch 360 735", "step 1", "expect popup level_up_unlock_theme"});
            EXPECT_GT(dynamic_cast<ScrollView&>(scenario.need("ScrollView")).range(), 0);
        }
        play({"back", "until 2 popup none"});
    }
}

/// The reply to a spin that the player did not wait for brings it.
TEST_F(InLobby, aNewLevelLiftsTheLocksAtOnce)
{
    play({R"(set user.lobby.themeInfo [{"theme_id":1,"need_level":100}])"});
    reopen();
    const char* locks[] = {"theme_1.theme_icon.root.lock", "achieve_node.lock"};
    for (const char* lock : locks) EXPECT_TRUE(isShown(lock)) << lock;
    // No frame passes between the new level and the check, so the locks have to react to the
    // change itself.
    User::getInstance().setLevel(100);
    for (const char* lock : locks) EXPECT_FALSE(isShown(lock)) << lock;
}

TEST_F(InLobby, aJumpOfSeveralLevelsPresentsTheThemesInBetween)
{
    play({R"(set user.lobby.themeInfo [{"theme_id":1,"need_level":5},{"theme_id":2,"need_level":6},)"
          R"({"theme_id":3,"need_level":7},{"theme_id":4,"need_level":9}])"});
    // From level 5 to 8 the themes for 6 and 7 are new. The one for 5 was open before, and the one
    // for 9 stays locked, which leaves two.
    User::getInstance().setLevel(8);
    play({"until 2 popup level_up_unlock_theme"});
    size_t shown = 0;
    for (const auto& slot : scenario.need("theme_node").children())
        shown += slot->find("theme_icon") != nullptr;
    EXPECT_EQ(shown, 2u);
}

} // namespace
