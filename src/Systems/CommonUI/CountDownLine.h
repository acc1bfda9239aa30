#pragma once

#include "engine/text/Label.h"

/// A hint such as "Tap to continue" above a line that runs out, after which the screen goes on by itself.
class CountDownLine : public Node {
public:
    struct Options {
        std::string text;
        float fontSize = 28;
        Size size = {200, 2}; // of the line
        double runTime = 5;
        std::function<void()> touchFunc = {}; // what a tap would do; called when the time is over
    };

    explicit CountDownLine(const Options& options);

    Label& label() const { return need<Label>("label"); }
};
