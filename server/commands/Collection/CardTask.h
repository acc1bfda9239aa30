#pragma once

#include "server/commands/Collection/CardSeason.h"

/// The season's task: rounds of new normal and golden cards to collect. It starts again in each period.
class CardTask {
public:
    /// Cards of the opened sets that the player lacks. A round never asks for more.
    struct Missing {
        int normal = 0, golden = 0;
    };

    /// `record` is the task's table in the player's data.
    CardTask(Value record, const CardSeason& season, int64_t now);

    /// True until begin() is called in this period.
    bool isOutdated() const { return record_["period"].integer() != season_.period(); }
    void begin(Missing missing);
    /// Counts a new card; `missing` is without it. Returns the prize in dollars when it ends a round, else 0.
    double count(bool isGolden, Missing missing);
    /// The avatar frame that comes with this round's prize, or 0.
    int64_t frame() const { return record_.at("prize.frame").integer(); }
    /// The block's `task_info`.
    Value info() const;

private:
    void startRound(int64_t round, Missing missing);
    double rate() const;

    Value record_;
    CardSeason season_;
    int64_t now_;
};
