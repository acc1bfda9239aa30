/*
 * Passes parts of a login's reply on to where they are needed: the record, the sign-in SDK, the
 * store and the purchase path. The functions do not call each other and share no state here, so
 * they need no order among themselves. Only the social requests wait for a timer, and a later call
 * replaces one that is still waiting.
 */
#include "src/Controllers/Login/LoginFollowUp.h"

#include "engine/core/Random.h"
#include "engine/io/Store.h"
#include "platform/Device.h"
#include "platform/sdk/Sdk.h"
#include "src/Common/TimerCallFunc.h"
#include "src/Config/ClientRecord.h"
#include "src/Config/Config.h"
#include "src/Controllers/Login/LoginPlatforms.h"
#include "src/Controllers/Login/LoginRequest.h"
#include "src/Model/User.h"
#include "src/Network/HttpRequest.h"

void LoginFollowUp::recordCloudId(const std::string& loginUuid)
{
    if (!Device::shared().isSamsungCloud()) return;
    // With no last id known, this reads "_nil", which differs from a real device id, so that case
    // is recorded too.
    std::string last = LoginRequest::cloudIds()["LAST_UUID"].text("_nil");
    if (last == loginUuid) return;
    send_codeInfo_VL(Splunk_Type::ACTION, {{"pid", PID::launch},
                                           {"aid", 107},
                                           {"current", "update_user_uuid"},
                                           {"login_uuid", loginUuid},
                                           {"last_uuid", last}});
}

void LoginFollowUp::recordLogin(const Value& reply)
{
    // One reading supplies both memory figures below, so they belong together.
    LoginRequest::Memory memory = LoginRequest::memory();
    send_codeInfo_VL(Splunk_Type::RECORD, {{"pid", PID::login_success},
                                           {"aid", 101},
                                           {"hotV", Config::HOTUPDATE_VERSION},
                                           {"appV", Config::versionCode()},
                                           {"key", Config::version()},
                                           {"adid", LoginRequest::getSysInfo()["adid"]},
                                           {"fb", reply["facebook_id"]},
                                           {"apple", reply["apple_id"]},
                                           {"level", reply["level"]},
                                           {"android_id", reply["android_id"]},
                                           {"samsung_id", reply["samsung_id"]},
                                           {"sys", Device::shared().profile().model},
                                           {"sysV", Device::shared().profile().systemVersion},
                                           {"tmem", memory.all},
                                           {"amem", memory.available}});
}

void LoginFollowUp::fetchSocialData(const Value& reply)
{
    constexpr double kDelay = 5;
    constexpr const char* kGroup = "LoginFollowUp";
    Sdk::of(Sdk::Kind::SignIn).call("resetRequestFbIcon");
    if (reply["facebook_id"].exists()) Sdk::of(Sdk::Kind::SignIn).call("setDesciptionData");

    // Read now and copied into the timer's function, which then does not need the reply five
    // seconds later.
    bool mustReport = reply["fb_token"].toNumber() == 1;
    // Two logins within five seconds thus lead to one fetch, with the flag of the later reply.
    TimerCallFunc::unscheduleGroup(kGroup);
    TimerCallFunc::addCallFunc(
        [mustReport] {
            Sdk& social = Sdk::of(Sdk::Kind::SignIn);
            // Checked when the timer fires, since the account may have changed during the wait.
            if (LoginPlatforms::playerIdOn(ACCOUNT_PLATFORM::FACEBOOK).empty()) return;
            social.call("getMe");
            social.call("requestFriends");
            if (mustReport) social.call("reportToken");
        },
        kDelay, kGroup);
}

void LoginFollowUp::setLoadingImage(const Value& loading)
{
    Store& store = Store::shared();
    Value addresses = loading["url_list"];
    auto count = static_cast<int64_t>(addresses.length());
    // The index is drawn from 1 to count, so a single address is picked as number 1. Without
    // addresses the draw is skipped, as its range would run from 1 to 0.
    std::string address =
        count ? addresses[static_cast<double>(Random::shared().whole(1, count))].text() : "";
    // Comes before the check below, so a reply without loading data still clears the earlier
    // picture; the stored start and end then stay as they were.
    store.set("login_loading_image", address);
    if (!loading.exists()) return;
    if (!address.empty()) HttpRequest::getInstance().downloadFile(address);
    store.set("login_loading_image_start", loading["start"].toText());
    store.set("login_loading_image_end", loading["end"].toText());
}

void LoginFollowUp::takeLoginReward(const Value& login_reward)
{
    if (!login_reward.isTable()) return;
    // The mark goes into a deep copy, which leaves the reply's own table unchanged for its other
    // readers.
    Value purchase = login_reward.deepCopy();
    purchase.set("isLoginReward", 1);
    User::getInstance().onIab_verify(purchase);
}
