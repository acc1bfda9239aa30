#pragma once

#include "src/Ports/Port.h"

/// The holder above the reels that shows the challenge or the clash.
namespace Ports::SuspensionHeader {

inline const Port<std::string()> getCurrentSystemKey{};
inline const Port<bool()> isEnableNode{};
inline const Port<void(const Once<>& next)> executePendingRefresh{};

} // namespace Ports::SuspensionHeader
