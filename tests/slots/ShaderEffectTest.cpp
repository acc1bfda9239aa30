/*
 * Lets waves run over a theme's view in a small client and compares saved pictures before, during
 * and after them. The fixture builds a scene with the view, attaches the effect to it and moves
 * time by client frames. Most of the effects hide the live view and show a stirred copy, so its
 * visibility tells whether one is running. The last test covers the kind that leaves the live view
 * visible and puts a picture over it.
 */
#include "app/Client.h"
#include "engine/core/Clock.h"
#include "engine/io/Files.h"
#include "engine/scene/Screen.h"
#include "engine/scene/Stage.h"
#include "src/SlotGameTheme/Common/BaseSlotView.h"
#include "src/SlotGameTheme/Common/SlotShaderEffect.h"

#include <gtest/gtest.h>

namespace {

struct Water : testing::Test {
    Water()
    {
        Clock::useVirtual(0);
        auto scene = std::make_shared<Scene>();
        view = scene->add(std::make_shared<BaseSlotView>("theme_test/ui/main_game"));
        view->setPosition(Screen::center());
        water = view->attach(std::make_shared<SlotShaderEffect>());
        Stage::shared().runScene(scene);
    }

    std::string screen(const char* name)
    {
        std::string file = Files::inHome(name);
        EXPECT_TRUE(client.savePicture(file));
        return Files::readPath(file).value_or("");
    }
    void pass(double seconds)
    {
        for (int frames = static_cast<int>(seconds * 60); frames > 0; --frames) client.frame(1 / 60.0);
    }
    bool isStirred() const { return !view->getShakyNode().isVisible(); }

    // Declared ahead of the handles, the client is there before the constructor's body uses the
    // stage, and it is destroyed after them.
    Client client{{Files::temporaryFolder("water"), 360, 735, true}};
    SlotShaderEffect::Request wave;
    Handle<BaseSlotView> view;
    Handle<SlotShaderEffect> water;
};

TEST_F(Water, showsTheThemeStirredForTwoSeconds)
{
    std::string still = screen("still.png");
    water->addWareEffect(wave);
    pass(1);
    EXPECT_NE(screen("stirred.png"), still);
    water->addWareEffect(wave); // which would last longer
    // Makes 2.2 seconds since the first wave. Had the second been taken, it would still be running
    // now.
    pass(1.2);
    EXPECT_FALSE(isStirred());
    EXPECT_EQ(screen("after.png"), still);
}

TEST_F(Water, wavesThatJoinEndTogether)
{
    water->addWareEffectNoLimit(wave);
    pass(1);
    water->addWareEffectNoLimit(wave);
    // The first wave alone would have ended a second ago. The one that joined at 1 second keeps
    // both going until just after 3.
    pass(2);
    EXPECT_TRUE(isStirred());
    pass(0.2);
    EXPECT_FALSE(isStirred());
}

TEST_F(Water, takenAwayItShowsTheThemeAtOnce)
{
    water->addWareEffect(wave);
    client.frame(1 / 60.0);
    client.frame(1 / 60.0);
    EXPECT_FALSE(isStirred()) << "the live view stays for two frames";
    client.frame(1 / 60.0);
    EXPECT_TRUE(isStirred());
    water->removeWareEffect();
    EXPECT_FALSE(isStirred());
    water->addWareEffect(wave); // not so soon after the last
    pass(0.2);
    EXPECT_FALSE(isStirred());
}

TEST_F(Water, startsInTheMiddleUnlessAPointIsGiven)
{
    auto stirred = [this](std::optional<Vec2> world_pos) {
        water->addWareEffect({.world_pos = world_pos});
        pass(0.5);
        std::string picture = screen("stirred.png");
        // Lets the wave run out, so the next call starts from a still view.
        pass(2);
        return picture;
    };
    std::string usual = stirred({});
    // Compared inside EXPECT_TRUE, as EXPECT_EQ would print the bytes of both pictures when it
    // fails.
    EXPECT_TRUE(usual == stirred(Screen::center()));
    EXPECT_FALSE(usual == stirred(Vec2()));
}

TEST_F(Water, overTheLiveViewItOutlastsItsLatestWave)
{
    std::string still = screen("still.png");
    water->addWareEffectInFragment(wave);
    pass(1);
    water->addWareEffectInFragment(wave);
    // Doesn't end this kind of effect, which goes on until its own time is over.
    water->removeWareEffect();
    pass(0.5);
    EXPECT_FALSE(screen("stirred.png") == still);
    EXPECT_TRUE(view->getShakyNode().isVisible());
    // Now 2.4 seconds have passed since the second wave, and the picture is still there. It is
    // gone at 2.6.
    pass(1.9);
    EXPECT_EQ(view->children().size(), 2u) << "one picture for both waves";
    pass(0.2);
    EXPECT_EQ(view->children().size(), 1u);
}

} // namespace
