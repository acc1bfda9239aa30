#pragma once

#include "src/Ports/Port.h"

namespace EVENTNAMES::HEADER {
/// The holder has become empty, or is no longer empty.
inline constexpr const char* SUSPENSION_HEIGHT_CHANGED = "HEADER.SUSPENSION_HEIGHT_CHANGED";
} // namespace EVENTNAMES::HEADER

/// The holder above the reels that shows the challenge or the clash.
namespace Ports::SuspensionHeader {

inline const Port<std::string()> getCurrentSystemKey{};
inline const Port<bool()> isEnableNode{};
/// The points that it covers below the game header; 0 while it is empty.
inline const Port<float()> getHeight{};
inline const Port<void(const Once<>& next)> executePendingRefresh{};

} // namespace Ports::SuspensionHeader
