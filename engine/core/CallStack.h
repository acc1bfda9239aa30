#pragma once

#include <string>

/// Functions that were running, one a line, the innermost first; empty where the platform does not tell.
namespace CallStack {

/// Now, from the caller on.
std::string now();
/// When this thread threw its latest exception.
std::string ofError();

} // namespace CallStack
