/*
 * Checks how labels break, measure, shrink and draw their text, mostly with a bitmap font whose
 * widths are round numbers, so that expected values can be added up by hand. The fixture writes
 * that font and its page to a temporary folder, points the search paths there and collects the log
 * lines. Tests that need real outlines or a second font first copy in an installed TrueType font.
 * The last test opens a window, draws and looks at which pixels are lit.
 */
#include "engine/text/Label.h"
#include "engine/core/Log.h"
#include "engine/core/Text.h"
#include "engine/draw/BackgroundDecoding.h"
#include "engine/io/Files.h"
#include "engine/scene/Screen.h"
#include "engine/scene/Stage.h"
#include "engine/scene/Window.h"

#include <SDL.h>
#include <SDL_image.h>
#include <gtest/gtest.h>

#include <filesystem>

namespace {

/// A heavy TrueType font that the build needs anyway, wherever this system keeps its fonts.
std::string installedFont()
{
    const char* folders = getenv("XDG_DATA_DIRS");
    for (const std::string& folder :
         split(folders && *folders ? folders : "/usr/local/share:/usr/share", ':'))
        for (const std::string& file : Files::listPath(folder + "/fonts"))
            if (file.ends_with("Lato-Black.ttf")) return folder + "/fonts/" + file;
    // An empty path makes copy_file in bringTrueType throw, so a test that needs the font fails
    // there.
    return {};
}

/// Drawn for size 20: letters of 10, blanks of 5, and a W of 20 that moves closer to an a.
const char* const kBitmapFont = R"(info face="Test Face" size=-20 bold=0 padding=0,0,0,0
common lineHeight=24 base=18 scaleW=32 scaleH=32 pages=1
page id=0 file="test page.png"
chars count=5
char id=32 x=0 y=0 width=0 height=0 xoffset=0 yoffset=0 xadvance=5 page=0 chnl=15
char id=72 x=0 y=0 width=10 height=14 xoffset=0 yoffset=4 xadvance=10 page=0 chnl=15
char id=87 x=0 y=0 width=20 height=14 xoffset=0 yoffset=4 xadvance=20 page=0 chnl=15
char id=97 x=0 y=0 width=10 height=14 xoffset=0 yoffset=4 xadvance=10 page=0 chnl=15
char id=28450 x=0 y=0 width=10 height=14 xoffset=0 yoffset=4 xadvance=10 page=0 chnl=15
kernings count=1
kerning first=97 second=87 amount=-2
)";

struct Label_ : testing::Test {
    Label_()
    {
        folder = Files::temporaryFolder("labels");
        Files::setSearchPaths({folder});
        SDL_Surface* page = SDL_CreateRGBSurfaceWithFormat(0, 32, 32, 32, SDL_PIXELFORMAT_RGBA32);
        // The letters of the font share the top left corner of this page, so a plain white fill
        // shows each one as a full block.
        SDL_FillRect(page, nullptr, 0xffffffff);
        IMG_SavePNG(page, (folder + "/test page.png").c_str());
        SDL_FreeSurface(page);
        Files::writePath(folder + "/test.fnt", kBitmapFont);
        logs::setSink([this](logs::Level, std::string_view line) { lines.emplace_back(line); });
    }
    ~Label_() override
    {
        Stage::shared().clear();
        // The sink holds this and would write to lines after they are gone.
        logs::setSink(nullptr);
        Fonts::setFallback("");
        Fonts::forget("");
        Files::removePath(folder);
        Files::setSearchPaths({});
    }

    // Must come before a label or fallback that names heavy.ttf.
    void bringTrueType()
    {
        std::filesystem::copy_file(installedFont(), folder + "/heavy.ttf");
        Files::forgetFound();
    }

    /// Draws the label alone in the middle and finds what is lit.
    Rect ink(std::shared_ptr<Label> label)
    {
        auto scene = std::make_shared<Scene>("scene");
        Stage::shared().clear(); // else the picture before fades over this one
        Stage::shared().runScene(scene);
        scene->add(label).setPosition(Screen::center());
        Stage::shared().draw(*Window::canvas());
        int width = static_cast<int>(Screen::window().width),
            height = static_cast<int>(Screen::window().height);
        // SDL_PIXELFORMAT_RGBA32 puts red first in memory, and only that byte is tested below, so
        // letters need a light colour to be found.
        std::vector<uint8_t> pixels(static_cast<size_t>(width * height * 4));
        SDL_RenderReadPixels(Window::renderer(), nullptr, SDL_PIXELFORMAT_RGBA32, pixels.data(), width * 4);
        // The bounds start inside out. If nothing is lit they stay so and the width comes out as 0
        // - width, below zero, by which a test tells an empty picture.
        int left = width, right = 0, top = height, bottom = 0;
        for (int y = 0; y < height; ++y)
            for (int x = 0; x < width; ++x)
                if (pixels[static_cast<size_t>((y * width + x) * 4)] > 100) {
                    // right and bottom lie one past the last lit pixel, so right - left is the
                    // full width.
                    left = std::min(left, x), right = std::max(right, x + 1);
                    top = std::min(top, y), bottom = std::max(bottom, y + 1);
                }
        // Pixel rows count from the top but the scene's y goes up, so the lower edge is height -
        // bottom.
        return {static_cast<float>(left), static_cast<float>(height - bottom),
                static_cast<float>(right - left), static_cast<float>(bottom - top)};
    }

