#pragma once

#include "engine/core/Clock.h"

#include <algorithm>
#include <list>
#include <memory>
#include <utility>

/// The clients that are connected to a server. There is always room for a newcomer: when it is missing, the
/// line with the lowest standing() is closed. A line whose isGone() holds is closed too, but not right after
/// the machine has slept, when nobody could say anything.
template <class Line>
class Lines {
public:
    void add(const std::shared_ptr<Line>& newcomer)
    {
        closeGone();
        if (lines_.size() >= kMost) {
            auto standing = [](const auto& weak) { return weak.lock()->standing(); };
            auto lowest = std::ranges::min_element(lines_, {}, standing);
            lowest->lock()->close();
            lines_.erase(lowest);
        }
        lines_.push_back(newcomer);
    }
    void closeGone()
    {
        double last = std::exchange(looked_, Clock::now());
        if (looked_ - last > kLongestTurn) patientUntil_ = looked_ + kPatience;
        lines_.remove_if([this](const auto& weak) {
            auto line = weak.lock();
            if (!line) return true;
            if (looked_ < patientUntil_ || !line->isGone()) return false;
            line->close();
            return true;
        });
    }

private:
    static constexpr size_t kMost = 200; // well below the descriptors that a program gets
    static constexpr double kLongestTurn = 30, kPatience = 10; // seconds; after a longer turn it has slept

    std::list<std::weak_ptr<Line>> lines_;
    double looked_ = Clock::now();
    double patientUntil_ = 0; // on the clock
};
