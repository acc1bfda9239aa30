#pragma once

#include "engine/core/Value.h"
#include "src/Ports/Port.h"

/// The inbox.
namespace Ports::Inbox {

inline const Port<void()> openInbox{};
inline const Port<void()> sendGetGiftList{};
/// This gift of `user.gift_list` is listed as a chest.
inline const Port<bool(const Value& gift)> chestEmailIsShow{};
/// The picture that stands for an activity in the inbox; empty for none.
inline const Port<std::string(int activityId, int tid)> getActivityInboxIcon{};

} // namespace Ports::Inbox
