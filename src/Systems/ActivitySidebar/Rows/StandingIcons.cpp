// The rotating group's last icons: challenges and promotions, most with a test of their own.

#include "src/Model/DataCenter.h"
#include "src/Ports/Cashback.h"
#include "src/Ports/Inbox.h"
#include "src/Ports/Services.h"
#include "src/Systems/Activity/ActivityCenterControl.h"
#include "src/Systems/ActivitySidebar/ActivitySidebarController.h"
#include "src/Systems/ActivitySidebar/Rows/IconVocabulary.h"

namespace SidebarIcons {
namespace {

// The entry goes unused; the parameter is there because the rows' tests take one.
bool hasCashback(const SidebarEntry&)
{
    return Ports::Cashback::isAvailable();
}

std::shared_ptr<BaseTipItem> createCashbackIcon(const SidebarEntry&)
{
    // The cast gives null when the port returns null, and also when what it returns is no
    // BaseTipItem.
    return std::dynamic_pointer_cast<BaseTipItem>(Ports::Cashback::createSideBar());
}

// Reaching the target is enough: 5 of 5 and 6 of 5 pass, 4 of 5 does not. A task that lacks either
// field counts as not reached.
bool isTargetReached(const Value& task)
{
    return task.has("target") && task.has("current") && task["target"].number() <= task["current"].number();
}

bool isLightingCanCollect(const SidebarEntry& entry)
{
    // This challenge keeps target and current in the state itself, so the whole state is passed as
    // the task. A positive collected count ends the claim even though the target stays reached.
    return stateOf(entry)["collected"].number() <= 0 && isTargetReached(stateOf(entry));
}

bool isQuestCanCollect(const SidebarEntry& entry)
{
    // Here the progress sits one level deeper, in task_info.
    return isTargetReached(stateOf(entry)["task_info"]);
}

bool isAvailableByState(const SidebarEntry& entry)
{
    // The activity ID is looked up from the row's key, so changing the key of a row with this test
    // changes which activity is asked about.
    return ActivitySidebarController::isCActivityAvailable(ActivityQueries::getActivityID(entry.key), false);
}

/// The last chest waits in the inbox, and the challenge cannot be played again.
bool isMountainClimbed(const SidebarEntry& entry)
{
    // The first gift with this name decides, and later ones are not looked at. Without such a gift
    // the mountain counts as not climbed, and the row depends on isAvailableByState() alone.
    Value gifts = DataCenter::get("user.gift_list");
    for (const auto& [key, gift] : gifts.fields())
        if (gift["name"] == "Mountain Challenge")
            return Ports::Inbox::chestEmailIsShow(gift) && stateOf(entry)["replay"].number(1) != 1;
    return false;
}

std::string questChallengeSkin()
{
    // The quest_challenge row passes this function itself to package(), where other rows pass a
    // fixed name.
    return Services::value("QuestChallengeControl.getResourceKey").text();
}

// The registry's locks hide the stamps pass while it is closed, the lighting challenge once it is collected,
// and the theme quest after its only round.
Rows standingIcons()
{
    // clang-format off
    return {
        Row("stamp_sprint", ask("StampSprintController.isStampSprintAvailable"), serviceIcon("StampSprintController.createSideBar"), Mark{"stamp_sprint"}),
        Row("wealth_vault", ask("wealthVaultCtl.isAvailable"), moduleIcon("Systems/WealthVault/WealthVaultSidebar"), Mark{"wealth_vault"}),
        Row("buckback_bonanza", hasCashback, {createCashbackIcon}, Mark{"buckback"}),
        Row("stamps_pass", playable(100), packIcon(), newMark()),
        Row("lighting_challenge", playable(1), packClass("LightingChallengeSidebarItem")).canCollect(isLightingCanCollect),
        Row("union_treasure", gate(), packIcon(), newMark()),
        Row("theme_quest25", isAvailableByState, orPackIcon(moduleIcon("activities/theme_activity/theme_quest25/theme_10024/ThemeQuest25_10024_SidebarItem")), newMark()).package("theme_quest25_10024").canCollect(isQuestCanCollect),
        Row("mount_challenge", both(std::not_fn(isMountainClimbed), isAvailableByState), packClass("MountChallengeSidebarItem"), newMark()),
        Row("quest_challenge", ask("QuestChallengeControl.isShowSide", 50004), packIcon(), newMark()).package(questChallengeSkin),
        Row("quest_challenge3", ask("QuestChallengeControl.isShowSide", 50005), packIcon(), newMark()),
        Row("triggered_mission1", ask("triggeredMissionCtl.canPlayMission1"), moduleIcon("Systems/TriggeredMission/TriggeredMissionSidebar1")).package("triggered_mission"),
        Row("triggered_mission2", ask("triggeredMissionCtl.canPlayMission2"), moduleIcon("Systems/TriggeredMission/TriggeredMissionSidebar2")).package("triggered_mission"),
    };
    // clang-format on
}

// Constructing this object only stores the function pointer; the rows are built anew each time
// SidebarEntries::join() runs. Within the group, lines with a smaller place than 30 come earlier.
const SidebarEntries standingLine(SidebarGroup::maintain_activity, 30, standingIcons);

} // namespace
} // namespace SidebarIcons
