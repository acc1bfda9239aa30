/*
 * Passes the facts of one login reply on to the support, tracking, sign-in and analytics services,
 * in that order. It keeps nothing and takes the player's ID as an argument, so the caller must
 * have settled the ID before.
 */
#include "src/Model/LoginReports.h"

#include "engine/core/Clock.h"
#include "platform/Device.h"
#include "platform/sdk/Sdk.h"
#include "src/Common/Tracking.h"
#include "src/Config/Config.h"

void LoginReports::send(const Value& reply, int64_t player)
{
    std::string id = std::to_string(player);
    Sdk& support = Sdk::of(Sdk::Kind::Support);
    support.call("login", {{"user", id}, {"name", ""}, {"email", ""}});
    constexpr int kLastBuildWithoutCount = 187;
    // Build 187 and those before it skip the call; 188 is the first to make it.
    if (Config::versionCode() > kLastBuildWithoutCount)
        support.call(Device::shared().isIOS() ? "getUnreadMessagesCount" : "getNotificationCountAsync");

    if (reply["new_user"]) Tracking::attribution("new_user");
    if (reply["retained2"]) {
        Tracking::attribution("second_day_return");
        Tracking::analytics("Day2login");
    }
    // Without a registration time in the reply, the present time of the clock is reported.
    Value registered = reply["register_time"].exists() ? reply["register_time"] : Value(Clock::wall());
    Tracking::attribution("login", {{"user_id", id}, {"register_time", registered}});

    Sdk& social = Sdk::of(Sdk::Kind::SignIn);
    // The flag is sent only if the reply has it, the friend list in either case.
    if (reply["client_fb_relogin_tag"].exists())
        social.call("setReloginFlag", {{"flag", reply["client_fb_relogin_tag"]}});
    social.call("setDefaultFriend", {{"friends", reply["client_fb_friend_ls"]}});

    Sdk& analytics = Sdk::of(Sdk::Kind::Analytics);
    analytics.call(
        "setCrashlyticsContext",
        {{"user_id", id}, {"level", reply["level"]}, {"platform", Device::shared().profile().platform}});
    analytics.call("setUserID", {{"user_id", id}});
    analytics.call("identify", {{"user_id", id}});
}
