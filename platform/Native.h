#pragma once

#include <string>

enum class ScreenOrientation { Landscape = 1, vertical = 2 };

/// Small services of the operating system. They are calls to `Sdk::Kind::System`, whose simulator records
/// them.
namespace Native {

/// Puts the text on the clipboard.
void doSystemCopy(const std::string& text);
/// Adds a line to the report that the platform sends after a crash.
void CrashLog(const std::string& text);
void setScreenOrientation(ScreenOrientation orientation);

/// The version that the platform layer reports; "3.3" when it reports none.
std::string getEngineVersion();
bool isNewEngineVersion();

} // namespace Native
