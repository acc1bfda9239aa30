/*
 * Runs games against real servers on a temporary folder and checks three things: closing one of
 * two games leaves the other's line open, a damaged player file is named in the advice and can be
 * mended while the game runs, and a process that holds the player file without a lock is ended.
 * The tests get their lines from connect, which polls until a line has left Opening, and the
 * fixture's destructor waits for the lock of the folder to come free.
 */
#include "server/HomeServers.h"
#include "engine/core/Clock.h"
#include "engine/core/Log.h"
#include "engine/io/FileLock.h"
#include "engine/io/Files.h"
#include "server/Players.h"

#include <gtest/gtest.h>

#include <chrono>
#include <optional>
#include <thread>

#include <sys/prctl.h>
#include <sys/wait.h>
#include <unistd.h>

namespace {

/// Games that start the real servers.
class HomeServersTest : public testing::Test {
protected:
    ~HomeServersTest() override
    {
        // Replaces a sink that a test has set, so that it does not stay in force for the tests run
        // after it in this process.
        logs::setSink(nullptr);
        // The games of the test body are destroyed by now, so getting the lock alone shows that no
        // server holds the folder any longer.
        EXPECT_TRUE(waitUntil([this] { return FileLock(folder + "/server.lock").takeAlone(); }))
            << "they go on";
    }

    template <class Condition>
    static bool waitUntil(Condition holds)
    {
        for (double end = Clock::real() + 20; !holds() && Clock::real() < end;)
            std::this_thread::sleep_for(std::chrono::milliseconds(10));
        // Asks once more after the loop, so the condition must bear repeated calls and still hold
        // at the end.
        return holds();
    }
    std::unique_ptr<Line> connect(HomeServers& game)
    {
        auto line = game.lines()("home", 0);
        waitUntil([&line] { return stateOf(*line) != Line::State::Opening; });
        return line;
    }
    static Line::State stateOf(Line& line)
    {
        std::string received;
        return line.poll(received);
    }

    std::string folder = Files::temporaryFolder("home_servers"), packages = Files::temporaryFolder("none");
};

TEST_F(HomeServersTest, servesAllGamesOfAPlayerUntilTheLastHasEnded)
{
    std::optional<HomeServers> first(std::in_place, folder, packages);
    HomeServers second(folder, packages);
    auto line = connect(*first);
    auto others = connect(second);
    EXPECT_EQ(stateOf(*line), Line::State::Open) << line->fault();
    line.reset();
    first.reset();
    // Gives a server that wrongly ends with the first game the time to do so before the other line
    // is looked at.
    std::this_thread::sleep_for(std::chrono::seconds(1));
    EXPECT_EQ(stateOf(*others), Line::State::Open) << others->fault();
    EXPECT_EQ(stateOf(*connect(second)), Line::State::Open);
}

TEST_F(HomeServersTest, tellsWhichFileKeepsThemFromServingAndFindsThemWhenThatIsMended)
{
    logs::setSink([](logs::Level, std::string_view) {});
    Files::writePath(folder + "/players.db", "damaged");
    HomeServers game(folder, packages);
    auto line = connect(game);
    EXPECT_EQ(stateOf(*line), Line::State::Closed);
    EXPECT_NE(line->advice().find(folder + "/players.db"), std::string::npos) << line->advice();
    Files::removePath(folder + "/players.db");
    EXPECT_EQ(stateOf(*connect(game)), Line::State::Open);
}

TEST_F(HomeServersTest, endTheServerOfAnEarlierVersionWhichKnowsNoLocks)
{
    Players(folder + "/players.db");
    int said[2];
    ASSERT_EQ(pipe(said), 0);
    pid_t earlier = fork();
    if (earlier == 0) {
        prctl(PR_SET_NAME, "game_server");
        Players players(folder + "/players.db");
        // The byte tells the parent that the player file is open; after it the child only sleeps,
        // so nothing but a signal ends it.
        for (ssize_t size = write(said[1], "1", 1); size == 1;) pause();
    }
    char opened;
    ASSERT_EQ(read(said[0], &opened, 1), 1);
    HomeServers game(folder, packages);
    EXPECT_EQ(stateOf(*connect(game)), Line::State::Open);
    int end = 0;
    // WNOHANG does not wait: the process must already be dead when the new line is open.
    EXPECT_EQ(waitpid(earlier, &end, WNOHANG), earlier);
    EXPECT_TRUE(WIFSIGNALED(end)) << end;
}

} // namespace
