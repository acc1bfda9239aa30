/*
 * Answers questions about the build from two sources: platform and version code come from the
 * device profile, the rest from a property list among the resources, which differs on iOS. The
 * list is parsed when its single holder is built, and later questions use the parsed values.
 */
#include "src/Config/Config.h"

#include "engine/core/Singles.h"
#include "engine/io/Files.h"
#include "engine/io/PropertyList.h"
#include "platform/Device.h"

#include <stdexcept>

namespace {

struct Settings {
    Value values;

    Settings()
    {
        const char* file = Device::shared().isIOS() ? "config_ios.plist" : "config.plist";
        auto parsed = propertyList::parse(Files::read(file).value_or(""));
        // A list that cannot be parsed ends in an exception, which comes out of whichever setting
        // is asked for first.
        if (!parsed.error.empty()) throw std::runtime_error(std::string(file) + ": " + parsed.error);
        values = parsed.value;
    }
};

std::string setting(const char* key)
{
    return Singles::get<Settings>().values[key].toText();
}

} // namespace

std::string Config::platform()
{
    return Device::shared().profile().platform;
}

int Config::versionCode()
{
    return Device::shared().profile().versionCode;
}

std::string Config::version()
{
    return setting("version");
}

std::string Config::package()
{
    return setting("package");
}

std::string Config::cachedir()
{
    return setting("cachedir");
}

std::string Config::reportAddress()
{
    return setting("reportAddress");
}

std::string Config::resourceServer()
{
    return setting("resourceServer");
}
