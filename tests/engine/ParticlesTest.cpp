/*
 * Runs particle emitters from property lists written to a temporary folder, and counts the living
 * particles after stretches of time. The log lines are gathered so that a file that can't be used
 * can be seen to complain once. Steps of the stage are given in seconds, which lets the same
 * stretch be cut into few or many frames.
 */
#include "engine/draw/Particles.h"

#include "engine/core/Log.h"
#include "engine/io/Files.h"
#include "engine/io/PropertyList.h"
#include "engine/scene/Stage.h"

#include <gtest/gtest.h>

namespace {

struct Particles_ : testing::Test {
    Particles_()
    {
        folder = Files::temporaryFolder("particles");
        Files::setSearchPaths({folder});
        logs::setSink([this](logs::Level, std::string_view line) { lines.emplace_back(line); });
        scene = std::make_shared<Scene>("scene");
        Stage::shared().runScene(scene);
    }
    ~Particles_() override
    {
        Stage::shared().clear();
        // The sink holds this, so it has to go before lines does.
        logs::setSink(nullptr);
        Files::removePath(folder);
        Files::setSearchPaths({});
    }

    // Writes over the same a.plist at each call, so an emitter must have read its file by the time
    // the next one is made.
    Particles& emitter(const Value& list)
    {
        Files::writePath(folder + "/a.plist", propertyList::write(list));
        return scene->add(std::make_shared<Particles>("a.plist", "#none"));
    }
    void frames(int count, double seconds = 0.1)
    {
        for (int i = 0; i < count; ++i) Stage::shared().frame(seconds);
    }

    std::string folder;
    std::vector<std::string> lines;
    std::shared_ptr<Scene> scene;
};

TEST_F(Particles_, aBurstHasTheSameNumberAtAnyFrameRateAndThenEnds)
{
    for (double frame : {0.3, 0.01}) {
        // 100 particles over a life of 1 s make 100 a second, so 0.5 s of emitting gives 50. That
        // holds for 2 frames of 0.3 as for 60 of 0.01.
        Particles& burst =
            emitter({{"maxParticles", 100}, {"duration", 0.5}, {"particleLifespan", 1}, {"speed", 50}});
        int finished = 0;
        burst.onFinished = [&] { ++finished; };
        burst.removeWhenFinished = true;
        Handle<Particles> handle(burst);
        frames(static_cast<int>(0.6 / frame + 0.5), frame);
        EXPECT_NEAR(static_cast<double>(burst.count()), 50, 1) << frame;
        EXPECT_EQ(finished, 0);
        // The last particles are born at 0.5 and die at 1.5; this runs on to about 1.8. Only then
        // does the burst finish, once, and leave the scene.
        frames(static_cast<int>(1.2 / frame), frame);
        EXPECT_EQ(finished, 1);
        EXPECT_FALSE(handle);
    }
}

TEST_F(Particles_, neverMoreThanItsTotalAndAgainAfterARestart)
{
    // The total asked for is far too large and is cut to 10000.
    Particles& stream = emitter({{"maxParticles", 5e9}, {"duration", -1}, {"particleLifespan", 100}});
    frames(200, 1);
    EXPECT_EQ(stream.count(), 10000u);
    stream.setTotal(30);
    stream.restart();
    EXPECT_EQ(stream.count(), 0u);
    frames(10, 1);
    // Ten seconds are enough for 30, so the rate doesn't shrink with the total: 30 over a life of
    // 100 s would give only 3 by now.
    EXPECT_EQ(stream.count(), 30u);
    stream.stopEmitting();
    // As long as one life, so the youngest particle is gone too.
    frames(100, 1);
    EXPECT_EQ(stream.count(), 0u);
}

TEST_F(Particles_, aBrokenFileIsAnEmptyNodeThatEndsWithOneLine)
{
    Files::writePath(folder + "/cut.plist", "<plist><dict><key>maxPart");
    // This one is well formed, but its top is an array where an emitter needs a dictionary.
    Files::writePath(folder + "/list.plist", "<plist><array/></plist>");
    for (const char* name : {"cut.plist", "list.plist", "missing.plist", "../a.plist"}) {
        lines.clear();
        Particles& broken = scene->add(std::make_shared<Particles>(name));
        bool finished = false;
        broken.onFinished = [&] { finished = true; };
        // Raising the total and restarting must not bring particles or a second log line; the node
        // still finishes in the next frame.
        broken.setTotal(10);
        broken.restart();
        frames(1);
        EXPECT_TRUE(finished) << name;
        EXPECT_EQ(broken.count(), 0u);
        EXPECT_EQ(lines.size(), 1u) << name;
    }
}

} // namespace
