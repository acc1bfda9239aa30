/*
 * Signs players in on outside platforms and connects those accounts with game accounts.
 * loginPlatform() asks the sign-in SDK, connectPlatform() then sends the platform's data to the
 * server, and onConnectReply() stores what comes back and ends the request with an event. One
 * table describes the platforms and drives these steps. connect_ lets one connection run at a
 * time, and connectCommand_ tells which reply belongs to it.
 */
#include "src/Controllers/Login/LoginPlatforms.h"

#include "platform/Device.h"
#include "platform/sdk/Sdk.h"
#include "src/Controllers/Login/LoginCredential.h"
#include "src/Event/EventCenter.h"
#include "src/Event/EventNames.h"
#include "src/Model/DataCenter.h"
#include "src/Model/User.h"
#include "src/Network/SystemController.h"

namespace {

struct Platform {
    const char* name;
    const char* title;        // as players read it
    const char* idField;      // of the player's data
    const char* loginCommand; // asks the server for the account behind a platform's account
};

// A platform without a row here is refused by loginPlatform() and connectPlatform(), and its id in
// a reply is not stored.
constexpr Platform kPlatforms[] = {
    {ACCOUNT_PLATFORM::GOOGLE, "Google", "android_id", PROTOCOLS::GoogleLogin},
    {ACCOUNT_PLATFORM::APPLE, "Apple", "apple_id", PROTOCOLS::AppleCheckLogin},
    {ACCOUNT_PLATFORM::FACEBOOK, "Facebook", "facebook_id", "check_facebook_login"},
    {ACCOUNT_PLATFORM::SAMSUNG, "Samsung", "samsung_id", PROTOCOLS::SamsungLogin},
};

// Compares the text, not the pointers. Null means an unknown platform, which callers have to
// check; a result points into the constant table and stays valid.
const Platform* find(std::string_view name)
{
    for (const Platform& platform : kPlatforms)
        if (name == platform.name) return &platform;
    return nullptr;
}

Sdk& signIn()
{
    return Sdk::of(Sdk::Kind::SignIn);
}

} // namespace

std::string LoginPlatforms::titleOf(std::string_view name)
{
    const Platform* platform = find(name);
    return platform ? platform->title : "";
}

const char* LoginPlatforms::platformOfStore()
{
    const Device& device = Device::shared();
    if (device.isIOS()) return ACCOUNT_PLATFORM::APPLE;
    if (device.isGoogle()) return ACCOUNT_PLATFORM::GOOGLE;
    return device.isSamsung() || device.isSamsungCloud() ? ACCOUNT_PLATFORM::SAMSUNG : "";
}

std::string LoginPlatforms::playerIdOn(const char* platform)
{
    return signIn().ask("getPlayerId", {{"platform", platform}}).toText();
}

void LoginPlatforms::loginPlatform(const std::string& platform)
{
    using namespace EVENTNAMES::ACCOUNT_PLATFORM;
    // An unknown platform ends here without an event, so a caller must not wait for one.
    if (!find(platform)) return;
    // The answer may come after this method has returned, so the name is copied. The object itself
    // is captured by pointer and has to live until then.
    signIn().call("login", {{"platform", platform}}, [this, platform](bool succeeded, const Value& outcome) {
        // Success here is only half the way: the event follows when the connection has ended.
        if (succeeded) return connectPlatform(platform);
        EventCenter::pushEvent(outcome["reason"] == "cancelled" ? LOGIN_CANCELLED : LOGIN_FAILED, platform);
    });
}

void LoginPlatforms::connectPlatform(const std::string& name)
{
    const Platform* platform = find(name);
    // A second request during a running one is dropped without an event of its own.
    if (!platform || connect_.waiting()) return;
    // Kept so that onConnectReply() can tell the awaited reply from a late one for another
    // platform.
    connectCommand_ = platform->loginCommand;
    connect_.send(platform->loginCommand, {{"platform_data", getPlatformConnectData(name)}},
                  {[name](const char* outcome) { EventCenter::pushEvent(outcome, name); },
                   [name] { EventCenter::pushEvent(EVENTNAMES::ACCOUNT_PLATFORM::LOGIN_FAILED, name); }});
}

/// The server sends the credential of the account that is bound to the platform's. None: it has bound the
/// player's own.
void LoginPlatforms::onConnectReply(const std::string& command, const Value& reply)
{
    using namespace EVENTNAMES::ACCOUNT_PLATFORM;
    // Too late: the player was told that it failed, and plays on as before or tries another platform.
    bool isAwaited = connect_.waiting() && command == connectCommand_;
    // A late credential would move the player to another account unasked. A late reply without one
    // is still applied below, as it concerns the player's own account.
    if (!isAwaited && reply["credential"]) return;
    bool isOther = LoginCredential::takeFrom(reply);
    // Only ids present in the reply are stored. isPlatformAccountBound() reads the same fields, so
    // a facebook_id here makes Facebook count as bound.
    for (const Platform& platform : kPlatforms)
        if (Value id = reply[platform.idField]) DataCenter::set(std::string("user.") + platform.idField, id);
    // Runs before connect_ is finished, so the reply has been passed on by the time listeners hear
    // the outcome.
    SystemController::getInstance().oncmd(command, reply);
    if (!isAwaited) return;
    if (Refusal::unlessEmpty(reply))
        connect_.finish(LOGIN_FAILED);
    else
        connect_.finish(isOther ? CONNECT_SUCCESS : PLATFORM_CHANGE);
}

std::vector<std::string> LoginPlatforms::connectCommands()
{
    std::vector<std::string> commands;
    for (const Platform& platform : kPlatforms) commands.push_back(platform.loginCommand);
    return commands;
}

Value LoginPlatforms::getPlatformConnectData(const std::string& platform) const
{
    return find(platform) ? signIn().ask("getConnectGameData", {{"platform", platform}}) : Value();
}

void LoginPlatforms::setPlatformId(const std::string& platform, const Value& platformId)
{
    if (find(platform)) signIn().call("setPlayerId", {{"platform", platform}, {"id", platformId}});
}

// Compares only one other platform: the store's after a Facebook login, Facebook after any other.
// If a Google login's reply names facebook_id 8 while 7 is signed in on Facebook, Facebook is
// signed out in the background. A store without accounts gives "", which finds no row and ends the
// check.
void LoginPlatforms::checkPlatformId(const std::string& platform, const Value& reply)
{
    const Platform* other =
        find(platform == ACCOUNT_PLATFORM::FACEBOOK ? platformOfStore() : ACCOUNT_PLATFORM::FACEBOOK);
    if (!other || !find(platform)) return;
    std::string signedIn = playerIdOn(other->name);
    if (!signedIn.empty() && signedIn != reply[other->idField].toText())
        signIn().call("backgroundLogout", {{"platform", other->name}});
}

// Asks the SDK who is signed in, unlike isPlatformAccountBound(), which reads the player's data. A
// Google account does not count for a fresh user; the other platforms do.
bool LoginPlatforms::isPlatformLoggedIn() const
{
    for (const Platform& platform : kPlatforms) {
        bool mayCount =
            platform.name != std::string_view(ACCOUNT_PLATFORM::GOOGLE) || !User::getInstance().isFreshUser();
        if (mayCount && !playerIdOn(platform.name).empty()) return true;
    }
    return false;
}

bool LoginPlatforms::isPlatformAccountBound(std::string_view name) const
{
    const Platform* platform = find(name);
    return platform && !DataCenter::get("user")[platform->idField].toText().empty();
}

bool LoginPlatforms::isEmailBound() const
{
    return !DataCenter::get("user.email_login").toText().empty();
}
