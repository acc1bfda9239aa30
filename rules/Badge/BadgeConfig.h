#pragma once

/// The badge tasks of a slot theme, which client and server share: tasks count from 1, and each tier opens
/// once those before it are done.
namespace BadgeConfig {

inline constexpr int kLevel = 10; // of a player who can earn badges
inline constexpr int primaryCount = 2, middleCount = 2, highCount = 2;
inline constexpr int kTasks = primaryCount + middleCount + highCount;
inline constexpr int totalType = 3;   // tiers
inline constexpr int kPickTarget = 8; // picks before one with a multiplier, which is at most as high

/// The tier of a task; 0 for a number that is none.
constexpr int getTaskType(int task)
{
    if (task < 1 || task > kTasks) return 0;
    return task <= primaryCount ? 1 : task <= primaryCount + middleCount ? 2 : 3;
}

/// The tier of the first unfinished task; 4 when there is none. Bit 0 of `done` stands for task 1.
constexpr int openTier(unsigned done)
{
    for (int task = 1; task <= kTasks; ++task)
        if (!(done >> (task - 1) & 1)) return getTaskType(task);
    return totalType + 1;
}

} // namespace BadgeConfig
