/*
 * Turns a mission's deed into the name, sentence and picture that the player sees. The three
 * public functions share one table lookup and fall back to general values when the deed is not in
 * it.
 */
#include "src/Systems/BingoAndPainting/PaintingMissions.h"

#include "engine/core/Text.h"
#include "src/Common/Counted.h"
#include "src/Systems/BingoAndPainting/BingoAndPaintingConfig.h"

#include <algorithm>
#include <iterator>

namespace {

// The text carries {} where the target goes.
struct NamedMission {
    const char *deed, *name, *text;
};
constexpr NamedMission kNamedMissions[] = {
    {"played_days", "Days", "Play on {} day(s)"},
    {"spins", "Spins", "Spin the reels {} time(s)"},
    {"big_wins", "Big wins", "Hit {} big win(s)"},
    {"free_games", "Free games", "Set off free games: {}"},
    {"time_bonuses", "Bonuses", "Collect time bonuses: {}"},
    {"cards", "Cards", "Find {} card(s)"},
    {"sign_ins", "Gifts", "Collect {} daily gift(s)"},
};

const NamedMission* paintingMission(const std::string& deed)
{
    // The deed is a std::string, so this compares characters and not pointers. Callers must be
    // ready for nullptr.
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
    return counted(mission ? mission->text : "Reach {}", target);
}

/// A server may know missions that this client does not.
std::string PaintingMissions::pictureOf(const std::string& deed)
{
    // An unknown deed borrows a picture from the table, so the path does not depend on a file
    // named after it.
    std::string name = paintingMission(deed) ? deed : "free_games";
    return BingoAndPaintingConfig::kResources.file("nopack/" + name + ".png");
}
