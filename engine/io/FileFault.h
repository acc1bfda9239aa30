#pragma once

#include <stdexcept>
#include <string>

/// One sentence for the player: which file or folder the game can't write, and what he can do about it.
std::runtime_error fileFault(const std::string& path);

/// The path as players know it, with "~" for their home folder.
std::string familiarPath(const std::string& path);
