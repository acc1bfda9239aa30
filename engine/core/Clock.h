#pragma once

/// All time comes from here. Off screen it stands still between frames and is moved by them, so runs repeat.
namespace Clock {

/// Seconds since the start of the program, for measuring and animating.
double now();
/// Seconds since 1970 on the device's clock.
double wall();
/// The device's offset from UTC in seconds, for local dates.
int zone();

/// Virtual time: from here on only advance() moves it.
void useVirtual(double wall);
bool isVirtual();
void advance(double seconds);
/// Changes the device's clock, as a player can.
void setWall(double wall);
void setZone(int seconds);

/// Real seconds, also under virtual time: only for budgets of work within a frame and for measurements.
double real();

} // namespace Clock
