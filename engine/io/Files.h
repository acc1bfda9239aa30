#pragma once

#include <optional>
#include <string>
#include <string_view>
#include <vector>

/// Files by names relative to the search paths: downloaded packages first, then what came with the program.
/// What is written goes below the run's own folder.
namespace Files {

/// Names from outside may not leave their folder: no "..", no absolute path, no backslash, not empty.
bool isSafeName(std::string_view name);

/// Folders to look in, first match wins. Forgets what was found before.
void setSearchPaths(std::vector<std::string> folders);
/// The full path of a file or folder, or "".
std::string find(std::string_view name);
bool exists(std::string_view name);
std::optional<std::string> read(std::string_view name);
/// Clears the lookup cache. Call it after files below a search path were added or removed.
void forgetFound();

/// The run's own folder; everything the game writes lies below it. A run that has none gets a temporary one.
void setHome(std::string folder);
std::string home();
std::string inHome(std::string_view name);

/// A folder for this process alone, emptied now and gone with the process.
std::string temporaryFolder(std::string_view name);

/// These take full paths. Writing goes to a temporary file first, so a file is old or new, never half.
std::optional<std::string> readPath(const std::string& path);
bool writePath(const std::string& path, std::string_view content);
bool removePath(const std::string& path);
/// All files below the folder, relative to it, sorted.
std::vector<std::string> listPath(const std::string& folder);

} // namespace Files
