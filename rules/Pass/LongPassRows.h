#pragma once

/// The long passes, for client and server.
namespace LongPassRows {

struct Row {
    int id;
    const char* name; // in the registry
};

inline constexpr Row kAll[] = {
    {5006603, "feast_day_pass_2026"},
    {5007004, "shell_bounty"},
    {5007703, "xmax_long_pass_2026"},
};

} // namespace LongPassRows
