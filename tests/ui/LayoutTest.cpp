/*
 * Writes small layouts and clips as JSON, opens them through CreatorUITools and checks where nodes
 * stand, how clips move them and what is logged about bad files. write() puts the text into the
 * home folder and open() builds it into a fresh scene, so a test can do both again and again under
 * the same name. Later tests feed in damaged copies of real files and go through all layouts of
 * the game.
 */
#include "app/Client.h"
#include "engine/core/Clock.h"
#include "engine/core/Json.h"
#include "engine/core/Log.h"
#include "engine/core/Random.h"
#include "engine/io/Files.h"
#include "engine/scene/Stage.h"
#include "engine/text/Label.h"
#include "engine/widgets/Button.h"
#include "src/UI/CreatorUI/Animation.h"
#include "src/UI/CreatorUI/CreatorLayout.h"
#include "src/UI/CreatorUITools.h"
#include "tests/ui/Texts.h"
#include "tools/tidy/Tidy.h"

#include <gtest/gtest.h>

#include <filesystem>

namespace {

/// Layouts and clips that a test writes, in a client without a window.
struct Layout : testing::Test {
    // Log lines from the level Warn upwards are kept in told. Tests compare it as a whole, so an
    // unexpected warning fails them too.
    Layout() : client({Files::temporaryFolder("layouts"), 720, 1470, true, false})
    {
        Clock::useVirtual(0);
        logs::setSink([this](logs::Level level, std::string_view line) {
            if (level >= logs::Level::Warn) told += std::string(line) + "\n";
        });
    }
    ~Layout() override { logs::setSink(nullptr); }

    void write(const std::string& name, const std::string& text)
    {
        // Found files, layouts and clips are all remembered by name. Without forgetting them a
        // second write under the same name would have no effect on the next open().
        Files::writePath(Files::inHome("packages/" + name + ".json"), text);
        Files::forgetFound();
        CreatorUITools::getInstance().forgetAll();
        AnimationClip::forgetAll();
    }
    // The running scene owns the returned node, so the reference is good until another scene takes
    // over.
    Node& open(const std::string& name)
    {
        auto scene = std::make_shared<Scene>();
        Node& ui = scene->add(CreatorUITools::getInstance().createUi(name));
        Stage::shared().runScene(scene);
        return ui;
    }
    void pass(double seconds)
    {
        for (double end = Clock::now() + seconds - 0.001; Clock::now() < end;) client.frame(1 / 60.0);
    }

    Client client;
    std::string told;
};

TEST_F(Layout, placesNodesByAnchorFromTheirParentsCorner)
{
    write("a/ui/a", R"([{"name": "a"},
        {"type": "MRNode", "name": "root", "position": {"x": 100, "y": 50}, "children": [
          {"type": "MRButton", "name": "ok", "content_size": {"width": 186, "height": 58}, "children": [
            {"type": "MRNode", "name": "middle", "position": {"x": 93, "y": 29}}]},
          {"type": "MRNode", "name": "7", "visible": false}]}])");
    Node& ui = open("a/ui/a");
    // The button stands on its middle at (100, 50), so its corner is at (100 - 93, 50 - 29) = (7,
    // 21). Its child counts from that corner, and (93, 29) leads back to (100, 50).
    EXPECT_EQ(ui.need("root.ok.middle").toWorld({}), Vec2(100, 50));
    EXPECT_FALSE(ui.need("root.7").isVisible());
    EXPECT_TRUE(ui.find<Button>("root.ok"));
    EXPECT_EQ(told, "");
}

TEST_F(Layout, aBrokenFileGivesOneLineAndAnEmptyContainer)
{
    write("a/ui/broken", "[{\"name\": \"broken\"},\n {\"type\": }]");
    // Three openings give one line in the log: a broken file is reported when it is first read and
    // not each time.
    for (int i = 0; i < 3; ++i) EXPECT_TRUE(open("a/ui/broken").children().empty());
    EXPECT_EQ(told, "layout a/ui/broken: line 2: Invalid value.\n");
    told.clear();
    EXPECT_TRUE(open("a/ui/missing").children().empty());
    EXPECT_EQ(told, "layout a/ui/missing: there is no such file\n");
}

