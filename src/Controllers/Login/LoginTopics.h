#pragma once

/// Notices to all players of a time zone: each device listens to the topic of its own.
namespace LoginTopics {

void registerTimeZone();

} // namespace LoginTopics
