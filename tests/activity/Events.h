#pragma once

#include "engine/core/Json.h"
#include "engine/io/Files.h"
#include "src/Common/ServerClock.h"
#include "src/Event/EventCenter.h"
#include "src/Event/EventNames.h"
#include "src/Model/DataCenter.h"
#include "src/Model/User.h"
#include "src/Network/SystemController.h"
#include "src/Systems/Activity/ActivityCenterControl.h"
#include "src/UI/Popup/PopupController.h"
#include "tools/scenario/Scenario.h"

#include <gtest/gtest.h>

#include <cmath>

/// A player of level 100 in the lobby, whose events the test switches on as a keepalive would.
struct Events : testing::Test {
    struct Event {
        int id;
        Value record = {}; // laid over one that has begun and runs for an hour
        Value state = {{"runs", 1}};
        int group = 1; // of its advert; 0 for none
    };

    Events()
    {
        play({R"(answer login {"store_info":null,"facebook":null})"}); // whose adverts would join the events'
        play({"level 100", "start", "until 10 shown play_btn", "tap play_btn", "until 5 shown theme_12002",
              "step 1"});
    }

    static ActivityCenterControl& hub() { return ActivityCenterControl::getInstance(); }
    static PopupController& popups() { return PopupController::getInstance(); }
    static double now() { return std::floor(ServerClock::getServerTime() / 1000); }
    static void hear(const char* command, const Value& reply)
    {
        SystemController::getInstance().oncmd(command, reply);
    }

    void play(std::initializer_list<std::string> steps)
    {
        for (const std::string& step : steps) scenario.playLine(step);
    }

    /// {daily_config, activity_data}
    static Value programme(const std::vector<Event>& events)
    {
        Value records = Value::table(), adverts = Value::table(), states = Value::table();
        for (const Event& event : events) {
            Value record = {{"type", event.id}, {"start", now() - 60}, {"end_time", now() + 3600}};
            for (const auto& [key, field] : event.record.fields()) record.set(key, field);
            records.add(record);
            if (event.group > 0) adverts.add({{"type", event.id * 100 + 1}, {"group", event.group}});
            states.set(std::to_string(event.id), event.state);
        }
        return {{"daily_config", {{"lobby_display", records}, {"lobby_advertise", adverts}}},
                {"activity_data", states}};
    }
    /// These run from now on, and no others.
    static void run(const std::vector<Event>& events) { hear("keepalive", programme(events)); }

    /// The data of each push of the event from now on.
    std::vector<Value>& record(const char* event)
    {
        auto& pushes = heard[event];
        EventCenter::registerEvent(event, "test", [&pushes](const Value& data) { pushes.push_back(data); });
        return pushes;
    }

    std::map<std::string, std::vector<Value>> heard;
    Scenario scenario{Files::temporaryFolder("events")};
};
