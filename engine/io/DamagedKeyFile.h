#pragma once

#include <map>
#include <string>

/// Reads the entries of a key file that SQLite refuses, or in which it gets no further than to the first
/// damaged page. Each page that holds entries is read by itself, so that only those are lost that were
/// overwritten.
std::map<std::string, std::string> readDamagedKeyFile(const std::string& path);
