#pragma once

#include <cstdint>
#include <stdexcept>
#include <string>

/// One sentence for the player: which file or folder the game can't write, and what he can do about it.
std::runtime_error fileFault(const std::string& path);

/// Throws such a sentence when no file of this size can be written into the folder. Nothing is written.
void tryToWrite(const std::string& folder, int64_t size);

/// Throws such a sentence when the game can't write into a folder of its own, or over anything in it.
void checkOwnFolder(const std::string& folder);

/// The path as players know it, with "~" for their home folder.
std::string familiarPath(const std::string& path);
