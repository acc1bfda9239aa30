#pragma once

#include "engine/core/Value.h"

/// Reports the player's actions to the attribution, analytics and advertising services, without waiting for
/// results.
namespace Tracking {

/// An event of the attribution service. It knows events by tokens, which `attribution.json` lists by
/// milestone and store build. False when this build has none for the milestone: then nothing is sent.
bool attribution(const std::string& milestone, const Value& parameters = {});
/// This build's token for the milestone; empty when it has none.
std::string attributionToken(const std::string& milestone);
void analytics(const std::string& event);
/// Sends an event to the short-video advertising network.
void advertising(const std::string& event);

} // namespace Tracking
