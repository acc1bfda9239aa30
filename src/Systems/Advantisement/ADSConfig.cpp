/*
 * Decides whether adverts may run on the present device. A config is filled from adverts.json and
 * then tested against the device's profile. The platform and system version tests use nothing from
 * the file, so they hold for an empty config too.
 */
#include "src/Systems/Advantisement/ADSConfig.h"

#include "engine/core/Json.h"
#include "engine/core/Log.h"
#include "engine/io/Files.h"
#include "platform/Device.h"
#include "platform/sdk/Sdk.h"

#include <algorithm>

namespace {

/// The memory text is "all&free" in bytes; any other counts as no memory.
double totalMegabytes(const std::string& memory)
{
    constexpr double kMegabyte = 1'050'000;
    // The number before the '&' is read, since atof stops there: "4200000000&900" gives 4000.
    return memory.find('&') == memory.npos ? 0 : std::atof(memory.c_str()) / kMegabyte;
}

} // namespace

ADSConfig ADSConfig::ofThisBuild()
{
    ADSConfig config;
    if (!Device::shared().isAndroid() && !Device::shared().isAptoide()) return config;
    // A file that cannot be read counts as "{}", which leaves the lists empty and sets no memory
    // limit.
    auto [file, error] = json::parseRelaxed(Files::read("adverts.json").value_or("{}"));
    if (!error.empty()) logs::error("adverts.json: " + error);
    for (const Value& model : file["AndroidUnsupportedDevicesList"].list())
        config.unsupportedDevicesList.push_back(model.text());
    for (const Value& version : file["UnsupportedWebviewVersionList"].list())
        config.unsupportedWebviewVersionList.push_back(version.text());
    if (Value memory = file["AndroidSupportedMemory"]) config.supportedMemory = memory.number();
    return config;
}

bool ADSConfig::allowsThisDevice() const
{
    constexpr double kOldestAndroid = 7.0;
    const Device& device = Device::shared();
    const Device::Profile& profile = device.profile();
    if (device.isMac() || device.isWinRT()) return false;
    if (!device.isAndroidPlatform()) return true;
    // The leading number decides: "6.0.1" reads as 6.0 and is refused, "7.1.2" as 7.1 and passes.
    if (std::atof(profile.systemVersion.c_str()) < kOldestAndroid) return false;
    if (device.isAndroid() && !unsupportedWebviewVersionList.empty()) {
        std::string version = Sdk::of(Sdk::Kind::System).ask("getAndroidChromeWebViewVersion").text();
        if (std::ranges::count(unsupportedWebviewVersionList, version)) return false;
    }
    // A device that names no model is looked up as "unknow", so the list can block such devices by
    // that word.
    if (std::ranges::count(unsupportedDevicesList, profile.model.empty() ? "unknow" : profile.model))
        return false;
    return !supportedMemory || totalMegabytes(profile.memory) >= *supportedMemory;
}
