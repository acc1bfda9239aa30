#pragma once

#include <functional>
#include <string>
#include <string_view>

/// Log lines and the place where errors of callbacks end up.
namespace logs {

enum class Level { Debug = 1, Info, Warn, Error };

void debug(std::string_view line);
void info(std::string_view line);
/// Bad input from outside that was refused.
void warn(std::string_view line);
void error(std::string_view line);

/// Lines below this level are not written. The default is Info.
void setLevel(Level least);
/// The sink receives every line instead of stderr; an empty function restores stderr.
void setSink(std::function<void(Level, std::string_view)> sink);

} // namespace logs

/// The edge of the frame loop: every timer, action, touch and message runs inside a guard. An error that
/// leaves one is handed to the error hook, and the game goes on.
namespace errors {

using Hook = std::function<void(const std::string& what, const std::string& where)>;

/// False when the call threw.
bool guard(const char* where, const std::function<void()>& call);
void report(const std::string& what, const std::string& where);
/// The application's hook, called after the error was logged.
void setHook(Hook hook);
/// How many errors were reported in this run.
int count();

} // namespace errors
