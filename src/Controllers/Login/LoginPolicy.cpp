/*
 * Keeps the server's record of the player's consent and reports a new agreement. The block in
 * policyStatus_ answers all questions about the state, and only setPolicyStatus() replaces it.
 * agreePolicy() tells the server and then calls the consent service twice, once for the privacy
 * policy and once for the terms. The rest opens pages and settings.
 */
#include "src/Controllers/Login/LoginPolicy.h"

#include "engine/core/Json.h"
#include "engine/core/Text.h"
#include "engine/io/Http.h"
#include "platform/Device.h"
#include "src/Common/Links.h"
#include "src/Event/EventCenter.h"
#include "src/Event/EventNames.h"
#include "src/Model/User.h"
#include "src/Network/Socket.h"

void LoginPolicy::setPolicyStatus(const Value& reply)
{
    // A reply without the block leaves the known status as it is.
    if (reply["pactsafe"].exists()) policyStatus_ = reply["pactsafe"];
}

void LoginPolicy::onUpdatePolicyInfo(const Value& reply)
{
    if (!reply["pactsafe"].exists()) return;
    // Stored before the event goes out, so listeners already read the new status.
    setPolicyStatus(reply);
    EventCenter::pushEvent(EVENTNAMES::PRIVACY_POLICY::STATUS_CHANGE);
}

bool LoginPolicy::hasAgreePrivacyPolicy() const
{
    // Only an equal version counts: a player with status 1 would have to agree again if
    // policyVersion became 2.
    return !isAsked() || status() == policyVersion;
}

void LoginPolicy::agreePolicy()
{
    const User& user = User::getInstance();
    // The user id is needed because each consent record is signed with it.
    if (!user.hasUserID() || hasAgreePrivacyPolicy()) return;
    Socket::getInstance().send("update_pactsafe_info", {{"agree", policyVersion}, {"disabled", 0}});
    onPrivacyPolicy(true, user.getUserID());
    onTermOfService(true, user.getUserID());
}

void LoginPolicy::agreePolicyOldUser()
{
    if (isPolicyOldUser()) agreePolicy();
}

void LoginPolicy::sendConsent(bool isAgree, int64_t userId)
{
    const Device& device = Device::shared();
    Value account = Links::table()["consent"];
    Value custom{{"ip", device.ipAddress()}, {"device", device.profile().model}};
    // An array keeps the parameters in this order. For user 42, sig is "vl_42".
    const Value::Field query[] = {{"vid", account["vid"]},     {"et", isAgree ? "agreed" : "disagreed"},
                                  {"cid", account["cid"]},     {"gid", account["gid"]},
                                  {"sid", account["sid"]},     {"sig", "vl_" + std::to_string(userId)},
                                  {"cus", json::write(custom)}};
    std::string address = account["address"].text();
    char separator = '?';
    for (const auto& [key, value] : query) {
        address += separator + key.text() + "=" + encodeUrl(value.toText());
        separator = '&';
    }
    // All data travels in the address, so the body is empty; the answer is ignored and a failure
    // changes nothing here.
    Http::shared().post(address, "", {}, [](const Http::Reply&) {});
}

void LoginPolicy::openPage(const char* name)
{
    Links::openPage(name);
}

void LoginPolicy::openSetttingsOthers01Url()
{
    constexpr int kFirstWithLinks = 1055;
    const Device& device = Device::shared();
    bool hasApplication =
        device.isAndroidPlatform() || (device.isIOS() && device.profile().versionCode >= kFirstWithLinks);
    // Falls through to the browser page when the link could not be opened, and on iOS builds below
    // 1055, which do not try it.
    if (hasApplication && Links::openUrl(Links::table()["pageInApp"])) return;
    openPage("openSetttingsOthers01Url");
}

void LoginPolicy::openSetting()
{
    if (Device::shared().isIOS()) Links::openUrl("app-settings:");
}
