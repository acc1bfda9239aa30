/*
 * Passes events on to the SDK of the service concerned. Attribution events first need a token,
 * looked up by milestone and then by store build in a table read from a resource file; the other
 * two kinds go out under their own names.
 */
#include "src/Common/Tracking.h"

#include "engine/core/Json.h"
#include "engine/core/Log.h"
#include "engine/core/Singles.h"
#include "engine/io/Files.h"
#include "platform/Device.h"
#include "platform/sdk/Sdk.h"

namespace {

struct Tokens {
    Value milestones;

    Tokens()
    {
        // A file that is missing reads as an empty table, so each milestone then lacks a token and
        // nothing is sent.
        auto parsed = json::parseRelaxed(Files::read("attribution.json").value_or("{}"));
        if (!parsed.error.empty()) logs::error("attribution.json: " + parsed.error);
        milestones = parsed.value;
    }
};

} // namespace

std::string Tracking::attributionToken(const std::string& milestone)
{
    Value tokens = Singles::get<Tokens>().milestones[milestone];
    const Device& device = Device::shared();
    // The Samsung cloud build goes by its own name here, whatever platform its profile states.
    std::string build = device.isSamsungCloud() ? "samsung" : device.profile().platform;
    // A build that is not listed for the milestone uses the entry "other".
    return tokens[tokens.has(build) ? build : "other"].text();
}

bool Tracking::attribution(const std::string& milestone, const Value& parameters)
{
    std::string token = attributionToken(milestone);
    if (token.empty()) return false;
    Sdk::of(Sdk::Kind::Attribution).call("track", {{"token", token}, {"parameters", parameters}});
    return true;
}

void Tracking::analytics(const std::string& event)
{
    Sdk::of(Sdk::Kind::Analytics).call("logEvent", {{"name", event}});
}

void Tracking::advertising(const std::string& event)
{
    Sdk::of(Sdk::Kind::Analytics).call("trackCustomEvent", {{"name", event}});
}
