/*
 * Starts a client for a test with the clock at zero, a fixed random seed and an empty scene, so
 * that runs repeat exactly; time then moves only by frames.
 */
#pragma once

#include "app/Client.h"
#include "engine/core/Clock.h"
#include "engine/core/Random.h"
#include "engine/io/Files.h"
#include "engine/scene/Stage.h"

#include <gtest/gtest.h>

/// The client with an empty scene of the test's own.
struct RunningScene : testing::Test {
    RunningScene() : client({Files::temporaryFolder("running_scene"), 720, 1470, true, false})
    {
        Clock::useVirtual(0);
        Random::seed(5);
        auto running = std::make_shared<Scene>();
        Stage::shared().runScene(running);
        // A bare pointer: the stage owns the scene, so it must not be used after another scene
        // runs.
        scene = running.get();
    }
    void pass(double seconds)
    {
        for (double end = Clock::now() + seconds - 0.001; Clock::now() < end;) client.frame(1 / 60.0);
    }
    Node& add(Vec2 place = {})
    {
        Node& node = scene->add(std::make_shared<Node>());
        node.setPosition(place);
        return node;
    }

    Client client;
    Scene* scene;
};
