#include "src/Systems/Activity/Activities/CardStampChallenge/CardStampChallengeConfig.h"

#include "src/Systems/Activity/ActivityCenterControl.h"
#include "src/Systems/Activity/Generic/ActivityLook.h"

#include <algorithm>

namespace CardStampChallengeConfig {
namespace {

std::vector<ActInfo>& stampGames()
{
    // clang-format off
    static std::vector<ActInfo> games = {
        {50001, {-65, 22}},
        {50006, {-30, 22}},
        {50007, {-20, 22}},
        {50008, {-71, 22}},
        {50009, {-30, 22}},
        {50010, {-80, 22}, 0.37f},
        {50011, {-68, 22}},
        {50013, {-30, 22}},
        {5001802, {-68, 22}, 0.37f},
        {5002202, {-68, 22}},
        {5002302, {-68, 22}},
        {5003102, {-70, 22}},
        {5003202, {-35, 22}},
        {5003702, {-60, 22}},
        {5003902, {-47, 22}},
        {5003802, {-60, 22}},
        {5004102, {-47, 22}},
        {5004302, {-67, 23}},
        {5004602, {-67, 23}},
        {5004802, {-77, 23}},
        {5005102, {-77, 23}},
        {5005302, {-27, 23}},
        {5005402, {-77, 23}},
        {5005702, {-35, 25}},
        {5005502, {-35, 23}},
        {5006002, {-70, 22}},
        {5006302, {-39, 22}},
        {50081, {-37, 22}},
        {50086, {-50, 22}},
    };
    // clang-format on
    return games;
}

} // namespace

ActivityController* ActInfo::ctl() const
{
    return ActivityCenterControl::getInstance().getPackageController(ActivityQueries::getActivityName(id));
}

std::string ActInfo::title() const
{
    return ActivityLook::of(ActivityQueries::getActivityName(id)).title;
}

Game::Game(int id, const std::vector<std::string>& moves)
{
    auto& games = stampGames();
    auto row = std::ranges::find(games, id, &ActInfo::id);
    if (row == games.end()) row = games.insert(row, {id, {-47, 22}});
    row->moves = moves;
}

const std::vector<ActInfo>& ACT_INFO()
{
    return stampGames();
}

bool takesPart(int id)
{
    return !of(id).moves.empty() && of(id).id == id;
}

const ActInfo& of(int id)
{
    auto found = std::ranges::find(ACT_INFO(), id, &ActInfo::id);
    return found == ACT_INFO().end() ? ACT_INFO().front() : *found;
}

} // namespace CardStampChallengeConfig
