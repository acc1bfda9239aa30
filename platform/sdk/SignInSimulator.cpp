/*
 * Adds accounts and the player's consent to the recording simulator. The reply functions read and
 * write one Store entry for each platform, where an empty id means signed out. Calls pass through
 * the override here and then the base class, which picks the outcome and runs those functions.
 */
#include "platform/sdk/SignInSimulator.h"

#include "engine/io/Store.h"
#include "platform/Device.h"

namespace {

std::string signInKey(const std::string& platform)
{
    return "simulated_account_" + platform;
}

Value signedInId(const Value& request)
{
    return Store::shared().text(signInKey(request["platform"].text()));
}

Value connectData(const Value& request)
{
    return {{"playerId", signedInId(request)}};
}

Value signInWithDeviceAccount(const Value& request)
{
    std::string platform = request["platform"].text();
    // An account that is signed in keeps its id. Otherwise platform "demo" with advertising id
    // "abc" gets "demo-abc", stored before connectData() reads it back.
    if (signedInId(request).text().empty())
        SignInSimulator::signIn(platform, platform + "-" + Device::shared().advertisingId());
    return connectData(request);
}

} // namespace

SignInSimulator::SignInSimulator()
{
    setReply("login", Value::function(signInWithDeviceAccount));
    setReply("getPlayerId", Value::function(signedInId));
    setReply("getConnectGameData", Value::function(connectData));
}

void SignInSimulator::signIn(const std::string& platform, const std::string& playerId)
{
    Store::shared().set(signInKey(platform), playerId);
}

void SignInSimulator::call(const std::string& operation, const Value& arguments, Answer answer)
{
    std::string platform = arguments["platform"].text();
    // Done before the base class looks at the mood, so the id is cleared even when the call is set
    // to fail.
    if (operation == "backgroundLogout") Store::shared().set(signInKey(platform), {});
    if (operation != "login" || !show) return SdkSimulator::call(operation, arguments, std::move(answer));
    // The base class is named in full because a plain call() would ask again. A declined login
    // does not reach it, and so is not recorded.
    show(platform, [this, arguments, answer](bool hasAgreed) {
        hasAgreed ? SdkSimulator::call("login", arguments, answer) : answer(false, {{"reason", "cancelled"}});
    });
}
