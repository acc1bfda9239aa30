#pragma once

#include "engine/core/Clock.h"
#include "engine/scene/Stage.h"

#include <gtest/gtest.h>

/// A scene to touch, in virtual time.
struct Fingers : testing::Test {
    Fingers()
    {
        static double start = 0;
        Clock::useVirtual(1e9);
        Clock::advance(start += 3600); // later than the test before, whose last touch is remembered
        Stage::shared().runScene(scene);
    }
    ~Fingers() override { Stage::shared().clear(); }

    void frames(int count)
    {
        for (int i = 0; i < count; ++i) {
            Clock::advance(1.0 / 60);
            Stage::shared().frame(1.0 / 60);
        }
    }
    void tap(Vec2 place)
    {
        touches.begin(0, place);
        touches.end(0, place);
    }
    /// Moves the finger that is down, a little each frame.
    void move(Vec2 from, Vec2 to, int steps = 10)
    {
        for (int i = 1; i <= steps; ++i) {
            frames(1);
            touches.move(0, from + (to - from) * (static_cast<float>(i) / static_cast<float>(steps)));
        }
    }
    void drag(Vec2 from, Vec2 to, int steps = 10)
    {
        touches.begin(0, from);
        move(from, to, steps);
        touches.end(0, to);
    }

    std::shared_ptr<Scene> scene = std::make_shared<Scene>("scene");
    Touches& touches = Stage::shared().touches();
};
