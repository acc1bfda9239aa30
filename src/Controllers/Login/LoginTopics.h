#pragma once

/// Push notifications by time zone: each device subscribes to its zone's topic.
namespace LoginTopics {

void registerTimeZone();

} // namespace LoginTopics
