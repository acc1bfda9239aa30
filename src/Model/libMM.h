#pragma once

#include "engine/core/Value.h"

#include <string>
#include <string_view>

/// Small values on the device that belong to the signed-in player. Another account has its own.
namespace libMM {

int64_t getIntegerForKey(std::string_view key, int64_t otherwise = 0);
/// A fraction is cut off.
void setIntegerForKey(std::string_view key, double value);
inline constexpr int64_t kDay = 86'400; // seconds
/// A moment in seconds that was kept as a whole number: when something happened, or the end of a wait of at
/// most `longest` seconds. 0 when it was kept while the clock was ahead.
double getTimeForKey(std::string_view key, int64_t longest = 0);
/// For marks that hold for one run of an event, and keep the run's end. True when `end` is another one's.
bool isOtherRun(std::string_view key, double end);
double getFloatForKey(std::string_view key, double otherwise = 0);
void setFloatForKey(std::string_view key, double value);
std::string getStringForKey(std::string_view key, std::string_view otherwise = "");
void setStringForKey(std::string_view key, std::string_view value);
Value getTableForKey(std::string_view key, Value otherwise = Value::table());
void setTableForKey(std::string_view key, const Value& table);

} // namespace libMM
