/*
 * Shows the remaining time by asking a function for it again and again, so the label follows the
 * source and does not drift with the frame times. start() keeps one component per label and
 * overwrites its state, update() looks four times a second, and text() does the formatting for
 * both.
 */
#include "src/UI/Labels/CountDownLabel.h"

#include "engine/core/Text.h"
#include "src/Common/ServerClock.h"

#include <cmath>

namespace {

constexpr double kBetweenLooks = 0.25; // so that no second is shown for much longer than it lasts
constexpr int kMinute = 60, kHour = 3600, kDay = 86400;

std::string inOneUnit(double seconds)
{
    // The first unit that fits wins and the rest is dropped: 7300 seconds give "2H" and 125 give
    // "2m".
    for (auto [unit, letter] : {std::pair{kDay, "D"}, {kHour, "H"}, {kMinute, "m"}})
        if (seconds >= unit) return numberText(std::floor(seconds / unit)) + letter;
    return numberText(seconds) + "s";
}

} // namespace

void CountDownLabel::start(Label& label, std::function<double()> secondsLeft, Once<> ended,
                           CountDownStyle style)
{
    auto* counter = label.component<CountDownLabel>();
    if (!counter) counter = &label.attach(std::make_shared<CountDownLabel>());
    counter->secondsLeft_ = std::move(secondsLeft);
    counter->ended_ = std::move(ended);
    counter->style_ = std::move(style);
    // The next update looks at once. A countdown that has already run out therefore ends there and
    // not inside start().
    counter->wait_ = 0;
    counter->setUpdating(true);
    label.setText(text(counter->secondsLeft_(), counter->style_));
}

void CountDownLabel::stop(Label& label)
{
    // The text stays as it is, and the end callback is not called.
    if (auto* counter = label.component<CountDownLabel>()) counter->setUpdating(false);
}

std::string CountDownLabel::text(double seconds, const CountDownStyle& style)
{
    // Rounds down, so the last fraction of a second already reads as 0 while the end waits for the
    // time to be used up. Negative times count as 0.
    seconds = std::max(0.0, std::floor(seconds));
    std::string time;
    if (style.form == CountDownStyle::OneUnit)
        time = inOneUnit(seconds);
    else if (style.form == CountDownStyle::Full && seconds >= kDay)
        time = numberText(std::floor(seconds / kDay)) + "D " +
               numberText(std::floor(std::fmod(seconds, kDay) / kHour)) + "H";
    else
        time =
            ServerClock::formatTime(seconds, style.form == CountDownStyle::MinutesSeconds && seconds < kHour);
    return style.before + time + style.after;
}

void CountDownLabel::update(double seconds)
{
    wait_ -= seconds;
    if (wait_ > 0) return;
    wait_ = kBetweenLooks;
    double left = secondsLeft_();
    static_cast<Label&>(node()).setText(text(left, style_));
    if (left > 0) return;
    // Updating stops and the callback leaves its member before the call, so the callback may start
    // a new countdown on this label without having it undone here.
    setUpdating(false);
    auto ended = std::exchange(ended_, {});
    ended();
}
