#pragma once

#include "engine/text/Label.h"
#include "src/Common/Once.h"

struct CountDownStyle {
    enum Form {
        Full,          // "05:12:09", and "2D 5H" with a day or more left
        OneUnit,       // "2D", "5H", "12m", "9s"
        MinutesSeconds // "12:09", and as Full with an hour or more left
    } form = Full;
    std::string before, after; // text around the time
};

/// Keeps a label showing the time that is left, as long as the label exists:
///
///     CountDownLabel::start(label, [] { return ServerClock::getTsLeftTimeNew(end); }, [this] { close(); });
class CountDownLabel : public Component {
public:
    /// Replaces the label's earlier countdown. `ended` is called once, when no time is left.
    static void start(Label& label, std::function<double()> secondsLeft, Once<> ended = {},
                      CountDownStyle style = {});
    static void stop(Label& label);
    /// For a label that shows a time without counting.
    static std::string text(double seconds, const CountDownStyle& style = {});

    void update(double seconds) override;

private:
    std::function<double()> secondsLeft_;
    Once<> ended_;
    CountDownStyle style_;
    double wait_ = 0; // seconds until the next update
};
