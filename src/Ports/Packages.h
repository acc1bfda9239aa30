#pragma once

#include "src/Ports/Port.h"

/// The download controller, for screens that need a package.
namespace Ports::Packages {

struct Package {
    std::string type; // "system", "theme"
    Value key;
    int priority = 0; // a DOWNLOAD_PRIORITY; the first one by default, since the player waits
};
using Progress = std::function<void(double percent)>;

inline const Port<bool(const Package& package)> isHere{true};
/// `done` says whether the package is on the device.
inline const Port<void(const Package& package, Progress progress, Once<bool> done)> fetch{};
/// What is known of the package that holds a file, for the report of a missing one. Repairs known faults.
inline const Port<Value(const std::string& path)> getResInfoByResPath{};

} // namespace Ports::Packages
