/*
 * Decides whether this build is too old, by looking up rules under a prefix plus the name of the
 * store build. The rules come through setUpdateRules; a reply without a table is replaced by the
 * defaults.
 */
#include "src/Controllers/Login/LoginVersionGate.h"

#include "platform/Device.h"
#include "src/Config/Config.h"

namespace {

Value defaultRules()
{
    return {{"theme_ios", 170},
            {"theme_android", 170},
            {"theme_amazon", 170},
            {"theme_huawei", 170},
            {"version_ios", 136},
            {"version_android", 135},
            {"version_amazon", 150},
            {"version_huawei", 150},
            {"force_ios", 0},
            {"force_android", 0},
            {"force_amazon", 0},
            {"force_huawei", 0},
            {"content", "New Features"},
            {"title", "Please update Vexa Lumo to start playing"}};
}

std::string build()
{
    const Device& device = Device::shared();
    if (device.isIOS()) return "ios";
    if (device.isGoogle()) return "android";
    if (device.isAmazon()) return "amazon";
    if (device.isSamsung()) return "samsung";
    if (device.isSamsungCloud()) return "samsungcloud";
    return device.isAptoide() ? "aptoide" : "huawei";
}

} // namespace

void LoginVersionGate::setUpdateRules(const Value& rules)
{
    rules_ = rules.isTable() ? rules : defaultRules();
}

bool LoginVersionGate::needUpdate(bool isTheme) const
{
    // A build without an entry, such as samsung or aptoide in the defaults, never has to update.
    // With the defaults, version 150 on iOS may run, as 150 is not below 136, but may not enter a
    // theme, as it is below 170.
    Value lowest = rules_[(isTheme ? "theme_" : "version_") + build()];
    return lowest.exists() && Config::versionCode() < lowest.toNumber();
}

bool LoginVersionGate::isForceUpdate() const
{
    return rules_["force_" + build()] == Value(1);
}
