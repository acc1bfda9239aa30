#include "tools/wander/Habits.h"

#include "engine/core/Text.h"
#include "engine/scene/Screen.h"

#include <algorithm>

namespace {

constexpr double kLeastWeight = 0.02;

} // namespace

const TouchTargets::Target* Habits::choose(const TouchTargets& targets, const Mood& mood)
{
    if (!mood.isStuck) triedInVain_.clear();
    auto weight = [&](const TouchTargets::Target& target) {
        const Habit& habit = habits_[target.path];
        double touches = habit.touches + 1;
        bool isWayOut = 3 * habit.ways > habit.touches;
        if (triedInVain_.contains(&habit)) return 0.01; // something else may answer
        if (mood.isStuck)
            return isWayOut ? 1000.0 : habit.touches == 0 ? 30.0 : 1.0; // also what he knows well
        if (isWayOut) return mood.leaves;
        return (1 + 5 * habit.requests) / touches + (mood.scrolls && target.canScroll ? 5 : 0);
    };
    double sum = 0;
    for (const auto& target : targets.all()) sum += weight(target);
    double place = random_.real() * std::max(sum, kLeastWeight);
    for (const auto& target : targets.all()) {
        if ((place -= weight(target)) >= 0) continue;
        latest_ = &habits_[target.path];
        ++latest_->touches;
        if (mood.isStuck) triedInVain_.insert(latest_);
        return &target;
    }
    return nullptr;
}

void Habits::learn(bool hasAsked, bool hasMoved)
{
    if (!latest_) return;
    latest_->ways += hasMoved; // by chance too, when the line came back just then
    latest_->requests += hasAsked;
    if (hasAsked) latest_->usefulWay = latest_->way;
}

/// Some games are played by dragging one thing onto another, a little aside, or to a place where nothing can
/// be touched. What has moved the game when it was dragged is dragged more often, and to about the same
/// place.
std::string Habits::drag(Scenario& scenario, const TouchTargets& targets)
{
    double sum = 0;
    bool hasMoved = false;
    std::vector<double> sums;
    for (const auto& target : targets.all()) {
        const Habit& habit = dragHabit(target);
        bool closes = target.path.find("close") != std::string::npos;
        sums.push_back(sum += closes ? 0 : (1 + 20.0 * habit.requests) / (habit.touches + 1));
        hasMoved |= 20 * habit.requests > habit.touches;
    }
    if (sum == 0 || !random_.chance(hasMoved ? 0.7 : 0.3)) return "";
    auto drawn = std::ranges::upper_bound(sums, random_.real() * sum) - sums.begin();
    const auto& dragged = targets.all().at(static_cast<size_t>(drawn));
    std::string name = scenarioName(scenario, *dragged.node);
    if (name.empty()) return "";
    latest_ = &dragHabit(dragged);
    ++latest_->touches;
    latest_->way = drawWay(targets, dragged.place);
    return format("drag %s %.0f %.0f", name.c_str(), latest_->way.x, latest_->way.y);
}

/// For something that lies here.
Vec2 Habits::drawWay(const TouchTargets& targets, Vec2 from)
{
    auto aside = [this](double far) {
        return Vec2{static_cast<float>(random_.between(-far, far)),
                    static_cast<float>(random_.between(-far, far))};
    };
    if (latest_->usefulWay != Vec2{} && random_.chance(0.5)) return latest_->usefulWay + aside(200);
    if (random_.chance(0.3)) return aside(200);
    if (random_.chance(0.3)) {
        const auto& all = targets.all();
        return all[static_cast<size_t>(random_.whole(0, std::ssize(all) - 1))].place - from;
    }
    Rect screen = Screen::bounds();
    return Vec2{screen.x + static_cast<float>(random_.between(0, screen.width)),
                screen.y + static_cast<float>(random_.between(0, screen.height))} -
           from;
}
