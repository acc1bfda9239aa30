#pragma once

/// Standard time and summer time of the device's zone. Local dates use Clock::zone(), which includes both.
namespace TimeZone {

/// The offset from UTC in seconds, without summer time. Virtual time has no summer time.
int standard();
/// The seconds that the system's zone adds for summer time at this moment (seconds since 1970).
int summerShift(double wall);
/// The offset from UTC in seconds at this moment, for local dates that are not today.
int offsetAt(double wall);

} // namespace TimeZone
