#include "src/Systems/Activity/Activities/CardStampChallenge/CardStampChallengeConfig.h"

#include "src/Systems/Activity/ActivityCenterControl.h"

namespace CardStampChallengeConfig {
namespace {

std::map<int, ActInfo>& enteredGames()
{
    static std::map<int, ActInfo> games;
    return games;
}

} // namespace

ActivityController* ActInfo::ctl() const
{
    return ActivityCenterControl::getInstance().getPackageController(ActivityQueries::getActivityName(id));
}

Game::Game(ActInfo row)
{
    enteredGames().emplace(row.id, row);
}

const std::map<int, ActInfo>& ACT_INFO()
{
    return enteredGames();
}

const ActInfo& of(int id)
{
    static const ActInfo defaultRow{50001, "Ziviro Dozova", {-65, 22}, 0.4f};
    auto found = ACT_INFO().find(id);
    return found == ACT_INFO().end() ? defaultRow : found->second;
}

} // namespace CardStampChallengeConfig