TEST_F(Layout, aMissingNodeIsNamedWithItsLayout)
{
    write("a/ui/a", R"([{"name": "a"}, {"type": "MRNode", "name": "root"}])");
    Node& ui = open("a/ui/a");
    // need() throws where find() gives nothing. The message carries the full path that was asked
    // for and the name from the layout's header.
    try {
        ui.need("root.button");
        FAIL();
    } catch (const std::runtime_error& error) {
        EXPECT_STREQ(error.what(), "there is no node root.button of that kind in a");
    }
}

TEST_F(Layout, clipsMoveWhatTheyFindAndHoldTheirEnd)
{
    // The clip holds the cases that real ones bring: a curve without keys, a path to no node and
    // an event without a name. All of them are passed over without a warning to the caller.
    write("a/clips/open", R"({"_name": "open", "_duration": 1, "wrapMode": 1, "curveData": {
        "props": {"scale": [{"frame": 0, "value": {"x": 0, "y": 0}}, {"frame": 0.5, "value": {"x": 1, "y": 1}}],
                  "angle": []},
        "paths": {"in/button": {"props": {"opacity": [{"frame": 0.5, "value": 0}, {"frame": 1, "value": 200}]}},
                  "nobody": {"props": {"y": [{"frame": 0, "value": 5}]}}}},
        "events": [{"frame": 0, "func": "", "params": []}, {"frame": 0.7, "func": "box_show", "params": []}]})");
    write("a/ui/a", R"([{"name": "a"}, {"type": "MRNode", "name": "root", "children": [
        {"type": "MRNode", "name": "in", "children": [{"type": "MRNode", "name": "button"}]}],
        "controllerList": [{"name": "UI/CreatorUI/Animation",
                            "config": {"clipList": ["a/clips/open"], "defaultClip": "a/clips/open"}}]}])");
    Node& root = open("a/ui/a").need("root");
    auto& animation = *root.component<Animation>();
    std::string heard;
    animation.onEvent([&](const std::string& event) { heard += event; });
    animation.setHandler("open", [&] { heard += ".end"; });
    animation.playCurrent();
    // The first key is applied by the start itself, before any frame.
    EXPECT_EQ(root.scale(), Vec2(0, 0));
    // Keys are placed in seconds. The scale goes from 0 to 1 in half a second, so it is at 0.5
    // now.
    pass(0.25);
    EXPECT_NEAR(root.scale().x, 0.5, 0.02);
    EXPECT_EQ(heard, "");
    // At 0.75 s the event of 0.7 s has been heard, and the opacity is halfway from 0 at 0.5 s to
    // 200 at 1 s.
    pass(0.5);
    EXPECT_EQ(heard, "box_show");
    EXPECT_NEAR(root.need("in.button").opacity(), 100, 3);
    // The handler is called at the end of the clip, after its events, and the last values remain.
    pass(1);
    EXPECT_EQ(heard, "box_show.end");
    EXPECT_EQ(root.need("in.button").opacity(), 200);
}

TEST_F(Layout, rowsTakeTheSizeOfWhatIsShown)
{
    write("a/ui/a", R"([{"name": "a"}, {"type": "MRNode", "name": "row", "children": [
        {"type": "MRNode", "name": "1", "content_size": {"width": 30, "height": 10}},
        {"type": "MRNode", "name": "2", "content_size": {"width": 99, "height": 10}, "visible": false},
        {"type": "MRNode", "name": "3", "content_size": {"width": 20, "height": 10}, "scale": {"x": 2, "y": 2}}],
        "controllerList": [{"name": "UI/CreatorUI/CreatorLayout", "config": {"type": 1, "resizeMode": 1, "spacingX": 10}},
                           "UI/CreatorUI/CreatorLayout"]}])");
    Node& row = open("a/ui/a").need("row");
    // The row is 30 + 10 + 20 * 2 = 80 wide: the hidden node takes no room, and the scale counts.
    // Node 3 stands on its middle, at 30 + 10 + 20. The same controller listed again without
    // settings does not undo those of the first.
    EXPECT_EQ(row.width(), 80);
    EXPECT_EQ(row.need("3").x(), 60);
    CreatorLayout::on(row).setSpacingX(0);
    CreatorLayout::on(row).updateLayout();
    EXPECT_EQ(row.width(), 70);
}

