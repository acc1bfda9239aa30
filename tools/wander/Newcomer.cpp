#include "tools/wander/Newcomer.h"

#include "engine/core/Clock.h"
#include "engine/core/Text.h"
#include "rules/BigGuyClash/ClashRules.h"
#include "server/Levels.h"
#include "server/commands/BigGuyClash/Clash.h"
#include "server/commands/FeatureRoad/FeatureRoad.h"
#include "server/commands/MiniGame/TokenGame.h"
#include "tools/wander/AchievementHunt.h"

#include <cmath>

namespace {

constexpr double kYear = 365 * 86400;
constexpr int kLevelForEvents = 100;

} // namespace

/// One in four is new to the game; the others have any level up to 200, and are poor or rich for it.
std::vector<std::string> Newcomer::draw(Random& random, uint64_t seed, const Tastes& tastes)
{
    int event = tastes.event;
    bool isForEvents = event || tastes.hunts || tastes.isSeasoned;
    std::vector<std::string> steps;
    steps.push_back(format("clock %.0f", Clock::wall() + random.between(0, 4 * kYear)));
    if (random.chance(0.5)) steps.push_back(format("account fb %llu", static_cast<unsigned long long>(seed)));
    steps.push_back(event ? format("event %d", event) : "calendar");
    if (!event && seed % 4 != 0) steps.push_back("adverts");
    if (!isForEvents && random.chance(0.25)) {
        steps.push_back("ladder");
        return steps;
    }
    Player drawn;
    drawn.level = random.whole(isForEvents ? kLevelForEvents : 2, 200);
    if (event == Clash::kSwitch) drawn.level = ClashRules::kUnlockLevel;
    steps.push_back(format("level %d", static_cast<int>(drawn.level)));
    steps.push_back(format("coins %.0f", Levels::defaultBet(drawn) * 10 * std::pow(300, random.real())));
    steps.push_back(format("chips %.0f", std::pow(100'000, random.real())));
    // An hour of play is too short for the last levels and a full album, so every second player begins there.
    if (const TokenGame* game = TokenGame::find(event); game && seed % 2 == 0)
        steps.push_back(
            format(R"(game %d {"chosen_multi": %d, "cur_level": %d, "act_wild": 20, "almost": 1})", event,
                   game->rules.multipliers.front(),
                   static_cast<int>(random.whole(1, std::ssize(game->rules.moves)))));
    if (FeatureRoad::find(event) && seed % 2 == 0)
        steps.push_back(format(R"(road %d {"level": 26, "collected": 19})", event));
    // Half an hour of play completes no set, so some players begin one card before a set and the season's
    // task.
    if (seed % 3 == 0)
        steps.push_back(R"(cards {"count": 7, "next": [[1, 8]], "stored": [2, 1, 1], "points": 30, )"
                        R"("task": {"normal_current": 12, "gold_current": 1}})");
    steps.push_back("ladder");
    steps.push_back(format(R"(badges {"picks": %d})", static_cast<int>(seed % 5 * 3)));
    steps.push_back(tastes.hunts
                        ? AchievementHunt::drawBlock(random)
                        : format(R"(achievements {"token": %d})", static_cast<int>(seed % 4 * 1500)));
    return steps;
}
