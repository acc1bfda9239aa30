#pragma once

#include "src/Network/Pending.h"

#include <string>
#include <string_view>

/// The platforms on which players may have an account. The texts are what server and events call them.
namespace ACCOUNT_PLATFORM {
inline constexpr const char* GOOGLE = "google";
inline constexpr const char* APPLE = "apple";
inline constexpr const char* FACEBOOK = "fb";
inline constexpr const char* SAMSUNG = "samsung";
} // namespace ACCOUNT_PLATFORM

namespace EVENTNAMES::ACCOUNT_PLATFORM {
/// The player has declined the sign-in.
inline constexpr const char* LOGIN_CANCELLED = "ACCOUNT_PLATFORM.LOGIN_CANCELLED";
} // namespace EVENTNAMES::ACCOUNT_PLATFORM

/// Signs in with accounts of other platforms and binds them to the player. How it went is told by the events
/// of EVENTNAMES::ACCOUNT_PLATFORM, with the platform as data.
class LoginPlatforms {
public:
    /// Signs in on the platform, which asks the player, and then connects that account.
    void loginPlatform(const std::string& platform = ACCOUNT_PLATFORM::GOOGLE);
    Value getPlatformConnectData(const std::string& platform) const;
    void setPlatformId(const std::string& platform, const Value& platformId);

    /// After a login by a platform: signs out of accounts elsewhere that are not the player's.
    void checkPlatformId(const std::string& platform, const Value& reply);
    bool isPlatformLoggedIn() const;
    /// Whether the player has bound an account of this platform.
    bool isPlatformAccountBound(std::string_view platform) const;
    bool isEmailBound() const;

    /// Marks the player's changed avatar to be fetched again, once in a run.
    void saveFbIconCache(const std::string& key) { mustFetchIcon_.emplace(key, true); }
    bool isFbIconForceDownload(const std::string& key)
    {
        auto found = mustFetchIcon_.find(key);
        return found != mustFetchIcon_.end() && std::exchange(found->second, false);
    }

    /// The id of the account signed in on the platform; "" when signed out.
    static std::string playerIdOn(const char* platform);
    /// The platform's name as players read it.
    static std::string titleOf(std::string_view platform);
    /// The platform of the store that this build belongs to; "" when that store has no accounts.
    static const char* platformOfStore();

protected:
    /// Changes to the game account that is bound to the signed-in account, or binds the current one to it.
    void connectPlatform(const std::string& platform);
    static std::vector<std::string> connectCommands();
    void onConnectReply(const std::string& command, const Value& reply);

private:
    std::map<std::string, bool> mustFetchIcon_;
    /// Ends with the event that tells the outcome.
    Pending<const char*> connect_{Unanswered::EndAtOnce};
    std::string connectCommand_; // of the latest such request
};
