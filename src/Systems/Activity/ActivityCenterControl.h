#pragma once

#include "engine/core/Singles.h"
#include "src/Network/Controller.h"
#include "src/Systems/Activity/ActivityLobbyLists.h"

/// The hub of all events, offers and passes: it knows which run today and what the server says of each.
///
///     auto& hub = ActivityCenterControl::getInstance();
///     if (hub.canPlay("beer_pass")) showTime(hub.getActivityLeftTime("beer_pass"));
///
/// This class takes in the server's replies. Its bases have the questions: ActivityQueries on levels and
/// times, ActivityPackages on downloads and classes, ActivityLobbyLists on adverts and popups.
///
/// An activity's state lies at `user.activity_data.<id>`. EVENTNAMES::ACTIVITY_C::UPDATE_DATA tells of a new
/// one: with `act_id` for a single activity, without data when all were replaced.
class ActivityCenterControl : public Controller,
                              public ActivityLobbyLists,
                              public Single<ActivityCenterControl> {
public:
    ActivityCenterControl();

    /// Takes the states in the `activity_data_updated` of a spin's or a purchase's reply.
    void updateActivityData(const Value& reply);
    /// Takes a day's configuration, the block `daily_config`.
    void setActivityData(const Value& data, bool is_login);
    /// Decides anew which adverts the lobby shows.
    void updateLobbyAdv();
    /// Removes the mini-games that the player did not choose from the table's `activity_data`.
    static void initGameConsole(const Value& data);

    void reset() override;

private:
    void onLogin(const Value& reply);
    void onReconnect(const Value& reply);
    void onKeepAlive(const Value& reply);
    void onCollectActivity(const Value& reply);
    void onCollectStore(const Value& reply);
    void onEarlyAccessVboostStateChanged();
    void listenToEvents();

    void takeAdverts(const Value& adverts);
    void takeRecords(const Value& records);
    /// A copy without what is no activity's state. That is reported.
    Value readStates(const Value& block);
    void passOver(const std::string& what);

    Value activityLastData;
    std::set<std::string> passedOver_; // each gets one log line
};
