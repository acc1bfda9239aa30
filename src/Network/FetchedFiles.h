#pragma once

#include <string>

/// Files fetched from outside addresses, such as videos, stay on the device for some days. The first login of
/// the day on which one expires removes it.
namespace FetchedFiles {

/// Call when its download starts. The name is relative to the download folder.
void recordDownloadFile(const std::string& fileName, int days = 7);
void removeExpiredFiles();

} // namespace FetchedFiles
