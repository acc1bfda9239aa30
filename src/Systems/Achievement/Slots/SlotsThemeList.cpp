/*
 * Builds the list of slot themes afresh at each call, from the lobby's data, the player's recent
 * themes, the promotions and the account's settings. The order of the steps matters: recent themes
 * move to the front before promotions append theirs, and the filters run last because promotions
 * change the levels and the access that they test.
 */
#include "src/Systems/Achievement/Slots/SlotsThemeList.h"

#include "src/Model/DataCenter.h"
#include "src/Model/User.h"
#include "src/Model/libMM.h"
#include "src/Ports/ChargeBonus.h"
#include "src/Ports/Services.h"
#include "src/Systems/Achievement/AchievementController.h"
#include "src/Systems/Activity/ActivityCenterControl.h"
#include "src/Systems/Lobby/LobbyThemeControl.h"
#include "src/Systems/VIP/VIPController.h"

namespace {

using ListedThemes = std::vector<ListedTheme>;

// Gives end() for a theme that is not listed, so callers compare before they use the result.
ListedThemes::iterator findListed(ListedThemes& themes, const Value& record)
{
    return std::ranges::find(themes, LobbyThemeControl::idOf(record), &ListedTheme::theme_id);
}

/// The lobby announces it, and it can't be played yet.
bool isComingSoon(const Value& record)
{
    for (const Value& slot : ActivityCenterControl::getInstance().getComingSoonAdData().list())
        if (slot["theme_id"].integer() == LobbyThemeControl::idOf(record)) return true;
    return false;
}

void listIfItHasTasks(ListedThemes& themes, const Value& record, bool isOnly)
{
    int theme_id = LobbyThemeControl::idOf(record);
    // The record's unlock_level serves only as the fallback for its need_level.
    auto level = static_cast<int>(record["need_level"].integer(record["unlock_level"].integer()));
    if (AchievementDefinitions::get().find({AchievementCategory::Slots, theme_id}))
        themes.push_back({theme_id, level, isOnly});
}

void putRecentThemesFirst(ListedThemes& themes)
{
    // Themes before this mark are already placed, so one that occurs twice among the recent themes
    // moves only once. With A B C D listed and C, A, C recent, C is rotated to the front, A stays
    // second and the second C is skipped: C A B D.
    auto front = themes.begin();
    for (const Value& recent : User::getInstance().getRecentThemeList().list()) {
        auto theme = findListed(themes, recent);
        if (theme != themes.end() && theme >= front) std::rotate(front++, theme, std::next(theme));
    }
}

/// A promotion adds themes of the room with high bets, marks themes for early access, or lowers their level.
void applyPromotion(ListedThemes& themes, const Value& group)
{
    constexpr int kHighLimitOnly = 4, kEarlyAccessEffects[] = {2003, 2004, 2010};
    for (const Value& record : group["theme_list"].list()) {
        // Looked up anew for each record, since appending a theme may move the vector's storage.
        auto theme = findListed(themes, record);
        // The first case that fits decides, so a group for early access leaves levels alone. A
        // group's level can only lower the requirement: 20 turns 50 into 20, but leaves 10 as it
        // is.
        if (group["type"] == kHighLimitOnly)
            listIfItHasTasks(themes, record, true);
        else if (theme == themes.end())
            continue;
        else if (std::ranges::count(kEarlyAccessEffects, group["effect"].integer()) > 0)
            theme->isUnlockAccess = !Services::isTrue("MissionPassControl.hasEarlyAccess") &&
                                    !VIPController::getInstance().isVipBoostAvailable();
        else if (group["level"] && group["level"].toNumber() < theme->need_level)
            theme->need_level = static_cast<int>(Value(group["level"].toNumber()).integer());
    }
}

bool isFilteredOut(const ListedTheme& theme)
{
    // The last task's stage stands for the whole theme.
    if (libMM::getIntegerForKey(SlotsThemeList::kHideCompleted) == 1 &&
        AchievementController::getInstance()
                .getState({{AchievementCategory::Slots, theme.theme_id}, kThemeTasks})
                ->state == AchievementStage::Done)
        return true;
    // An unset isUnlockAccess also differs from false, so ordinary themes are tested by level too.
    // Only a theme with early access granted skips that test.
    return libMM::getIntegerForKey(SlotsThemeList::kHideLocked) == 1 && theme.isUnlockAccess != false &&
           User::getInstance().getLevel() < theme.need_level;
}

} // namespace

bool ListedTheme::isBelowLevel() const
{
    return isUnlockAccess != false && User::getInstance().getLevel() < need_level &&
           !Ports::ChargeBonus::canPlayAllUnLock();
}

std::vector<ListedTheme> SlotsThemeList::build()
{
    ListedThemes themes;
    Value lobby = LobbyThemeControl::getInstance().themeInfo();
    if (lobby.empty()) {
        // Without lobby data the definitions give the themes and levels, in their own order and
        // without promotions; the filters still apply.
        for (const AchievementDefinition& theme :
             AchievementDefinitions::get().of(AchievementCategory::Slots))
            themes.push_back({theme.id.index, theme.need_level});
    } else {
        for (const Value& record : lobby.list())
            if (!isComingSoon(record)) listIfItHasTasks(themes, record, false);
        if (libMM::getIntegerForKey(kLobbyOrder) == 0) putRecentThemesFirst(themes);
        for (const Value& group : DataCenter::get("user.lobby.recommend_group").list())
            applyPromotion(themes, group);
    }
    std::erase_if(themes, isFilteredOut);
    return themes;
}
