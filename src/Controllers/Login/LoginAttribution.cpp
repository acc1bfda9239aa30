/*
 * Turns a login reply into events for the attribution, advertising and analytics services, then
 * passes on the privacy choices. Which day event is sent depends on the time since the player's
 * first login. The privacy part compares the reply with a list kept in the Store, sends just the
 * groups that differ or were never told, and writes the list anew.
 */
#include "src/Controllers/Login/LoginAttribution.h"

#include "engine/core/Json.h"
#include "engine/io/Store.h"
#include "platform/sdk/Sdk.h"
#include "src/Common/DeviceFlags.h"
#include "src/Common/ServerClock.h"
#include "src/Common/Tracking.h"
#include "src/Config/ClientRecord.h"

void LoginAttribution::sendAdjustLoginDay(const Value& reply)
{
    constexpr double kDay = 86400;
    Value player{{"user_id", reply["user_id"].toText()}};
    if (reply["new_user"].toNumber() == 1) {
        Tracking::attribution("registration", player);
        Tracking::advertising("Registration");
    }
    Tracking::attribution("every_login", player);
    Tracking::advertising("Login");

    double now = ServerClock::getServerTime() / 1000;
    // In seconds, as the server's milliseconds were divided above. Without `flogin` the default is
    // now, so the age is 0 and the player counts as being on the first day.
    double age = now - reply["flogin"].toNumber(now);
    if (age < kDay) {
        Tracking::analytics("GP_Login");
    } else if (age < 2 * kDay) {
        // Days are spans of 24 hours from the first login, not calendar days: an age of 90000 s is
        // the second day, 172800 s already a later one.
        Tracking::attribution("second_day", player);
        Tracking::analytics("GP_Day2Login");
    } else {
        Tracking::attribution("later_day", player);
    }

    bool hasNotices = DeviceFlags::isOpenNotifStatus();
    send_codeInfo_VL(Splunk_Type::ACTION, {{"pid", PID::open_notification},
                                           {"aid", 102},
                                           {"openFrom", "login"},
                                           {"oldNoti", 0},
                                           {"newNoti", hasNotices ? 1 : 0}});
    sendEEAPrivacyInfo(reply);
}

void LoginAttribution::sendEEAPrivacyInfo(const Value& reply)
{
    // What was told last: the region, two options of sharing, four kinds of consent.
    constexpr const char* kKey = "eeaPrivacy";
    // The list is counted from 1: the region is 1, the sharing options are 2 and 3, the kinds of
    // consent are 4 to 7.
    constexpr int kSharing = 3, kAll = 7;
    bool eea = reply["eu_country"].toNumber() == 1;
    Value told = json::parse(Store::shared().text(kKey, "[]")).value;
    auto areTold = [&told](int first, int last) {
        for (int i = first; i <= last; ++i)
            if (!told[i]) return false;
        return true;
    };
    // A changed region repeats the sharing message alone: with false stored and true in the reply,
    // entries 4 to 7 still count as told and the consent is not sent again. An empty list sends
    // both.
    bool isSharingTold = told[1] == Value(eea) && areTold(2, kSharing);
    bool isConsentTold = areTold(kSharing + 1, kAll);
    if (isSharingTold && isConsentTold) return;

    if (!isSharingTold)
        Sdk::of(Sdk::Kind::Attribution)
            .call("trackThirdPartySharing",
                  {{"eea", eea}, {"ad_personalization", true}, {"ad_user_data", true}});
    if (!isConsentTold)
        Sdk::of(Sdk::Kind::Analytics)
            .call("setConsent", {{"analytics_storage", true},
                                 {"ad_storage", true},
                                 {"ad_user_data", true},
                                 {"ad_personalization", true}});
    // Written after both calls, in the order the indexes above rely on.
    Store::shared().set(kKey, json::write(Value::list({eea, true, true, true, true, true, true})));
}
