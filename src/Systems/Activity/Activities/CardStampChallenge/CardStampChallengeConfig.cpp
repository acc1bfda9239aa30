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
        {50001, "Ziviro Dozova", {-65, 22}},
        {50006, "Rudo Zarov", {-30, 22}},
        {50007, "Verar 7E", {-20, 22}},
        {50008, "Zeveroza Ruriz", {-71, 22}},
        {50009, "Veroz Idar", {-30, 22}},
        {50010, "Verezud&Ivovadu", {-80, 22}, 0.37f},
        {50011, "Duvuvoda Zuvid", {-68, 22}},
        {50013, "Rodor Idar", {-30, 22}},
        {5001802, "Zovuv Avirovid", {-68, 22}, 0.37f},
        {5002202, "Radeva Duzarer", {-68, 22}},
        {5002302, "Riravur Edura", {-68, 22}},
        {5003102, "Vevuzoro Zodir", {-70, 22}},
        {5003202, "Vovid Ivur", {-35, 22}},
        {5003702, "Rudere Rirerov", {-60, 22}},
        {5003902, "Dizer Ezor", {-47, 22}},
        {5003802, "Ridadev Avovav", {-60, 22}},
        {5004102, "Ruri Zavude", {-47, 22}},
        {5004302, "Rodez Ovuriva", {-67, 23}},
        {5004602, "Voduvi Ruvavur", {-67, 23}},
        {5004802, "Vivu Dazer Arer", {-77, 23}},
        {5005102, "Doriz ive Vizaz", {-77, 23}},
        {5005302, "Zozu Duzu", {-27, 23}},
        {5005402, "Rizuziz Evozazo", {-77, 23}},
        {5005702, "Viri Rariz", {-35, 25}},
        {5005502, "Redi Durov", {-35, 23}},
        {5006002, "Vevuzoro Zodir", {-70, 22}},
        {5006302, "Vode Vezez", {-39, 22}},
        {50081, "Dodir Ezoru", {-37, 22}},
        {50086, "Rovuv Eriva", {-50, 22}},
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
    return str.empty() ? ActivityLook::of(ActivityQueries::getActivityName(id)).title : str;
}

Game::Game(int id, const std::vector<std::string>& moves)
{
    auto& games = stampGames();
    auto row = std::ranges::find(games, id, &ActInfo::id);
    if (row == games.end()) row = games.insert(row, {id, "", {-47, 22}});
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
