/*
 * Sets up a client and its server in one process, joined by a simulated network, for tests that
 * need a login. Time passes only through step(), which moves the clock and draws frames. Clock,
 * stage, store and controllers are shared by the whole process, so the constructor and the
 * destructor put them into a known state around each test.
 */
#pragma once

#include "engine/core/Clock.h"
#include "engine/core/Json.h"
#include "engine/io/Files.h"
#include "engine/io/Store.h"
#include "engine/scene/Stage.h"
#include "engine/widgets/Button.h"
#include "platform/Device.h"
#include "platform/SocketBridge.h"
#include "platform/sdk/SdkSimulator.h"
#include "server/LocalNetwork.h"
#include "src/Controllers/Login/LoginControl.h"
#include "src/Model/DataCenter.h"
#include "src/Model/User.h"
#include "src/Ports/Lobby.h"

#include <gtest/gtest.h>

/// A client that can log in, and its server, in virtual time.
class LoginFixture : public testing::Test {
protected:
    static constexpr double kFrame = 1 / 60.0;

    LoginFixture()
    {
        Clock::useVirtual(1767225600); // midnight
        Stage::shared().clear();
        // The home comes first, so that the mark stored below lands in this test's own folder.
        Files::setHome(folder + "/device");
        Files::setSearchPaths({"res"});
        Store::shared().set("UserGuide_login_v1", Clock::wall()); // no reminder halts the loading screen
        SocketBridge::getInstance().setLines(network.lines());
        Socket::getInstance().setServer("home");
    }
    ~LoginFixture() override
    {
        Stage::shared().clear();
        Singles::endAll();
        // Relies on Sharing being the last kind of SDK.
        for (int kind = 0; kind <= static_cast<int>(Sdk::Kind::Sharing); ++kind)
            Sdk::install(static_cast<Sdk::Kind>(kind), nullptr);
        Device::shared().use("android");
        Files::setSearchPaths({});
    }

    static LoginControl& login() { return LoginControl::getInstance(); }
    static SdkSimulator& sdk(Sdk::Kind kind) { return SdkSimulator::of(kind); }
    void connect()
    {
        // Counts instead of opening the lobby. It must be in place before the connection, as the
        // login may open the lobby during the step below.
        Ports::Lobby::initScene.provide(login(), [this](const std::string&, bool) { ++lobbies; });
        Socket::getInstance().connect();
        step(2);
    }
    void breakLine()
    {
        network.setUp(false);
        network.setUp(true);
    }
    void step(double seconds)
    {
        // Half a frame is taken off so that rounding adds no extra one: step(kFrame) draws exactly
        // one frame.
        for (double end = Clock::now() + seconds - kFrame / 2; Clock::now() < end;) {
            Clock::advance(kFrame);
            Stage::shared().frame(kFrame);
        }
    }
    /// The button by which new players enter.
    void pressPlay()
    {
        dynamic_cast<Button&>(*Stage::shared().scene()->findDeep("play_btn")).click();
        step(kFrame);
    }
    /// How often the client has sent the command since the last such question.
    int sent(const char* command)
    {
        // Counting also removes these messages; those of other commands stay.
        return static_cast<int>(
            network.sent.remove_if([=](const Value& message) { return message[1].text() == command; }));
    }

    int lobbies = 0; // how often the lobby has opened
    std::string folder = Files::temporaryFolder("login");
    // The order matters: the server needs the folder, and the network holds on to the server and
    // goes first at the end.
    GameServer server{folder + "/server", 7};
    LocalNetwork network{server};
};