TEST_F(Layout, aLayoutControllerWithoutSettingsMakesARow)
{
    write("a/ui/a", R"([{"name": "a"}, {"type": "MRNode", "name": "row", "children": [
        {"type": "MRNode", "name": "1", "content_size": {"width": 30, "height": 10}},
        {"type": "MRNode", "name": "2", "content_size": {"width": 20, "height": 10}}],
        "controllerList": ["UI/CreatorUI/CreatorLayout"]}])");
    Node& row = open("a/ui/a").need("row");
    // The defaults resize the row and leave no gaps: 30 + 20 = 50, with the second node's middle
    // at 30 + 10.
    EXPECT_EQ(row.width(), 50);
    EXPECT_EQ(row.need("2").x(), 40);
}

/// Changes a few bytes, as a broken transfer or a slip of the hand does.
std::string mutate(std::string text, Random& random)
{
    static const std::string_view scraps[] = {"{", "}",  "[",     "]",    "\"", ",",
                                              ":", "-1", "1e300", "null", "0",  "\"MRSpine\""};
    // The check for an empty text is needed because the range below would end at -1.
    for (int64_t i = random.whole(1, 6); i > 0 && !text.empty(); --i) {
        auto at = static_cast<size_t>(random.whole(0, static_cast<int64_t>(text.size()) - 1));
        auto length = static_cast<size_t>(random.whole(0, 12));
        // A length that reaches beyond the end is fine, as replace() stops at the end of the
        // string.
        text.replace(at, length, scraps[random.whole(0, std::size(scraps) - 1)]);
    }
    return text;
}

TEST_F(Layout, noMutatedFileBreaksTheGame)
{
    // The fixed seed makes the same files in each run, so a failure can be repeated.
    Random random(7);
    std::string layout = *Files::read("testcard/ui/card.json"),
                clip = *Files::read("testcard/clips/open.json");
    // Most cuts break the text itself; changed numbers and names reach the nodes.
    int rounds = getenv("VEXA_LONG") ? 20000 : 1000;
    // There is no expectation in the loop, and warnings are allowed. The test fails by a crash or
    // by an exception that gets out of opening the layout or running its first frames.
    for (int i = 0; i < rounds; ++i) {
        write("testcard/clips/open", mutate(clip, random));
        write("a/ui/a", mutate(layout, random));
        open("a/ui/a");
        pass(0.05);
    }
}

/// Every layout of the game: its header tells what is in it, all that it names is there, and every text has
/// the room it needs.
TEST_F(Layout, allAreTidyAndComplete)
{
    std::string root = Client::resourceFolders().back();
    // Checked at the end, because a wrong folder would otherwise pass without testing a single
    // layout.
    int count = 0;
    for (const std::string& file : Files::listPath(root)) {
        if (file.find("/ui/") == std::string::npos) continue;
        ++count;
        std::string text = *Files::readPath(root + "/" + file);
        json::Parsed layout = json::parseRelaxed(text);
        ASSERT_EQ(layout.error, "") << file;
        // The header is completed and the whole value written anew, and the result must equal the
        // file byte for byte. So a wrong header and a wrong order or spacing fail at the same
        // check.
        Tidy::completeHeader(layout.value, std::filesystem::path(file).stem());
        EXPECT_EQ(text, Tidy::write(layout.value)) << file << ": put it in order with vexa_lumo --tidy";
        // Drops what the last file has told, so that a warning is counted for its own layout.
        told.clear();
        // Without its ending, the path below the resource folder is the name under which a layout
        // is opened.
        Node& ui = open(file.substr(0, file.rfind('.')));
        EXPECT_EQ(told, "") << file;
        EXPECT_EQ(textsThatLeaveTheirBox(ui), "") << file;
    }
    EXPECT_GT(count, 0);
}

} // namespace
