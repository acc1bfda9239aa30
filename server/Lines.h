#pragma once

#include <algorithm>
#include <list>
#include <memory>

/// The clients that are connected to a server. There is always room for a newcomer: when it is missing, the
/// line with the lowest standing() is closed. A line whose isGone() holds is closed too.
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
        lines_.remove_if([](const auto& weak) {
            auto line = weak.lock();
            bool isOver = !line || line->isGone();
            if (line && isOver) line->close();
            return isOver;
        });
    }

private:
    static constexpr size_t kMost = 200; // well below the descriptors that a program gets

    std::list<std::weak_ptr<Line>> lines_;
};
