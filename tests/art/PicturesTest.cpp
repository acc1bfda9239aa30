/*
 * Paints pictures, sprite sheets and bitmap fonts into a temporary folder and reads them back
 * through the engine's own loaders. The fixture lays out a small project, with one layout and one
 * table as the sources of wanted pictures; make plans the work for it and runs the workbench into
 * a chosen output folder. The search path points to the output "one", so only what was made there
 * can be loaded by name, and "two" serves for comparing bytes.
 */
#include "art/Workbench.h"
#include "art/fonts/BitmapFontWriter.h"
#include "art/pictures/PictureMaker.h"
#include "engine/draw/Texture.h"
#include "engine/io/Files.h"
#include "engine/text/Font.h"

#include <gtest/gtest.h>

namespace {

// Wants a plain sprite, a nine-slice whose name holds an ampersand, a button picture outside the
// sheets, and a sheet that no node takes a frame from.
const char* const kLayout = R"([
    {"name": "exit", "plist": ["pub/textures/exit.plist", "pub/textures/unused.plist"], "buttonList": [], "controllerList": []},
    {"type": "MRSprite", "name": "light", "frame": "pub/textures/exit/light.png",
     "content_size": {"width": 90, "height": 60}},
    {"type": "MRScale9Sprite", "name": "bg", "frame": "pub/textures/exit/bg & co.png",
     "content_size": {"width": 500, "height": 300}, "cap_insets": {"x": 30, "y": 20, "width": 4, "height": 6}},
    {"type": "MRNode", "name": "root", "children": [
        {"type": "MRButton", "name": "btn", "texture_normal": "pub/nopack/play.png", "texture_down": "pub/nopack/play.png",
         "texture_disable": "pub/nopack/play.png", "content_size": {"width": 120, "height": 50}}]},
])";

// The range 9..10 stands for two pictures, stage_9.png and stage_10.png, without padding the
// shorter number.
const char* const kTable = R"({"pictures": {
    "textures/only_code/corner.png": {"role": "icon", "motif": "star", "size": [40, 44]},
    "textures/only_code/stage_{9..10}.png": {"role": "words", "words": "STAGE {}", "size": [60, 20]},
}})";

class Pictures : public testing::Test {
protected:
    Pictures() : folder(Files::temporaryFolder("art"))
    {
        Files::writePath(folder + "/res/pub/ui/exit.json", kLayout);
        Files::writePath(folder + "/art/pub.json", kTable);
        for (const std::string& file : Files::listPath("art/motifs"))
            Files::writePath(folder + "/art/motifs/" + file, Files::readPath("art/motifs/" + file).value());
        Files::setSearchPaths({folder + "/one"});
    }
    ~Pictures() override
    {
        // Sheets and textures are kept by name beyond one test; left loaded, they could answer for
        // the files of the next test's folder.
        for (const char* sheet :
             {"pub/textures/exit.plist", "pub/textures/unused.plist", "pub/textures/only_code.plist"})
            Sheets::unload(sheet);
        Texture::purge();
        Files::setSearchPaths({});
    }
    bool make(const std::string& out, int threads)
    {
        Workshop workshop{folder + "/art", folder + "/res", folder + "/" + out};
        makePictures(workshop);
        return Workbench(workshop).run(threads);
    }

    std::string folder;
};

TEST_F(Pictures, sheetsHoldEveryFrameThatLayoutsAndTablesNameInItsFullSize)
{
    ASSERT_TRUE(make("one", 2));
    ASSERT_TRUE(Sheets::load("pub/textures/exit.plist"));
    ASSERT_TRUE(Sheets::load("pub/textures/only_code.plist"));
    EXPECT_TRUE(Sheets::load("pub/textures/unused.plist"));
    EXPECT_EQ(Sheets::picture("#pub/textures/exit/light.png").size, (Size{90, 60}));
    EXPECT_EQ(Sheets::picture("#pub/textures/only_code/corner.png").size, (Size{40, 44}));
    EXPECT_TRUE(Sheets::hasFrame("pub/textures/only_code/stage_9.png"));
    EXPECT_TRUE(Sheets::hasFrame("pub/textures/only_code/stage_10.png"));
    EXPECT_EQ(Texture::load("pub/nopack/play.png")->size(), (Size{120, 50}));

    // A nine-slice has its corners and the middle, and nothing is cut from its edges.
    Frame panel = Sheets::picture("#pub/textures/exit/bg & co.png");
    // The insets leave 30 on the left, 4 in the middle and 30 on the right: 64 wide, and 20 + 6 +
    // 20 = 46 high, whatever the 500 by 300 of the layout.
    EXPECT_EQ(panel.size, (Size{64, 46}));
    EXPECT_EQ(panel.rect.width, 64);
}

TEST_F(Pictures, theSameInputsGiveTheSameBytesAndAreNotPaintedTwice)
{
    ASSERT_TRUE(make("one", 1));
    ASSERT_TRUE(make("two", 4));
    std::vector<std::string> files = Files::listPath(folder + "/one");
    // An empty listing would let the comparison below pass without comparing anything.
    ASSERT_GE(files.size(), 5u);
    for (const std::string& file : files)
        EXPECT_EQ(Files::readPath(folder + "/one/" + file), Files::readPath(folder + "/two/" + file)) << file;

    // What is there stays as it is until the table says another thing.
    std::string play = folder + "/one/pub/nopack/play.png",
                corner = folder + "/one/pub/textures/only_code.png";
    Files::writePath(play, "old");
    Files::writePath(corner, "old");
    // The motif changes and the size does not, so the sheet must be painted again, while play.png
    // comes from the unchanged layout and keeps its marker.
    Files::writePath(
        folder + "/art/pub.json",
        R"({"pictures": {"textures/only_code/corner.png": {"motif": "heart", "size": [40, 44]}}})");
    ASSERT_TRUE(make("one", 1));
    EXPECT_EQ(Files::readPath(play), "old");
    EXPECT_NE(Files::readPath(corner), "old");
}

TEST_F(Pictures, bitmapFontsAreReadByLabelsAndTheirDigitsStandStill)
{
    writeBitmapFont({"green", "", 40, "0123456789,"}, folder + "/one/pub/win.fnt");
    auto font = Fonts::load("pub/win.fnt");
    EXPECT_EQ(font->usualSize(), 40);
    for (char32_t digit = U'0'; digit <= U'9'; ++digit)
        EXPECT_FLOAT_EQ(font->advance(digit), font->advance(U'0'));
    EXPECT_LT(font->advance(U','), font->advance(U'0'));
    EXPECT_NEAR(font->glyph(U'0', 0).box.y, -0.15, 0.1); // its rim and shadow reach a little below the line
    // The fixture's destructor lets go of sheets and textures but not of fonts.
    Fonts::forget("pub/");
}

} // namespace
