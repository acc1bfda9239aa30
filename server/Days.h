#pragma once

#include <cstdint>

/// The server's days begin at midnight UTC.
namespace Days {

inline constexpr int64_t kSeconds = 86'400;

inline int64_t of(int64_t time)
{
    return time / kSeconds;
}
inline int64_t next(int64_t time)
{
    return (of(time) + 1) * kSeconds;
}

} // namespace Days
