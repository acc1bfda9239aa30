#pragma once

#ifdef VEXA_DEBUG

#include <string>

/// Takes the developer's commands from the terminal, a line each, while the game runs.
class DebugConsole {
public:
    explicit DebugConsole(int input = 0) : input_(input) {}

    /// Runs the commands typed since the last poll; never blocks.
    void poll();

private:
    int input_;
    std::string typed_;
};

#endif
