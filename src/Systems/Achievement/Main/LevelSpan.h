#pragma once

#include "rules/Achievement/AchievementDefinitions.h"

#include <algorithm>

/// How far a total of experience has come on the way from a private level to the next.
struct LevelSpan {
    int progress = 0, length = 0; // the top level has no length

    static LevelSpan getRealProgress(int total, int level)
    {
        const auto& definitions = AchievementDefinitions::get();
        int begin = level > 1 ? definitions.privateLevel(level).total_points : 0;
        int length = definitions.privateLevel(level + 1).total_points - begin;
        return {std::clamp(total - begin, 0, length), length};
    }

    double percent() const { return progress >= length ? 100 : 100.0 * progress / length; }
    /// For a segment of the track, whose ends lie behind the levels' emblems.
    double segmentPercent() const { return progress >= length ? 100 : (300 + 8 * percent()) / 14; }
    std::string text() const
    {
        return length > 0 ? std::to_string(progress) + "/" + std::to_string(length) : "MAX";
    }
};
