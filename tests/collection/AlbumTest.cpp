#include "engine/draw/Sprite.h"
#include "engine/widgets/ListView.h"
#include "src/Model/libMM.h"
#include "src/Systems/Collection/Album/CollectionMainDialog.h"
#include "src/Systems/Collection/CollectionControl.h"
#include "tests/activity/Events.h"

namespace {

struct AlbumScreen : Events {
    /// The player owns the first so many cards, and has seen them.
    void own(int cards, const std::string& more = "")
    {
        // more is pasted into the JSON right after the count, so it has to begin with a comma.
        play({R"(cards {"guides": true, "count": )" + std::to_string(cards) + more + "}", "quit", "start",
              "until 15 shown later_btn", "tap later_btn", "settle 30"});
        auto& control = CollectionControl::getInstance();
        // Hands the live data over as the copy of what the player has seen; without this the owned
        // cards would count as new.
        control.updateSystemData("", control.getData());
    }
    void open(const char* from = "", Once<Value> closed = {})
    {
        CollectionControl::popupCollectionDialog(OpenStyle::AtOnce, {{"from", from}}, std::move(closed));
        play({"step 1", "expect hidden mask_click"});
    }
    void close() { play({"tap header.btn_close", "until 2 gone collection_main", "step 0.5"}); }
    ListView& list() { return dynamic_cast<ListView&>(scenario.need("node_set")); }
};

TEST_F(AlbumScreen, opensOnTheFirstLineThatHasSomethingToDo)
{
    own(50);
    open();
    EXPECT_FLOAT_EQ(list().offset(), 2 * 333);
    close();

    CollectionControl::getInstance().getSystemData().at("album.105").set(8, 0); // a card not seen yet
    open();
    EXPECT_FLOAT_EQ(list().offset(), 333);
    play({"expect hidden line_2.root.node_2.root.completed",
          "expect shown line_2.root.node_3.root.completed"});
}

TEST_F(AlbumScreen, endsWithACurtainForEachOpeningAhead)
{
    play({"clock " + std::to_string(CollectionConfig::pairedOpening(11, 1) + 600)});
    own(0);
    open();
    int lines = CollectionControl::getInstance().getLineCount();
    ASSERT_EQ(list().rowCount(), lines + 2);
    list().jumpToPercent(100);
    std::string last = "line_" + std::to_string(lines + 2);
    play({"step 0.2", "expect shown line_" + std::to_string(lines) + ".root",
          "expect hidden " + last + ".root",
          "expect text " + last + R"(.item_line_preview.root.label_desc "These 3 sets will start on\n)" +
              CollectionSeason::getPreviewOpenInfo().back().open_date + '"',
          "expect shown " + last + ".label_tip"});

    list().jumpTo(0); // the same cells show sets again
    play({"step 0.2", "expect gone label_tip"});
    for (const char* line : {"line_1", "line_2", "line_3"}) {
        EXPECT_TRUE(scenario.need(line).need("root").isVisible());
        // A cell that has not been a curtain may have no such node at all.
        Node* curtain = scenario.need(line).find("item_line_preview");
        EXPECT_FALSE(curtain && curtain->isVisible());
    }
}

TEST_F(AlbumScreen, keepsOnlyTheThumbnailsNearTheView)
{
    own(0);
    open();
    size_t before = Texture::alive();
    list().scrollToPercent(100, 5, ease::linear);
    play({"step 5"});
    EXPECT_LE(Texture::alive(), before + 12);
}

TEST_F(AlbumScreen, aDownloadsRingFollowsItsSetThroughRecycledLines)
{
    play({"bare", "package collection_set_2 slow"});
    own(0);
    play({"until 60 package collection ready", "step 5"});
    open();
    play({"tap line_1.root.node_2.root.btn", "step 1"});
    // All bytes are there, but the package is not installed yet.
    CollectionControl::getInstance().notifyCollectionSetDownloadProgress(2, 100);
    // The line is reused for other sets, which must not inherit the ring of set 2.
    list().jumpToPercent(50);
    play({"step 1", "expect gone download"});
    list().jumpTo(0);
    play({"step 1", R"(expect text line_1.root.node_2.download.lbl "99%")",
          "until 8 popup collection_set_popup"});
}

