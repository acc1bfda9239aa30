#pragma once

#include "engine/core/Value.h"

/// Tells the services that measure installs, play and advertising what the player did. Nobody waits for them.
namespace Tracking {

/// An event of the attribution service. It knows events by tokens, which `attribution.json` lists by
/// milestone and store build. False when this build has none for the milestone: then nothing is sent.
bool attribution(const std::string& milestone, const Value& parameters = {});
void analytics(const std::string& event);
/// The short-video network.
void advertising(const std::string& event);

} // namespace Tracking
