#pragma once

#include <cstdint>
#include <string>

class ScenarioServer;

/// Events that run for a scenario's player alone.
namespace ScenarioEvents {

/// The id of the registry's entry with this name or id. Throws when there is none.
int idOf(const std::string& event);
/// It runs from now on, with tokens to spend; without a time, as long as in the calendar.
void run(ScenarioServer& server, int id, int64_t seconds = 0);

} // namespace ScenarioEvents
