#pragma once

#include "engine/scene/Node.h"

#include <optional>

/// A level's extra prize with the time that is left to win it, or the mark that it was missed. About 104 x 96
/// around its origin.
class ExtraPrizeItem : public Node {
public:
    struct Params {
        /// What is not given is the current level's.
        Value extra_prize = {};
        std::optional<double> extra_prize_ts = {};
        bool show_common_btn = false; // a tap explains the prize
    };

    explicit ExtraPrizeItem(const Params& params);

    /// "00:16:40", and "1D 1H" for more than a day.
    static std::string formatTime(double seconds);

private:
    void loadData(const Params& params);
    void init();
    double timeLeft() const;
    void onCountdownEnd();
    void onUpdateExtraItem();
    void switchToMissed();

    Value prize_;
    double endTs_ = 0;    // 0 until the countdown has begun
    double freezeTs_ = 0; // 0 while it runs
    bool showsCommonBtn_;
};
