#pragma once

#include "engine/scene/Node.h"

/// One day in a sign-in's calendar, around its origin: its number, its reward, and what became of it.
class SignInDay : public Node {
public:
    enum class State { TooEarly, Missed, Collected, Waiting, Ahead };
    static constexpr Size kSize{192, 200}, kWideSize{596, 200};

    /// `isWide` is for the grand prize.
    SignInDay(int day, const Value& reward, State state, bool isWide);

    /// The check mark of a collected day lands on it.
    void playStamp();
};
