#pragma once

#include "engine/core/Geometry.h"

#include <string>
#include <string_view>

/// How an event without art of its own is shown. All of it follows from the words in the event's name.
struct ActivityLook {
    std::string title;       // "Beer Festival Pass"
    std::string line;        // one sentence about this kind of event
    std::string season;      // the name of its colours
    std::string motif;       // what the event is about: "beer"
    std::string secondMotif; // what kind of event it is: "ticket"; never the same as `motif`
    Color ground, light;     // of the season

    /// Any name gets a look, also an unknown or empty one.
    static ActivityLook of(std::string_view activityName);
    static std::string pictureOf(const std::string& motif);
};
