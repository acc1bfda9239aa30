#include "src/Ports/Absent.h"

#include <algorithm>
#include <stdexcept>
#include <string>

namespace {

/// Modules that the game calls and that this product does not have. They are asked through Services.
constexpr std::string_view kAbsentModules[] = {
    "BackPassControl",
    "BackWeekControl",
    "DailyMissionControl",
    "ImproveController",
    "InviteRewardsControl",
    "LanguageController",
    "LoginBonusControl",
    "MissionPassControl",
    "NewGameRouteControl",
    "NewUserLevelConfig",
    "NotificationController",
    "QuestChallengeControl",
    "QuestionnaireController",
    "SafeHeistControl",
    "SettingControl",
    "StampSprintController",
    "StarPowerControl",
    "SuspensionNodeManager",
    "UserBackController",
    "UserBackController4",
    "UserBackPassController",
    "VvipControl",
    "WebShopUrlConfig",
    "acquisitionTheme",
    "blitzChallengeCtl",
    "diggerWinnerCtl",
    "festivalDeals",
    "guideCtl",
    "lounge",
    "magicAlchemyCtl",
    "moneyBankCtl",
    "platform",
    "questCtl",
    "roadMapCtl",
    "rookieRichesRushCtl",
    "stampBook",
    "superChallengeCtl",
    "texture",
    "triggeredMissionCtl",
    "ultimateJackpotCtl",
    "usrGuideCtl",
    "wealthVaultCtl",
    "weeklyTournamentCtl",
    "winnerDisplay",
    "winnerUnionCtl",
};

/// Questions to which silence would be the wrong answer: it would show the absent feature, or hide another.
struct AbsentAnswer {
    std::string_view question;
    Value answer;
};
const AbsentAnswer kAbsentAnswers[] = {
    {"InviteRewardsControl.isFinished", true},
    {"NewUserLevelConfig.collection_system", 2}, // other keys: the caller's default
    {"SafeHeistControl.getOnceSettled", 1},
    {"SettingControl.canNotifyJackPort", true},
    {"guideCtl.isFinished", true},
    {"questCtl.checkFirstFinishTask", true},
};

/// Headers of ports whose feature is not in the build. A feature that arrives deletes its line.
// clang-format off
constexpr std::string_view kAbsentOwners[] = {
    "BigWinWheel",
};
// clang-format on

} // namespace

Value Absent::answer(std::string_view question)
{
    if (std::ranges::count(kAbsentModules, question.substr(0, question.find('.'))) == 0)
        throw std::logic_error(std::string(question) + " names no absent module");
    auto row = std::ranges::find(kAbsentAnswers, question, &AbsentAnswer::question);
    return row == std::end(kAbsentAnswers) ? Value() : row->answer;
}

bool Absent::isOwner(std::string_view owner)
{
    return std::ranges::count(kAbsentOwners, owner) > 0;
}
