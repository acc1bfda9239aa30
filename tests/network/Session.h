/*
 * Runs a client against a server in the same process on a virtual clock, so that a test can span
 * minutes without waiting. The constructor points the shared singletons at this test's folder and
 * network, and the destructor ends them. Tests move time on frame by frame and then look at what
 * the client has sent.
 */
#pragma once

#include "engine/core/Clock.h"
#include "engine/core/Singles.h"
#include "engine/io/Files.h"
#include "engine/scene/Stage.h"
#include "platform/SocketBridge.h"
#include "server/LocalNetwork.h"
#include "src/Network/Socket.h"

#include <gtest/gtest.h>

/// A client and its server in virtual time.
class Session : public testing::Test {
protected:
    static constexpr double kFrame = 1 / 60.0;

    Session()
    {
        Clock::useVirtual(1767225600); // midnight
        Stage::shared().clear();
        Files::setHome(folder);
        SocketBridge::getInstance().setLines(network.lines());
    }
    // This body runs before the members are destroyed, so the singletons end while server and
    // network still exist.
    ~Session() override
    {
        Stage::shared().clear();
        Singles::endAll();
    }

    void step(double seconds)
    {
        // Half a frame less absorbs rounding: 0.05 seconds give three frames, not four.
        for (double end = Clock::now() + seconds - kFrame / 2; Clock::now() < end;) {
            Clock::advance(kFrame);
            Stage::shared().frame(kFrame);
        }
    }
    template <class Condition>
    bool stepUntil(Condition holds, double longest = 60)
    {
        // The condition is checked before the first frame and once more at the end, so it must
        // bear being called repeatedly.
        for (double end = Clock::now() + longest; !holds() && Clock::now() < end;) step(kFrame);
        return holds();
    }

    Socket& socket() { return Socket::getInstance(); }
    /// Commands that the client sent since the last call, in their order.
    std::string sent()
    {
        std::string names;
        for (const Value& message : std::exchange(network.sent, {}))
            names += message[1].text() + (message[2]["resend"].exists() ? "(again) " : " ");
        return names;
    }

    std::string folder = Files::temporaryFolder("session");
    GameServer server{folder + "/server", 7};
    LocalNetwork network{server};
};
