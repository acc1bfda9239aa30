/*
 * Settles how this run logs in and starts that login. The choice is kept in order_ and can be made
 * at three points: once the scripts are required, once the socket is open, and when the server has
 * answered with the device's earlier accounts. While checkIsNewDevice() is false, the first point
 * already settles on a direct login. The history reply leads to a plain login, a Google connection
 * or a login with the data from buildLoginDataByHistory().
 */
#include "src/Controllers/Login/LoginOrder.h"

#include "platform/Device.h"
#include "platform/sdk/Sdk.h"
#include "src/Controllers/Login/LoginControl.h"
#include "src/Controllers/Login/LoginRequest.h"

namespace {

bool isSamsung()
{
    return Device::shared().isSamsung() || Device::shared().isSamsungCloud();
}

Value accountHistoryRequest()
{
    // The uuid comes from getSysInfo(), as in the login message, so both name the device alike,
    // also on a Samsung cloud device.
    Value fields{{"uuid", LoginRequest::getSysInfo()["uuid"]}};
    if (isSamsung()) fields.set("adid", Sdk::of(Sdk::Kind::Attribution).ask("getAdid"));
    return fields;
}

} // namespace

void LoginOrder::checkLoginOrderAfterRequire()
{
    if (isPlatformLoggedIn() || !checkIsNewDevice()) order_ = LOGIN_ORDER::LOGIN_DIRECT;
}

void LoginOrder::checkLoginOrderAfterSocket()
{
    if (Device::shared().isFacebook()) {
        // The same step serves both outcomes and the callback ignores its arguments, so a failed
        // cloud sign-in does not hold up the login.
        auto goOn = [] { LoginControl::getInstance().login(); }; // as a guest when it was refused
        Once<> ended(goOn, goOn);
        return Sdk::of(Sdk::Kind::SignIn).call("loginCloud", {}, [ended](bool, const Value&) { ended(); });
    }
    if (order_ == LOGIN_ORDER::LOGIN_DIRECT || !checkIsNewDevice()) return login();
    if (!order_) Socket::getInstance().send("get_thirdparty_id", accountHistoryRequest());
}

void LoginOrder::recvGetThirdPartyId(const Value& history)
{
    // The list counts from 1. A single entry of user_type 0 is a guest, who needs no platform.
    bool isGuest = history.length() == 1 && history[1]["user_type"].toNumber() == 0;
    if (history.length() == 0)
        order_ = LOGIN_ORDER::LOGIN_GOOGLE;
    else
        order_ = isGuest ? LOGIN_ORDER::LOGIN_DIRECT : LOGIN_ORDER::PLATFORM_LOGIN;

    if (order_ == LOGIN_ORDER::PLATFORM_LOGIN) return login(buildLoginDataByHistory(history));
    bool hasGoogle = Device::shared().isGoogle() && !playerIdOn(ACCOUNT_PLATFORM::GOOGLE).empty();
    if (order_ == LOGIN_ORDER::LOGIN_GOOGLE && hasGoogle) return connectPlatform(ACCOUNT_PLATFORM::GOOGLE);
    // Also reached for LOGIN_GOOGLE when the device is not a Google one or nobody is signed in
    // there.
    login();
}

Value LoginOrder::buildLoginDataByHistory(const Value& history)
{
    const Device& device = Device::shared();
    Value last = history[1];
    if (last["user_type"].toNumber() != 1) {
        std::string uuid = last["uuid"].toText();
        // LoginRequest::login() lays extra fields over the device's own, so a uuid given here
        // replaces the current one.
        return isSamsung() && !uuid.empty() ? Value{{"uuid", uuid}} : Value::table();
    }
    struct Choice {
        const char* platform;
        bool isHere;
        const char* idField;
    };
    // The server checks whether the account is this device's.
    const Choice choices[] = {{ACCOUNT_PLATFORM::GOOGLE, device.isGoogle(), "playerId"},
                              {ACCOUNT_PLATFORM::APPLE, device.isIOS(), "playerId"},
                              {ACCOUNT_PLATFORM::SAMSUNG, isSamsung(), "playerId"},
                              {ACCOUNT_PLATFORM::FACEBOOK, true, "facebook_id"}};
    // The first usable row wins, so the order is a ranking with Facebook last. On a Google device,
    // an entry with google "0" and fb "123" yields the platform "fb" with facebook_id "123".
    for (const auto& [platform, isHere, idField] : choices) {
        std::string id = last[platform].toText();
        if (!isHere || id.empty() || id == "0") continue;
        if (platform == std::string_view(ACCOUNT_PLATFORM::GOOGLE) && playerIdOn(platform) == id)
            setPlatformId(platform, id);
        return {{"thirdparty_plat", platform}, {"thirdparty_other_info", {{idField, id}}}};
    }
    return Value::table();
}
