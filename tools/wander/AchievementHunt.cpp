/*
 * Makes scenario steps that lead a random wanderer through the achievement screens. drawBlock()
 * and drawDeed() prepare something to spend and to collect, and nextStep() picks one touch at a
 * time from the targets on screen. An empty string means that there is no step to offer.
 */
#include "tools/wander/AchievementHunt.h"

#include "engine/core/Text.h"
#include "rules/Achievement/AchievementDefinitions.h"
#include "src/Common/CurrentScene.h"
#include "src/UI/Popup/PopupController.h"

#include <cmath>

namespace {

template <class List>
const auto& anyOf(Random& random, const List& list)
{
    // Both bounds are inclusive, so the list must not be empty.
    return list[random.whole(0, static_cast<int64_t>(std::size(list)) - 1)];
}

} // namespace

std::string AchievementHunt::drawBlock(Random& random)
{
    int levels = AchievementDefinitions::get().privateLevelCount();
    // The exponent is random, so small and large amounts are equally likely: 0 gives 100, 0.5
    // about 3162, and 1 would give 100000.
    return format(R"(achievements {"token": %.0f, "collected": %d, "guide": %d})",
                  100 * std::pow(1000, random.real()), static_cast<int>(random.whole(1, levels)),
                  static_cast<int>(random.whole(0, 6)));
}

std::string AchievementHunt::drawDeed(Random& random)
{
    const auto& achievements = AchievementDefinitions::get().of(anyOf(random, kAchievementCategories));
    const AchievementLevel& level = anyOf(random, anyOf(random, achievements).levels);
    // Levels without a count, or with one that is merely reported, give no deed.
    if (level.counts.empty() || level.counts == "reported") return "";
    return format("deed %s %.0f", level.counts.c_str(), level.target);
}

std::string AchievementHunt::nextStep(Random& random, const TouchTargets& targets)
{
    const auto& popups = PopupController::getInstance();
    bool isInBareLobby = CurrentScene::isInLobby() && popups.openDialogs().empty();
    // From any other place the way leads back, until the bare lobby or the achievements' main
    // dialog is reached.
    if (!isInBareLobby && !popups.getDialogByKey("achievement_main")) return "back";

    // Pieces of node paths. Most of a list is rows, so chance alone seldom meets these.
    static constexpr const char* kWays[] = {".achieve_node.",  ".btn_parent",        ".highlight_node.",
                                            ".store_node.btn", ".root.btn_node.btn", ".edit_btn",
                                            ".save_btn"};
    std::vector<Vec2> places;
    for (const auto& target : targets.all())
        for (const char* way : kWays)
            if (target.path.find(way) != std::string::npos) places.push_back(target.place);
    if (places.empty()) return "";
    Vec2 place = anyOf(random, places);
    return format("touch %.0f %.0f", place.x, place.y);
}

bool AchievementHunt::owns(const std::string& name)
{
    return name.find("achievement") != std::string::npos;
}
