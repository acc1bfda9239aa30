#pragma once

#include <string>

/// Replies that never come, in a scenario's places: wherever a tap makes the server pay, the reply is lost
/// once. Some time later the player taps the same again. The screen has either gone on by then, or offers
/// what is still to be had, so the server may not refuse.
namespace LostReplies {

/// Prints each tap that was refused, and returns whether there was none.
bool playScenario(const std::string& file);

} // namespace LostReplies