    std::string folder;
    std::vector<std::string> lines;
};

TEST_F(Label_, breaksLinesAndMeasuresThem)
{
    // A box width of 0 leaves lines free. Widths add up from the font: aaW is 10 + 10 + 20 - 2 =
    // 38, and aa aa is 45, which fits in 50 where a third word would need 70. The mixed text
    // breaks into aa漢 with 30 and 漢 aa with 35.
    struct {
        const char* text;
        float box;
        int lines;
        float widest;
    } cases[] = {
        {"", 0, 1, 0},
        {"aa a", 0, 1, 35},
        {"aaW", 0, 1, 38},         // moved closer
        {"a  ", 0, 1, 20},         // blanks keep their room
        {"a\naaa\n", 0, 3, 30},    //
        {"aa aa aa", 50, 2, 45},   // as many words as fit
        {"aa     aa", 44, 2, 20},  // blanks hang over the end
        {"aaaaaaa", 35, 3, 30},    // longer than any line
        {"a aaaaaaa", 35, 4, 30},  //
        {"aa\naa aa", 44, 3, 20},  //
        {"漢漢漢漢漢", 35, 2, 30}, // may end after any letter
        {"aa漢漢 aa", 35, 2, 35},  //
        {"W", 5, 1, 20},           // nothing to break
    };
    for (auto& c : cases) {
        Label label("test.fnt");
        label.setBox({c.box, 0});
        label.setText(c.text);
        EXPECT_EQ(label.lineCount(), c.lines) << c.text;
        EXPECT_FLOAT_EQ(label.textSize().width, c.widest) << c.text;
        EXPECT_FLOAT_EQ(label.textSize().height, 24.0f * static_cast<float>(c.lines)) << c.text;
    }
}

TEST_F(Label_, centredLinesAreOfLikeLengthAndKeepWordsWhole)
{
    // The five letters with their blanks take 70, too much for 60. Filling the first line would
    // give 55 and 10; lines of like length give 40 and 25. The word of six letters takes all 60
    // and must not be split for balance.
    for (HAlign align : {HAlign::Center, HAlign::Left}) // also beside a picture
        for (auto [text, widest] : {std::pair("a a a a a", 40.0f), std::pair("aaaaaa a", 60.0f)}) {
            Label label("test.fnt");
            label.setAlign(align, VAlign::Center);
            label.setBox({60, 0});
            label.setText(text);
            EXPECT_EQ(label.lineCount(), 2) << text;
            EXPECT_FLOAT_EQ(label.textSize().width, widest) << text;
        }
}

TEST_F(Label_, sizeFollowsTheTextWhereTheBoxLeavesItFree)
{
    // Size 40 is twice the font's 20, so everything doubles: 2 * 45 = 90 wide and 2 * 24 = 48
    // high.
    Label label("test.fnt", 40);
    label.setText("aa aa");
    EXPECT_EQ(label.size(), (Size{90, 48}));
    label.setBox({60, 50});
    // With the overflow that a label starts with, this text stays on one line although 90 is wider
    // than 60; Cut breaks it.
    EXPECT_EQ(label.lineCount(), 1);
    EXPECT_EQ(label.size(), (Size{60, 50}));
    label.setOverflow(Overflow::Cut);
    EXPECT_EQ(label.lineCount(), 2);
    EXPECT_EQ(label.size(), (Size{60, 50}));
    label.setOverflow(Overflow::Grow);
    label.setLineHeight(30);
    // The line height set here is the step from one line to the next, while the first keeps its
    // 48: 48 + 30 = 78, in place of the box's 50.
    EXPECT_EQ(label.size(), (Size{60, 78}));
}

TEST_F(Label_, shrinksWiderTextsAndNeverEnlarges)
{
    Label label("test.fnt");
    // Eight letters are 80 wide, so they are drawn at half size and the height halves too, from 24
    // to 12. Two letters need only 20 and keep their size.
    label.shrinkToWidth(40);
    label.setText("aaaaaaaa");
    EXPECT_EQ(label.size(), (Size{40, 12}));
    label.setText("aa");
    EXPECT_EQ(label.size(), (Size{20, 24}));
}

