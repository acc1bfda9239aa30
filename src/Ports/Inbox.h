#pragma once

#include "src/Ports/Port.h"

/// The inbox.
namespace Ports::Inbox {

inline const Port<void()> openInbox{};
inline const Port<void()> sendGetGiftList{};
/// The picture that stands for an activity in the inbox; empty for none.
inline const Port<std::string(int activityId, int tid)> getActivityInboxIcon{};

} // namespace Ports::Inbox
