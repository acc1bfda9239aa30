/*
 * Opens a whole client on a virtual clock with a fixed random seed and shows one layout in its
 * scene, so that each test of the fixture starts from the same state. Tests move time on with
 * pass.
 */
#pragma once

#include "app/Client.h"
#include "engine/core/Clock.h"
#include "engine/core/Random.h"
#include "engine/io/Files.h"
#include "engine/scene/Stage.h"
#include "src/UI/CreatorUITools.h"
#include "tools/show/SpinShow.h"

#include <gtest/gtest.h>

/// The test theme's main layout in a client without a window.
struct Theme : testing::Test {
    Theme() : client({Files::temporaryFolder("slots"), 720, 1470, true, false})
    {
        Clock::useVirtual(0);
        Random::seed(1);
        tables = SpinShow::loadTables("theme_test");
        auto scene = std::make_shared<Scene>();
        layout = scene->add(CreatorUITools::getInstance().createUi("theme_test/ui/main_game"));
        Stage::shared().runScene(scene);
    }

    Node& board(const std::string& kind)
    {
        return layout->need("down_node.down_node.node_board_root." + kind + "_board");
    }
    std::shared_ptr<const ThemeArt> art() const { return std::make_shared<ThemeArt>(tables); }
    void pass(double seconds)
    {
        // Stopping a millisecond short absorbs rounding: 0.9 seconds takes 54 frames, where the
        // summed sixtieths might otherwise ask for a 55th.
        for (double end = Clock::now() + seconds - 0.001; Clock::now() < end;) client.frame(1 / 60.0);
    }

    Client client;
    ThemeArt::Tables tables;
    Handle<Node> layout;
};
