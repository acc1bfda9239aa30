/*
 * Subscribes the device to one push topic for its time zone and remembers that topic in the store,
 * so that a later move to another zone can end the old subscription first.
 */
#include "src/Controllers/Login/LoginTopics.h"

#include "engine/core/TimeZone.h"
#include "engine/io/Store.h"
#include "platform/sdk/Sdk.h"
#include "src/Config/ClientRecord.h"
#include "src/Config/Config.h"

#include <cmath>

namespace {

constexpr const char* kRegistered = "registeredZone";
constexpr const char* kNone = "none";

std::string ownTopic()
{
    constexpr int kWest = -12, kEast = 14, kUsual = -5; // hours
    if (Config::appDebugMode) return "MirtTestZone";
    // Rounding down keeps half-hour zones in whole hours: 19800 seconds gives 5, and -12600 gives
    // -4. Hours outside -12 to 14 become -5.
    int hours = static_cast<int>(std::floor(TimeZone::standard() / 3600.0));
    return "MirtZone_" + std::to_string(hours < kWest || hours > kEast ? kUsual : hours);
}

} // namespace

void LoginTopics::registerTimeZone()
{
    std::string topic = ownTopic(), before = Store::shared().text(kRegistered, kNone);
    Sdk& push = Sdk::of(Sdk::Kind::Push);
    if (before != kNone && before != topic) push.call("unsubscribeFromTopic", {{"topic", before}});
    send_codeInfo_VL(
        Splunk_Type::ACTION,
        {{"pid", PID::open_notification}, {"aid", 101}, {"current", "registerZone"}, {"zone", topic}});
    push.call("subscribeToTopic", {{"topic", topic}});
    // Stored last, so a run that breaks off earlier still knows the old topic next time.
    Store::shared().set(kRegistered, topic);
}
