#pragma once

#include "engine/core/Value.h"

#include <string>

/// The file in which developers take the records of a run from a device.
namespace recordsFile {

/// Where a file of this name goes: on Android a folder that other programs may read.
std::string path(const std::string& name = "download_records.json");
/// The path, or empty when it could not be written.
std::string write(const std::string& name, const Value& listing);

} // namespace recordsFile
