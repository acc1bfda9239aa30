#include "src/Systems/BingoAndPainting/PaintingMissions.h"

#include "engine/core/Text.h"
#include "src/Common/FONTS.h"
#include "src/Systems/BingoAndPainting/BingoAndPaintingConfig.h"

#include <algorithm>
#include <iterator>

namespace {

struct NamedMission {
    const char *deed, *name, *text;
};
constexpr NamedMission kNamedMissions[] = {
    {"played_days", "Days", "Play on %s days"},
    {"spins", "Spins", "Spin the reels %s times"},
    {"big_wins", "Big wins", "Hit %s big wins"},
    {"free_games", "Free games", "Set off free games: %s"},
    {"time_bonuses", "Bonuses", "Collect %s time bonuses"},
    {"cards", "Cards", "Find %s cards"},
    {"sign_ins", "Gifts", "Collect %s daily gifts"},
};

const NamedMission* paintingMission(const std::string& deed)
{
    auto found = std::ranges::find(kNamedMissions, deed, &NamedMission::deed);
    return found == std::end(kNamedMissions) ? nullptr : found;
}

} // namespace

std::string PaintingMissions::nameOf(const std::string& deed)
{
    const NamedMission* mission = paintingMission(deed);
    return mission ? mission->name : "Goal";
}

std::string PaintingMissions::textOf(const std::string& deed, double target)
{
    const NamedMission* mission = paintingMission(deed);
    std::string number = FONTS::format(target, true);
    return replaceAll(mission ? mission->text : "Reach %s", "%s", number);
}

/// A server may know missions that this client does not.
std::string PaintingMissions::pictureOf(const std::string& deed)
{
    std::string name = paintingMission(deed) ? deed : "free_games";
    return BingoAndPaintingConfig::kResources.file("nopack/" + name + ".png");
}
