#pragma once

#include "engine/core/Value.h"

/// The card season at a time. The album stops growing with its last season, whose number then stays, while
/// the periods of a season's length go on: each has its own countdown and task.
class CardSeason {
public:
    static constexpr int kLast = 14;

    explicit CardSeason(int64_t time);

    int period() const { return period_; }
    int number() const;
    int64_t start() const;
    int64_t end() const;
    /// The sets that have opened.
    int setCount() const;
    /// The block's `open_info`: the period's new lines by the id of their last set, each [time, date].
    Value openInfo() const;

private:
    int setsAtStart() const;

    int64_t time_;
    int period_;
};
