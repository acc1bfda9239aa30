#pragma once

#include <cstdint>

/// Reads a moment in seconds that was stored earlier: the end of a wait that never takes longer than
/// `longest`, or with 0 something that had happened. One that lies further ahead was stored while the clock
/// was ahead. It counts as long past (0), so that nobody waits for a year.
inline int64_t storedTime(int64_t time, int64_t now, int64_t longest = 0)
{
    constexpr int64_t kCorrection = 300; // a clock may be set right by some minutes at any time
    return time > now + longest + kCorrection ? 0 : time;
}
