/*
 * Keeps a count and its target and draws them as a bar and a text. setProgress stores values
 * without drawing, reload draws them at once, and updateProgressWith stores a higher value and
 * counts up to it from the previous one.
 */
#include "src/Systems/ActivitySidebar/TipItems/TipProgressComponent.h"

#include "engine/text/Label.h"
#include "engine/widgets/Gauge.h"
#include "src/Common/ClassRegistry.h"
#include "src/Common/FONTS.h"

#include <cmath>

namespace {

const auto tipProgressEntry =
    ClassRegistry::entryOf<TipProgressComponent>("Systems/ActivitySidebar/TipItems/TipProgressComponent");

} // namespace

void TipProgressComponent::setProgress(double current, std::optional<double> target)
{
    // The old count is kept as the start of the next count-up; without a new target the old one
    // stays.
    last_progress = std::exchange(current_progress, current);
    target_progress = target.value_or(target_progress);
}

void TipProgressComponent::reload()
{
    auto& bar = getRoot().need<Gauge>("progress_bar");
    bar.stopAll();
    bar.setPercentage(percentOf(current_progress, target_progress));
    getRoot().need("progress_lbl").stopAll();
    // At exactly the target, both sides of the slash use the target's text, so they read the same.
    showCount(current_progress, current_progress == target_progress);
}

void TipProgressComponent::updateProgressWith(double current)
{
    constexpr int kSteps = 20; // a frame each
    if (current < current_progress) return;
    setProgress(current);
    getRoot().need<Gauge>("progress_bar").progressTo(kSteps / 60.0, percentOf(current, target_progress));
    Node& label = getRoot().need("progress_lbl");
    label.stopAll();
    // From 10 to 15, step 7 gives 10 + 7 * 5 / 20 = 11.75, shown as 11, and step 20 gives 15.
    label.run(progress(kSteps / 60.0, 0, kSteps, [this, from = last_progress, current](double step) {
        showCount(std::floor(from + std::round(step) * (current - from) / kSteps), false);
    }));
}

void TipProgressComponent::showCount(double count, bool isFull) const
{
    std::string target = FONTS::formatByCount4(target_progress, 4, true, false);
    getRoot()
        .need<Label>("progress_lbl")
        .setText((isFull ? target : FONTS::formatByCount4(count, 4, true, true)) + "/" + target);
}
