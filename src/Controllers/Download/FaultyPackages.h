#pragma once

#include "engine/core/Value.h"
#include "src/Controllers/Download/DownloadTypes.h"

/// Packages of which a faulty version was published. The server lists them by build and by player; each entry
/// makes the device fetch its packages again, once.
namespace FaultyPackages {

void fetchAgain(int64_t player);
/// Forgets what the device has of these packages, each a type and a key.
void clearErrorRes(const Value& list);
/// Two packs are known to lose files.
void fetchAgainIfLossy(const Res& res);

} // namespace FaultyPackages
