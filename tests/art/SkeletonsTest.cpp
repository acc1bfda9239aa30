/*
 * Makes skeletons from tables and layouts and plays them in the engine to see that nothing asked
 * for is absent. Sources are written under art or res, make turns them into files under out, and
 * the search path lets Skeleton load them from there. A log sink gathers warnings and errors
 * during the whole test, and the tests end by expecting that text to be empty.
 */
#include "art/Workbench.h"
#include "art/skeletons/Puppet.h"
#include "art/skeletons/SkeletonMaker.h"
#include "engine/core/Log.h"
#include "engine/io/Files.h"
#include "engine/skeleton/Skeleton.h"

#include <gtest/gtest.h>

namespace {

// Two nodes share one skeleton but name different animations, and only the first names a skin, so
// the maker has to join the wishes of both into one skeleton.
const char* const kLayout = R"([
    {"name": "win", "plist": [], "buttonList": [], "controllerList": []},
    {"type": "MRNode", "name": "root", "children": [
        {"type": "MRSpine", "name": "xingxing_spine", "content_size": {"width": 300, "height": 200},
         "spine": {"name": "pub/spines/jiemian", "animation": "ani1_1", "isLoop": true, "defaultSkin": "blue"}},
        {"type": "MRSpine", "name": "chest_spine", "content_size": {"width": 200, "height": 200},
         "spine": {"name": "pub/spines/jiemian", "animation": "ani1_2", "isLoop": false, "defaultSkin": ""}}]},
])";

class Skeletons : public testing::Test {
protected:
    Skeletons() : folder(Files::temporaryFolder("skeletons"))
    {
        for (const std::string& file : Files::listPath("art/motifs"))
            Files::writePath(folder + "/art/motifs/" + file, Files::readPath("art/motifs/" + file).value());
        Files::setSearchPaths({folder + "/out"});
        logs::setSink([this](logs::Level level, std::string_view line) {
            if (level >= logs::Level::Warn) complaints += std::string(line) + "\n";
        });
    }
    // The sink holds this, so it must be taken off before the fixture is gone.
    ~Skeletons() override
    {
        Skeleton::purge();
        Files::setSearchPaths({});
        logs::setSink(nullptr);
    }
    void make()
    {
        Workshop workshop{folder + "/art", folder + "/res", folder + "/out"};
        makeSkeletons(workshop);
        // A failed assertion leaves only make; the calling test goes on.
        ASSERT_TRUE(Workbench(workshop).run(4));
    }

    std::string folder, complaints;
};

TEST_F(Skeletons, everyPuppetPlaysEveryMotion)
{
    std::string table = "{\"skeletons\": {";
    for (const puppets::Puppet& puppet : puppets::allPuppets())
        table += "\"" + std::string(puppet.name) + "\": {\"puppet\": \"" + puppet.name +
                 "\", \"words\": \"HI HO\", \"slots\": [\"seat\"],"
                 "\"animations\": [\"idle\", \"appear\", \"hide\", \"hit\", \"open\", \"opened\", "
                 "\"anticipation\", \"sad\"]},";
    Files::writePath(folder + "/art/pub.json", table + "}}");
    make();
    for (const puppets::Puppet& puppet : puppets::allPuppets()) {
        SCOPED_TRACE(puppet.name);
        auto skeleton = std::make_shared<Skeleton>(std::string("pub/") + puppet.name);
        EXPECT_GT(skeleton->duration("idle"), 0);
        EXPECT_GT(skeleton->duration("hide"), 0);
        for (const char* name : {"appear", "hit", "open", "opened", "anticipation", "sad"})
            EXPECT_TRUE(skeleton->hasAnimation(name));
        EXPECT_TRUE(skeleton->slotNode("seat"));
    }
    EXPECT_EQ(complaints, "");
}

TEST_F(Skeletons, layoutsGetTheAnimationsAndSkinsTheyName)
{
    Files::writePath(folder + "/res/pub/ui/win.json", kLayout);
    make();
    auto skeleton = std::make_shared<Skeleton>("pub/spines/jiemian");
    EXPECT_GT(skeleton->duration("ani1_1"), 0);
    EXPECT_GT(skeleton->duration("ani1_2"), 0);
    // Neither call gives a result that is checked here; a missing skin or animation is looked for
    // in the complaints.
    skeleton->setSkin("blue");
    skeleton->play("ani1_2", false);
    EXPECT_EQ(complaints, "");
}

TEST_F(Skeletons, boardsArePutTogetherFromPictures)
{
    Files::writePath(folder + "/art/pub.json", R"({"skeletons": {"board": {"size": [400, 300], "parts": [
        {"role": "panel", "size": [400, 300]},
        {"role": "title", "words": "HI HO", "size": [300, 60], "at": [0, 140], "moves": "breathe"},
        {"role": "confetti", "size": [20, 20], "moves": "fall", "count": 5}]}}})");
    make();
    auto board = std::make_shared<Skeleton>("pub/board");
    EXPECT_GT(board->duration("idle"), 3);
    // One panel, one title and five pieces of confetti make seven pictures, numbered from zero:
    // part6 is the last.
    EXPECT_TRUE(board->slotNode("part6")) << "seven pictures";
    EXPECT_FALSE(board->slotNode("part7"));
    EXPECT_EQ(board->width(), 400);
    EXPECT_EQ(complaints, "");
}

} // namespace
