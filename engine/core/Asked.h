#pragma once

#include <utility>

/// Whether the player has asked for what happens now: his touch is being answered, or something that he has
/// opened or waits for calls back. All else happens by itself.
///
///     Asked byItself(false); // what follows a spin, also when a tap has ended its celebration
class Asked {
public:
    static bool now() { return now_; }

    /// Says so as long as the object exists.
    explicit Asked(bool isAsked) : before_(std::exchange(now_, isAsked)) {}
    ~Asked() { now_ = before_; }
    Asked(const Asked&) = delete;
    Asked& operator=(const Asked&) = delete;

private:
    static inline bool now_ = false;
    bool before_;
};