TEST_F(AlbumScreen, showsALateThumbnailWhenItComes)
{
    play({"bare", "package collection_icon_line_20 slow"});
    own(0);
    play({"until 60 package collection ready", "step 5"});
    open();
    list().scrollToRow(20);
    play({"step 1"});
    auto& thumbnail = dynamic_cast<Sprite&>(scenario.need("line_20.root.node_1.root.sprt_icon"));
    EXPECT_EQ(thumbnail.frame().texture,
              Sheets::picture("#collection_pack/textures/item_set/loading.png").texture);
    play({"until 10 package collection_icon_line_20 ready", "step 0.1"});
    EXPECT_EQ(thumbnail.frame().texture, Texture::load(CollectionControl::getSetIconPath(58)));
}

TEST_F(AlbumScreen, isFollowedByAnOfferOnlyFromTheSidebarAndAfterAPause)
{
    const struct {
        const char *from, *flags;
        int minutesAgo;
        bool pops;
    } cases[] = {{"sidebar", "[1,1,0]", 31, true},
                 {"sidebar", "[1,1,0]", 20, false},
                 {"sidebar", "[]", 31, false},
                 {"adv", "[1,1,0]", 31, false}};
    own(0);
    bool hasPopped = false;
    // The hook refers to a local, so it is taken off at the end of the test.
    popups().opened = [&](const std::string& key) { hasPopped |= key == "card_rush_sale_popup"; };
    for (const auto& [from, flags, minutesAgo, pops] : cases) {
        run({{40012,
              {{"popup", 1}},
              {{"purchase_flag", json::parse(flags).value}, {"end_ts", now() + 999}}}});
        // 31 and 20 minutes lie on either side of the pause that must have passed since the time
        // stored here.
        libMM::setIntegerForKey("login_handle_40012", now() - 60 * minutesAgo);
        hasPopped = false;
        open(from);
        close();
        EXPECT_EQ(hasPopped, pops) << from << flags << minutesAgo;
        play({"settle 10"});
    }
    popups().opened = nullptr;
}

TEST_F(AlbumScreen, invitesToTheGroupAtMilestonesAndThenCallsBack)
{
    // With -1 stored, 360 of 1200 (0.3) invites but 1140 (0.95) does not. After 0.3, 540 (0.45) is
    // too early and 624 (0.52) invites.
    const struct {
        double cached;
        int cards; // of 1200
        bool invites;
    } cases[] = {{-1, 360, true}, {0.3, 540, false}, {0.3, 624, true}, {0.52, 700, false}, {-1, 1140, false}};
    own(8);
    popups().mergePopupConfig("super_group",
                              {.create = [](auto&, auto&) { return std::make_shared<CreatorNode>(); }});
    DataCenter::set("user.offer_pause", {});
    for (const auto& [cached, cards, invites] : cases) {
        libMM::setFloatForKey("cache_collection_card_ratio", cached);
        bool isClosed = false;
        open("", [&](const Value&) { isClosed = true; });
        DataCenter::set("user.card_system.collect_count", cards);
        close();
        EXPECT_EQ(isClosed, !invites) << cached << " " << cards;
        EXPECT_NEAR(libMM::getFloatForKey("cache_collection_card_ratio"), invites ? cards / 1200.0 : cached,
                    1e-6);
        // While the invitation is up the screen's callback has not run yet; going back from it has
        // to release the callback.
        if (invites) play({"expect popup super_group", "back", "step 1"});
        EXPECT_TRUE(isClosed);
        DataCenter::set("user.card_system.collect_count", 8);
    }
}

TEST_F(AlbumScreen, aPickerTileAnnouncesOnlyASetWithACardToSend)
{
    // Both sets own one card twice, but the second copy of card 8 in set 2 is none to send, so
    // only set 1 may answer.
    own(0, R"(, "own": [[1, 2, 2], [2, 8, 2]])");
    auto& picks = record(EVENTNAMES::INBOX::CLICK_CARD_SET);
    auto screen = std::make_shared<CreatorNode>();
    for (int set : {1, 2})
        screen->root()
            .add(CollectionControl::createSetItem(100 + set, CollectionControl::SetItemStyle::Picker))
            .setPosition(0, 300.f * static_cast<float>(set - 1));
    screen->show();
    // A drag of 40 that starts on the button must not count as a tap.
    play({"step 1", "tap set_2.root.btn", "drag set_1.root.btn 0 40"});
    EXPECT_TRUE(picks.empty());
    play({"tap set_1.root.btn"});
    ASSERT_EQ(picks.size(), 1u);
    EXPECT_EQ(picks[0]["set_idx"], 1);
}

} // namespace