TEST_F(Label_, aBrokenFontGivesOneLineAndTheFallback)
{
    Fonts::setFallback("test.fnt");
    std::string noPage = replaceAll(kBitmapFont, "test page", "lost");
    // The contents break at different points: nothing at all, no font, a page that doesn't exist,
    // the start of a binary file, and a text cut within its second line. The binary one needs its
    // length because a zero byte would end the string early.
    std::pair<const char*, std::string> broken[] = {{"empty.ttf", ""},
                                                    {"text.ttf", "no font at all"},
                                                    {"empty.fnt", ""},
                                                    {"page.fnt", noPage},
                                                    {"binary.fnt", std::string("BMF\x03\x01\0", 6)},
                                                    {"half.fnt", std::string(kBitmapFont).substr(0, 90)}};
    for (auto& [name, content] : broken) Files::writePath(folder + "/" + name, content);
    for (const char* name : {"empty.ttf", "text.ttf", "empty.fnt", "page.fnt", "binary.fnt", "half.fnt",
                             "absent.ttf", "../up.ttf", ""}) {
        lines.clear();
        // The second label shows that a failure is remembered: both get the fallback's width of
        // 20, yet the log has one line for the name.
        for (int i = 0; i < 2; ++i) {
            Label label(name, 20);
            label.setText("aa");
            EXPECT_EQ(label.textSize().width, 20) << name;
        }
        EXPECT_EQ(lines.size(), 1u) << name;
    }
}

TEST_F(Label_, lettersThatAFontLacksComeFromTheFallback)
{
    bringTrueType();
    Label own("heavy.ttf", 20), mixed("test.fnt", 20);
    own.setText("xyz");
    mixed.setText("aaxyz");
    // x, y and z are not in test.fnt and no fallback is set yet, so this is the width with
    // whatever stands in for them.
    float without = mixed.textSize().width;
    Fonts::setFallback("heavy.ttf");
    mixed.setText("aaxyz ");
    // The new blank adds 5, so without + 5 is what the text would measure if the fallback were not
    // used. The 25 below is two letters and that blank.
    EXPECT_NE(mixed.textSize().width, without + 5);
    EXPECT_NEAR(mixed.textSize().width, 25 + own.textSize().width, 1);
}

TEST_F(Label_, lettersThatNoFontHasShowAsMarks)
{
    bringTrueType();
    Fonts::setFallback("heavy.ttf");
    Label label("heavy.ttf", 20);
    auto width = [&](const char* text) {
        label.setText(text);
        return label.textSize().width;
    };
    EXPECT_GT(width("幸运"), width("幸") + 5);
    // U+FE0F only selects a variant of the letter before it, so it must neither take room nor get
    // a mark.
    EXPECT_EQ(width("幸\uFE0F"), width("幸"));
}

TEST_F(Label_, drawsWholeOutlinesWithinItsSizeInOneCall)
{
    bringTrueType();
    for (int run = 0; run < 2; ++run) { // letters also survive the window that they were drawn for
        auto window = Window::open({720, 720, true});
        ASSERT_TRUE(window);
        auto label = std::make_shared<Label>("heavy.ttf", 60);
        label->setText("HOH");
        Rect plain = ink(label);
        EXPECT_NEAR(plain.center().x, Screen::center().x, 1.5);
        EXPECT_NEAR(plain.center().y, Screen::center().y, 1.5);
        // 0.72 of 60 is 43.2, which lies within 2 of 44 and leaves room for smoothed edges.
        EXPECT_NEAR(plain.height, 44, 2); // the font's capitals are 0.72 high

        label->setOutline({255, 255, 255}, 8);
        Rect outlined = ink(label);
        // An outline of 8 on both sides adds 16 each way, and the label's own size must include
        // it.
        EXPECT_NEAR(outlined.width, plain.width + 16, 1.1);
        EXPECT_NEAR(outlined.height, plain.height + 16, 1.1);
        EXPECT_LE(outlined.width, label->width());
        EXPECT_LE(outlined.height, label->height());

        auto late = std::make_shared<Label>("heavy.ttf", 60);
        late->setText("W");
        {
            // While this object lives, letters that are not ready are left out and isWhole says
            // that something is lacking. The same label drawn after the block shows them.
            BackgroundDecoding appearing;
            EXPECT_LT(ink(late).width, 0) << "letters of what is fading in come with the next frame";
            EXPECT_FALSE(BackgroundDecoding::isWhole());
        }
        EXPECT_GT(ink(late).width, 0);

        auto& other = label->add(std::make_shared<Label>("heavy.ttf", 22));
        other.setText("1,234");
        Stage::shared().draw(*Window::canvas());
        EXPECT_EQ(Window::canvas()->drawCalls(), 1);
    }
}

} // namespace
