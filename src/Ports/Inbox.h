#pragma once

#include "src/Ports/Port.h"

/// The inbox.
namespace Ports::Inbox {

inline const Port<void()> openInbox{};
inline const Port<void()> sendGetGiftList{};

} // namespace Ports::Inbox
