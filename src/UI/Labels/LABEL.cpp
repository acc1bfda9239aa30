/*
 * Runs counts as frame functions that carry their own state and return false when they are done.
 * count() hands such a function to the label's single Count component, where it replaces the one
 * before. update() and update_strict() work out the number to show in each frame, while
 * updateLongTime() only prepares a list of steps for updateSteps().
 */
#include "src/UI/Labels/LABEL.h"

#include "engine/core/Text.h"
#include "src/Common/FONTS.h"

#include <cmath>
#include <stdexcept>

namespace {

/// Calls a function each frame until it returns false or another count starts.
class Count : public Component {
public:
    void start(std::function<bool(double seconds)> frame)
    {
        frame_ = std::move(frame);
        setUpdating(true);
    }
    void update(double seconds) override
    {
        // The function is moved out before it runs, so it may start another count on this label
        // without destroying itself. A filled frame_ afterwards means that this happened, and the
        // newer count is kept.
        auto frame = std::exchange(frame_, nullptr);
        setUpdating(false); // an error ends the count
        if (frame(seconds) && !frame_) frame_ = std::move(frame);
        setUpdating(frame_ != nullptr);
    }

private:
    std::function<bool(double)> frame_;
};

void count(Label& label, std::function<bool(double seconds)> frame)
{
    auto* count = label.component<Count>();
    if (!count) count = &label.attach(std::make_shared<Count>());
    count->start(std::move(frame));
}

void show(Label& label, const LABEL::Parser& parser, double value)
{
    label.setText(parser ? parser(value) : numberText(value));
}

} // namespace

std::vector<double> LABEL::acceleratingSteps(double off)
{
    std::vector<double> steps;
    // Each new step is the sum of the two before it, so an `off` of 10 gives 1, 2, 3, 5, 8 and
    // then 10. With 1 or less only `off` itself is left.
    for (double step = 1, next = 2; step < off; std::swap(step, next), next += step) steps.push_back(step);
    steps.push_back(off);
    return steps;
}

void LABEL::update(Label& label, double start, double off, Parser parser)
{
    // The lower limit of 1 keeps the logarithm from going below 0, so a chunk is at least 1.
    double chunk = std::pow(10, std::floor(std::log10(std::max(1.0, off)))); // 2500 counts by 1000, 1000, 500
    double full = std::floor(off / chunk), rest = std::fmod(off, chunk), end = start + off;
    double step = 1, next = 2;
    count(label, [=, &label](double) mutable {
        // For 2500 the label shows start + 1, 2, 3, 5 and so on to 987, then start + 1000, and
        // begins anew from there. After the second full chunk, the chunk becomes the rest of 500.
        // With an `off` of 0 or less the end shows in the first frame and the count is over.
        if (step < chunk && off > 0) {
            show(label, parser, start + step);
            std::swap(step, next);
            next += step;
            return true;
        }
        start = std::min(start + chunk, end);
        show(label, parser, start);
        step = 1;
        next = 2;
        if (--full == 0 && rest > 0) chunk = rest;
        return start < end;
    });
}

void LABEL::updateSteps(Label& label, double start, std::vector<double> steps, double duration, Parser parser)
{
    // The lower limit avoids a division by zero. An empty list then ends in the first frame and
    // shows nothing.
    double period = duration / static_cast<double>(std::max<size_t>(1, steps.size())), passed = 0;
    count(label, [=, &label, place = size_t{0}](double seconds) mutable {
        if (place == steps.size()) return false;
        passed += seconds;
        if (passed < period) return true;
        // Time beyond the period is dropped and not carried over, so slow frames stretch the count
        // but no step is skipped.
        passed = 0;
        show(label, parser, start + steps[place++]);
        return true;
    });
}

void LABEL::update_strict(Label& label, double start, std::vector<double> steps, double duration,
                          Parser parser, std::function<void()> callback)
{
    double passed = 0;
    count(label, [=, &label](double seconds) mutable {
        if (steps.empty()) throw std::invalid_argument("LABEL::update_strict needs steps");
        passed += seconds;
        auto all = static_cast<double>(steps.size());
        // The place follows from the total time: 4 steps in 2 seconds last 0.5 each, so after 1.2
        // seconds the third shows. Past 2 seconds the place is 5, which shows the last step again
        // and ends the count. Without a duration that happens in the first frame.
        double place = duration > 0 ? std::max(1.0, std::ceil(passed / (duration / all))) : all + 1;
        bool isOver = place > all;
        show(label, parser, start + steps[static_cast<size_t>(std::min(place, all)) - 1]);
        if (isOver && callback) callback();
        return !isOver;
    });
}

void LABEL::updateLongTime(Label& label, double start, double off, double maxFrameRate, double duration,
                           Parser coinParse)
{
    // An `off` of 1000 in 2 seconds at 30 values a second gives 60 values of about 16.7 each.
    double values = std::min(off / duration, maxFrameRate) * duration, size = off / values;
    auto steps = acceleratingSteps(values > 0 ? size : 0);
    // Drops the step size itself, leaving 1, 2, 3, 5, 8, 13 as a run-up to the even values 17, 34
    // and so on.
    steps.pop_back();
    for (int i = 1; i <= values; ++i) steps.push_back(std::min(off, std::ceil(i * size)));
    // Makes sure the count ends on the exact number, also when `values` is not whole.
    steps.push_back(off);
    if (!coinParse) coinParse = FONTS::parseValueWithoutKB;
    updateSteps(label, start, std::move(steps), duration, std::move(coinParse));
}
