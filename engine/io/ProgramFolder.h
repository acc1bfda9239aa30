#pragma once

#include <string>

/// The folder of the running program, with a slash at its end: build/<preset>/.
std::string programFolder();
