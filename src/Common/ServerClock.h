#pragma once

#include "engine/core/Value.h"

#include <string>

/// The two clocks of the server: each goes on by itself from the last time that a reply brought.
/// A feature compares its time stamps always with the same one.
namespace ServerClock {

/// For login and keepalive replies: takes `server_time` and `server_time_new`, each when it is there.
void onReply(const Value& reply);
/// Seconds, as the last reply said.
double lastReceived();

/// Milliseconds; 0 before the first reply.
double getServerTime();
double getNewServerTime();
/// Whole seconds until a time stamp in seconds, below 0 once it has passed; -1 for none.
double getTsLeftTime(const Value& ts);
double getTsLeftTimeNew(const Value& ts);

/// Seconds as "01:02:05", or "02:05" without the hours.
std::string formatTime(double seconds, bool ignoreHour = false);

} // namespace ServerClock
