/*
 * Obtains the device's push token and passes a new one to the server. sendFCMToken() compares the
 * token with the stored one and sends it only if it differs. With no token at all it may ask the
 * platform again, and the polling then leads back to sendFCMToken(). The stored time marks the
 * last sending or repeated request and spaces out these requests.
 */
#include "src/Controllers/Login/LoginPushToken.h"

#include "engine/core/Clock.h"
#include "engine/io/Store.h"
#include "platform/Credentials.h"
#include "platform/Device.h"
#include "platform/sdk/Sdk.h"
#include "src/Config/ClientRecord.h"
#include "src/Network/Socket.h"

#include <cmath>
#include <memory>
#include <utility>

namespace {

constexpr const char* kToken = "saved_fcm_token";
constexpr const char* kTime = "saved_fcm_token_time";

bool hasPush()
{
    return Device::shared().isAndroidPlatform() || Device::shared().isIOS();
}

} // namespace

std::string LoginPushToken::getLocalFCMToken() const
{
    Credentials::moveFromStore(kToken); // where the iOS layer writes it
    return Credentials::read(kToken);
}

std::string LoginPushToken::tryGetFCMToken() const
{
    std::string known = getLocalFCMToken();
    // Only Android is asked directly; elsewhere an empty result means that nothing has been stored
    // yet.
    if (!known.empty() || !Device::shared().isAndroidPlatform()) return known;
    return Sdk::of(Sdk::Kind::Push).ask("getFCMToken").text();
}

void LoginPushToken::requestAndPollFCMToken()
{
    constexpr int kMostReads = 10;
    // A nonzero poll_ means that polling is under way, so a second call starts nothing.
    if (poll_ || !hasPush()) return;
    Sdk::of(Sdk::Kind::Push).call("requestFCMToken");
    // The count is shared through a pointer because the lambda cannot change its own captured
    // values.
    poll_ = Scheduler::shared().every(1, [this, reads = std::make_shared<int>(0)] {
        std::string token = tryGetFCMToken();
        // Nine empty reads wait for the next second; the tenth falls through and ends the polling.
        if (token.empty() && ++*reads < kMostReads) return;
        // Clears poll_ as well, so that a later request can poll again.
        Scheduler::shared().cancel(std::exchange(poll_, 0));
        if (!token.empty()) sendFCMToken(token);
    });
}

void LoginPushToken::sendFCMToken(const std::string& forceToken)
{
    std::string token = forceToken.empty() ? tryGetFCMToken() : forceToken;
    if (token.empty()) return askAgainAfterAMonth();
    if (token == getLocalFCMToken()) return;
    // Stored before sending, so another call with the same token stops at the comparison above.
    Credentials::write(kToken, token);
    Store::shared().set(kTime, std::floor(Clock::wall()));
    Socket::getInstance().send("update_fcm_token", {{"fcm_token", token}});
    send_codeInfo_VL(Splunk_Type::ACTION, {{"pid", PID::firebase}, {"aid", 101}});
}

void LoginPushToken::askAgainAfterAMonth()
{
    constexpr double kDay = 86400, kLongestWait = 30; // days
    if (!hasPush()) return;
    // The absolute value also lets a clock that was set far back lead to a new request. Part days
    // are dropped: 30 days and 23 hours still wait, 31 days do not.
    double days = std::floor(std::abs(Clock::wall() - Store::shared().number(kTime)) / kDay);
    if (days <= kLongestWait) return;
    requestAndPollFCMToken();
    send_codeInfo_VL(Splunk_Type::ACTION, {{"pid", PID::firebase}, {"aid", 102}});
    // Restarts the wait even if no token arrives.
    Store::shared().set(kTime, std::floor(Clock::wall()));
}
