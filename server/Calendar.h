#pragma once

#include "engine/core/Value.h"

#include <cstdint>
#include <vector>

/// Which events run when, on any date. The programme is server/calendar.json, which explains its rows.
/// Times are in seconds since 1970.
class Calendar {
public:
    static constexpr int kCycleDays = 56;

    /// An event from one start to the end that follows it.
    struct Run {
        int id;
        int64_t start, end;
        Value row;
        bool isTrial; // switched on by a tool, and the player gets something to spend
    };

    /// The rows of the programme. Throws when the file is broken.
    static const Value& rows();

    /// Without this call only trials run.
    void followProgramme();
    /// Runs the event from `now` on, whatever the programme says: for so many seconds, or else again and
    /// again.
    void addTrial(int id, double now, int64_t seconds = 0);

    std::vector<Run> runsAt(int64_t time) const;
    /// The same without the rows that are only a `switch`.
    std::vector<Run> activitiesAt(int64_t time) const;

private:
    struct Rhythm {
        int64_t start, length, period; // a period of 0 means once
        Value row;
        bool isTrial;
    };
    std::vector<Rhythm> rhythms_; // trials first
};
