#pragma once

#include "src/Common/ServerClock.h"
#include "src/UI/Labels/CountDownLabel.h"

/// Lets the label count down to a booster's end.
inline void showBoosterTime(Label& label, double endTs, Once<> ended = {})
{
    CountDownLabel::start(
        label, [endTs] { return ServerClock::getTsLeftTimeNew(endTs); }, std::move(ended));
}
