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
/// Bytes that the program has allocated; 0 where the platform does not tell.
double getMemoryInUse();

/// These open the platform's share sheet (`Sdk::Kind::Sharing`).
void shareText(const std::string& title, const std::string& text, const std::string& link);
void shareScreenshot(const std::string& title, const std::string& text);
void shareImage(const std::string& path, const std::string& title, const std::string& text);

/// The version that the platform layer reports; "3.3" when it reports none.
std::string getEngineVersion();
bool isNewEngineVersion();

} // namespace Native
