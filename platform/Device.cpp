#include "platform/Device.h"

#include "engine/core/Text.h"
#include "engine/io/Store.h"

#include <SDL_locale.h>
#include <SDL_stdinc.h>
#include <openssl/rand.h>

#include <stdexcept>

#include <arpa/inet.h>
#include <ifaddrs.h>
#include <net/if.h>

namespace {

using System = Device::System;

const std::vector<Device::Profile>& profiles()
{
    static const std::vector<Device::Profile> profiles = {
        {"android", "android"},
        {"ios", "ios", System::IOS, "iPhone", "17.0", true},
        {"amazon", "amazon"},
        {"samsung", "samsung"},
        {"samsung_cloud", "samsung_cloud"},
        {"aptoide", "aptoide"},
        {"huawei", "huawei"},
        {"chromeos", "chromeos"},
        {"facebook", "facebook"},
        {"web", "web", System::Web},
        {"windows_store", "microsoft", System::Windows, "desktop", "10.0"},
        {"win32", "win32", System::Windows, "desktop", "10.0"},
        {"mac", "mac", System::Mac, "desktop", "14.0"},
    };
    return profiles;
}

/// The pattern with a random hexadecimal digit in place of each "x". The device's id opens its guest account,
/// so it must not follow from the seed of `Random`.
std::string randomText(std::string pattern)
{
    for (char& place : pattern) {
        if (place != 'x') continue;
        unsigned char byte = 0;
        if (RAND_bytes(&byte, 1) != 1) throw std::runtime_error("no random numbers");
        place = "0123456789abcdef"[byte % 16];
    }
    return pattern;
}

std::string kept(const char* key, const char* pattern)
{
    std::string text = Store::shared().text(key);
    if (!text.empty()) return text;
    text = randomText(pattern);
    Store::shared().set(key, text);
    return text;
}

constexpr const char* kIdPattern = "xxxxxxxx-xxxx-4xxx-8xxx-xxxxxxxxxxxx";

} // namespace

Device& Device::shared()
{
    static Device device;
    return device;
}

Device::Device() : profile_(profiles().front()) {}

void Device::use(std::string_view name)
{
    for (const Profile& profile : profiles()) {
        if (profile.name != name) continue;
        profile_ = profile;
        return;
    }
    throw std::invalid_argument("no device is called " + std::string(name));
}

void Device::useSystemLocale()
{
    SDL_Locale* preferred = SDL_GetPreferredLocales();
    if (preferred && preferred->language) profile_.language = preferred->language;
    if (preferred && preferred->country) profile_.country = preferred->country;
    SDL_free(preferred);
}

void Device::changeWindow(WindowChange change)
{
    windowChange_ = change;
    if (change == WindowChange::MultiEnter) isInMultiWindowMode_ = true;
    if (change == WindowChange::MultiExit) isInMultiWindowMode_ = false;
}

std::string Device::id() const
{
    return kept("device_id", kIdPattern);
}

std::string Device::advertisingId() const
{
    return kept("device_advertising_id", kIdPattern);
}

std::string Device::hardwareAddress() const
{
    return kept("device_hardware_address", "02:xx:xx:xx:xx:xx");
}

std::string Device::ipAddress() const
{
    std::string address = "127.0.0.1";
    ifaddrs* all = nullptr;
    if (getifaddrs(&all) != 0) return address;
    for (ifaddrs* it = all; it; it = it->ifa_next) {
        if (!it->ifa_addr || it->ifa_addr->sa_family != AF_INET || (it->ifa_flags & IFF_LOOPBACK)) continue;
        char text[INET_ADDRSTRLEN];
        auto place = reinterpret_cast<sockaddr_in*>(it->ifa_addr);
        address = inet_ntop(AF_INET, &place->sin_addr, text, sizeof text);
        break;
    }
    freeifaddrs(all);
    return address;
}
