#pragma once

/// Ends the program, with the call stack, when a frame takes endless time or memory. Nothing else would, and
/// the machine would go down with it.
class Watchdog {
public:
    Watchdog();
    ~Watchdog();
};
