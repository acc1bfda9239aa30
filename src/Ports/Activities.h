#pragma once

#include "src/Ports/Port.h"

/// The hub of all events.
namespace Ports::Activities {

/// Lets each running event show what the spin brought it.
inline const Port<void()> onCheckSpin{};
inline const Port<void(bool flag)> setThemeFooterFlag{};
/// False for the package of an event that cannot be played now.
inline const Port<bool(const std::string& package)> isPackageWanted{true};

} // namespace Ports::Activities
