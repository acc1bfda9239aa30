/*
 * Picks host and port from the known servers; a review mode that is set decides without the
 * overrides of debug builds, among which the device's own comes last and wins.
 */
#include "src/Network/ServerConfig.h"

#include "engine/core/Log.h"
#include "engine/core/Text.h"
#include "engine/io/Store.h"
#include "src/Config/Config.h"

namespace {

constexpr int kDefaultPort = 443;

#ifdef VEXA_DEBUG
void takeOverride(ServerConfig::Address& address)
{
    std::string text = Store::shared().text("protocol_server");
    if (text.empty()) return;
    auto pieces = split(text, '#');
    // "host#8000" sets both, "host" alone keeps the port chosen so far, and "host#70000" is
    // ignored altogether with a warning.
    double port = address.port;
    if (pieces.size() > 1 && (!parseNumber(pieces[1], port) || port < 1 || port > 65535))
        return logs::warn("protocol_server names no port: " + text);
    address = {std::string(pieces[0]), static_cast<int>(port)};
}
#endif

} // namespace

ServerConfig::Address ServerConfig::choose() const
{
    // Throws when `servers` has no entry for `activeIdx`.
    Address address{servers.at(activeIdx).host, activePort ? activePort : kDefaultPort};
    if (!Config::EXTERNAL_REVIEW_MODE.empty()) {
        auto review = servers.find(Config::EXTERNAL_REVIEW_MODE);
        if (review != servers.end() && !review->second.host.empty()) address.host = review->second.host;
        return address;
    }
#ifdef VEXA_DEBUG
    if (isCrossDayPackage) address.host = servers.at("跨天测试服").host;
    takeOverride(address);
#endif
    return address;
}
