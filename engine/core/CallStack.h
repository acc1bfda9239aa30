#pragma once

#include <string>

/// Stack traces: one function a line, the innermost first; empty where the platform has none.
namespace CallStack {

/// The current stack, from the caller on.
std::string now();
/// The stack at this thread's latest throw.
std::string ofError();

} // namespace CallStack
