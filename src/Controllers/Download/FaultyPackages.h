#pragma once

#include <cstdint>

/// Packages of which a faulty version was published. The server lists them by build and by player; each entry
/// makes the device fetch its packages again, once.
namespace FaultyPackages {

void fetchAgain(int64_t player);

} // namespace FaultyPackages
