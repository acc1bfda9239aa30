/*
 * Plays a small sheet of coin frames on a sprite and reads the picture shown after every step of
 * the stage. Each frame's number is coded in the x of its rect, so the order comes back as a
 * string of digits.
 */
#include "engine/draw/FrameAnimation.h"

#include "engine/draw/Sprite.h"
#include "engine/io/Files.h"
#include "engine/scene/Stage.h"

#include <gtest/gtest.h>

namespace {

TEST(FrameAnimation, showsTheFramesOfItsPatternInTurnAndEndsOnTheFirst)
{
    std::string folder = Files::temporaryFolder("frames");
    Files::setSearchPaths({folder});
    const char head[] = "\x89PNG\r\n\x1a\n\0\0\0\rIHDR\0\0\0\x64\0\0\0\x0a"; // 100 x 10
    Files::writePath(folder + "/coins.png", std::string_view(head, sizeof head - 1));
    std::string frames;
    // Number 4 is left out: the pattern is followed up to the gap, so 5 is in the sheet but not
    // shown.
    for (int i : {1, 2, 3, 5}) {
        std::string rect = "{{" + std::to_string(i * 10) + ",0},{10,10}}";
        frames += "<key>coin_0" + std::to_string(i) + ".png</key><dict><key>frame</key><string>" + rect +
                  "</string><key>offset</key><string>{0,0}</string>"
                  "<key>sourceSize</key><string>{10,10}</string></dict>";
    }
    Files::writePath(folder + "/coins.plist",
                     "<plist><dict><key>frames</key><dict>" + frames + "</dict></dict></plist>");
    ASSERT_TRUE(Sheets::load("coins.plist"));

    auto scene = std::make_shared<Scene>();
    Stage::shared().runScene(scene);
    Sprite& coin = scene->add(std::make_shared<Sprite>());
    coin.run(frameAnimation(framesOf("coin_%02d.png", 1), 0.2, 2, true));
    std::string shown;
    // The first step is half a picture long, so samples fall in the middle of each 0.2 s: 0.1
    // shows 1, 0.3 shows 2, 0.5 shows 3. Two rounds end at 1.2, and the samples at 1.3 and 1.5
    // show 1 again.
    for (int i = 0; i < 8; ++i) {
        Stage::shared().frame(i ? 0.2 : 0.1);
        shown += std::to_string(static_cast<int>(coin.frame().rect.x / 10));
    }
    EXPECT_EQ(shown, "12312311");
    EXPECT_FALSE(coin.isActing());

    Stage::shared().clear();
    Sheets::unload("coins.plist");
    Texture::purge();
    Files::setSearchPaths({});
}

} // namespace
