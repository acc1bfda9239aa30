/*
 * Plays queued spin gains one at a time on the bar and the count. addTokenProgress takes the front
 * entry, play chains its fills, and finishEntry starts the next entry or reports the end.
 * finalProgress carries the bar's end from entry to entry. onEarned and onDrained are called
 * unchecked, so both must be set before anything plays.
 */
#include "src/Systems/Activity/MiniGame/TokenBarPlay.h"

#include "engine/core/Text.h"
#include "engine/widgets/Gauge.h"
#include "src/UI/Labels/LabelNumRoll.h"

#include <algorithm>
#include <cmath>

namespace {

constexpr int TAG_REPEAT = 10003;
constexpr double kBarSegment = 0.5, kBarSettle = 10 / 60.0, kCountRoll = 15 / 30.0;

} // namespace

TokenBarPlay::TokenBarPlay(Node& parts)
    : parts_(parts), count_(parts.need<Label>("content.token_num")),
      percent_(parts.need<Label>("progress_node.label")), bar_(parts.need<Gauge>("progress_node.bar"))
{
    // The small addend keeps sums of shares whole: three times 10 / 3 may end just below 10 and
    // would otherwise show as 9.
    LabelNumRoll::of(count_).nrInit(0, 25, [](double token) { return numberText(std::floor(token + 1e-6)); });
}

// --- The count ---

double TokenBarPlay::shownToken() const
{
    return LabelNumRoll::of(count_).nrEndNum();
}

void TokenBarPlay::setToken(double token)
{
    LabelNumRoll::of(count_).nrStopRoll();
    LabelNumRoll::of(count_).nrSetCurValue(std::max(0.0, token));
}

void TokenBarPlay::rollToken(double token, std::function<void()> arrived)
{
    LabelNumRoll::of(count_).nrStopRoll(); // a running roll would drop the callback
    LabelNumRoll::of(count_).nrStartRoll({}, std::max(0.0, token), kCountRoll, [arrived] {
        if (arrived) arrived();
    });
}

// --- The bar ---

void TokenBarPlay::showPercent(double percent)
{
    bar_.setPercentage(percent);
    percent_.setText(numberText(std::floor(percent)) + "%");
}

void TokenBarPlay::reset(double token, int percent)
{
    parts_.stop(TAG_REPEAT);
    progressing = false;
    queue.clear();
    setToken(token);
    showPercent(finalProgress = percent);
}

void TokenBarPlay::skip()
{
    if (queue.empty()) return;
    // reset empties the queue, so the tokens are summed first.
    double earned = 0;
    for (const Entry& entry : queue) earned += entry.token;
    reset(shownToken(), queue.back().finalPercent);
    if (earned > 0) onEarned(earned);
}

void TokenBarPlay::addTokenProgress()
{
    if (progressing || queue.empty()) return;
    playing_ = queue.front();
    queue.pop_front();
    progressing = true;
    play();
}

void TokenBarPlay::play()
{
    constexpr double kMostBars = 20; // whatever a reply says
    auto fill = [this](double from, double to) {
        return sequence(progress(kBarSegment, from, to, [this](double percent) { showPercent(percent); }),
                        delay(kBarSettle));
    };
    // From 40 with a progress of 170 the total is 210: two full bars, 40 to 100 and 0 to 100, then
    // 0 to 10. Each full bar hands out half of the entry's tokens.
    double from = finalProgress, total = std::floor(from + playing_.progress + 1e-6);
    int bars = static_cast<int>(std::min(total / 100, kMostBars));
    std::vector<Action> steps;
    auto onBarFull = [this, bars] {
        showPercent(0);
        if (playing_.token > 0) onEarned(playing_.token / bars);
    };
    for (int bar = 0; bar < bars; ++bar)
        steps.push_back(sequence(fill(std::exchange(from, 0), 100), call(onBarFull), delay(kBarSettle)));
    steps.push_back(sequence(fill(from, std::fmod(total, 100)), call([this] { finishEntry(); })));
    parts_.run(sequenceOf(std::move(steps)), TAG_REPEAT);
}

void TokenBarPlay::finishEntry()
{
    // Must come before addTokenProgress, which returns at once while this is set.
    progressing = false;
    // The entry's own final value replaces the computed one, so rounding or the cap on bars can't
    // carry over.
    showPercent(finalProgress = playing_.finalPercent);
    if (hasWaiting()) return addTokenProgress();
    onDrained();
}
