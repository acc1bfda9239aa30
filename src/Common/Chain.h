#pragma once

#include "engine/core/Object.h"
#include "src/Common/Once.h"

#include <string>
#include <vector>

/// Does things one after the other, each of which may take its time: popups that wait for the player, answers
/// of other parts of the game. Each is given what to call when it is done:
///
///     chain_.start({{"rate us", [this](const Once<>& next) { askForRating(next); }},
///                   {"notices", [this](const Once<>& next) { showNotices(), next(); }}},
///                  [this] { startSpin(); });
///
/// One that fails or lets go of `next` counts as done. A chain ends with its owner.
class Chain : public Object {
public:
    struct Step {
        std::string name; // for error reports
        std::function<void(const Once<>& next)> run;
    };

    /// What still ran is cancelled.
    void start(std::vector<Step> steps, std::function<void()> ended);
    void cancel() { ++run_; }

private:
    void goOn(int run, size_t index);

    std::vector<Step> steps_;
    std::function<void()> ended_;
    int run_ = 0;
};
