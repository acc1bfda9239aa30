#pragma once

#include "engine/core/Object.h"
#include "src/Common/Once.h"

#include <string>
#include <vector>

/// Runs asynchronous steps one after the other, such as popups that wait for the player. Each step gets a
/// callback to call when it is done:
///
///     chain_.start({{"rate us", [this](const Once<>& next) { askForRating(next); }},
///                   {"notices", [this](const Once<>& next) { showNotices(next); }}},
///                  [this] { startSpin(); });
///
/// A step that throws or drops `next` counts as done. A chain ends with its owner.
class Chain : public Object {
public:
    struct Step {
        std::string name; // for error reports
        std::function<void(const Once<>& next)> run;
    };

    /// Cancels the steps of an earlier start.
    void start(std::vector<Step> steps, std::function<void()> ended);
    void cancel() { ++run_; }

private:
    void goOn(int run, size_t index);

    std::vector<Step> steps_;
    std::function<void()> ended_;
    int run_ = 0;
};
