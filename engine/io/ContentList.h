#pragma once

#include <map>
#include <string>
#include <string_view>

/// What a package holds, listed by its publisher, so that a device notices files that were damaged or lost.
namespace ContentList {

/// `files`: name -> content.
std::string write(const std::map<std::string, std::string>& files);

/// Whether all listed files lie in the folder (a full path with "/" at its end) as they were published. Only
/// those are read that were written to since Zip::unpack, or were doubted. False for a list that is damaged
/// itself.
bool isWhole(std::string_view list, const std::string& folder);

/// Marks a file (its full path) as one that nobody has written to since it was unpacked.
void seal(const std::string& path);
/// Whoever can't make use of a file says so, by the file's name. The next start reads it to compare it with
/// the list.
void doubt(std::string_view name);

} // namespace ContentList
