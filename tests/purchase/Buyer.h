/*
 * Gives purchase tests a complete client and server, already in the lobby when the constructor
 * returns. Steps go through play(), which turns an exception into a test failure, and playStep(),
 * which handles its own two steps and leaves the rest to the scenario. The simulated services are
 * replaced before and after a test, so recorded calls do not leak between tests. Results are read
 * from `events`, the server's player, and the calls and messages recorded.
 */
#pragma once

#include "engine/core/Text.h"
#include "engine/io/Files.h"
#include "platform/sdk/SdkSimulator.h"
#include "src/Event/EventCenter.h"
#include "src/UI/BackKey.h"
#include "src/UI/Popup/PopupController.h"
#include "tools/scenario/Scenario.h"
#include "tools/scenario/ScenarioServer.h"

#include <gtest/gtest.h>

/// A player in the lobby, with fresh simulators. Besides a scenario's steps, `play` knows "enter", which
/// starts the client and waits for the lobby, and "calm SECONDS", in which the player closes every dialog.
struct Buyer {
    static constexpr double kPurse = 10'000'000;
    static constexpr double kPack = 22'500'000; // the coins of item 5, $4.99, at level 1

    // `before` is played ahead of the client's start, so it can set up events the login should
    // already see.
    explicit Buyer(const std::string& before = "")
    {
        resetServices();
        play(before + "\nenter");
    }
    ~Buyer()
    {
        // The client is stopped first, because it may use the services until then.
        scenario.stop();
        resetServices();
    }
    static void resetServices()
    {
        using enum Sdk::Kind;
        for (Sdk::Kind kind : {Billing, Browser, SignIn, Attribution, Analytics, Support})
            Sdk::install(kind, nullptr);
    }

    void play(const std::string& steps)
    {
        for (const std::string& step : split(steps, '\n')) {
            try {
                playStep(step);
            } catch (const std::exception& error) {
                // FAIL() returns from play(), so the remaining steps are skipped while the calling
                // test goes on.
                FAIL() << step << ": " << error.what();
            }
        }
    }
    void playStep(const std::string& step)
    {
        if (step == "enter") return enter();
        if (!step.starts_with("calm ")) return scenario.playLine(step);
        for (int second = std::stoi(step.substr(5)); second > 0; --second) {
            scenario.step(1);
            // The progress dialog is left open, as it belongs to the running purchase.
            for (const auto& dialog : PopupController::getInstance().openDialogs())
                if (dialog->popupKey() != "purchase_progress") dialog->hide();
        }
    }
    void enter()
    {
        scenario.playLine("start");
        // Waits up to 400 * 0.1 = 40 seconds for the lobby, tapping away the buttons that stand in
        // between.
        for (int i = 0; i < 400 && !scenario.find("theme_12002"); ++i) {
            scenario.step(0.1);
            for (const char* button : {"play_btn", "later_btn"})
                if (auto* shown = scenario.find(button); shown && shown->isShown())
                    BackKey::tap(dynamic_cast<Button&>(*shown));
        }
        scenario.playLine("until 5 shown theme_12002");
        // Registered again at each enter; `events` keeps what was noted before a restart.
        for (const char* name : {"SUCCESS", "FAILED", "CANCELLED", "DEFERRED", "RECOVERY"})
            EventCenter::registerEvent(std::string("PURCHASE.PURCHASE_") + name, "test",
                                       [this, name](const Value&) { events += std::string(name) + " "; });
    }

    // Holds the player in a member, so the reference stays valid until the next call.
    Player& onServer() { return *(player = scenario.server().player()); }
    /// The arguments of the calls of an operation that a service has got.
    static std::vector<Value> calls(Sdk::Kind kind, std::string_view operation)
    {
        std::vector<Value> found;
        for (const auto& call : SdkSimulator::of(kind).calls())
            if (call.operation == operation) found.push_back(call.arguments);
        return found;
    }
    int sent(std::string_view command)
    {
        return static_cast<int>(std::ranges::count_if(
            scenario.server().network().sent, [&](const Value& message) { return message[1] == command; }));
    }

    // Declared before `scenario` and so destroyed after it, since the listeners write here.
    std::string events;
    Scenario scenario{Files::temporaryFolder("buyer")};
    std::shared_ptr<Player> player;
};
