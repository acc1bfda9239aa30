// The icons of every group but the rotating events.

#include "src/Common/CurrentScene.h"
#include "src/Model/DataCenter.h"
#include "src/Model/libMM.h"
#include "src/Ports/Ads.h"
#include "src/Ports/Painting.h"
#include "src/Systems/ActivitySidebar/Rows/IconVocabulary.h"
#include "src/Systems/Badge/BadgeController.h"
#include "src/Systems/Stamp/StampControl.h"

namespace SidebarIcons {
namespace {

Row storedFeatures(Test scene)
{
    // The scene test sits inside fetch(), so the package is requested in lobby and theme alike,
    // whichever of the two rows is asked. The rows use opposite scene tests, so at most one of
    // them shows.
    return {"feature_storage_center", fetch(std::move(scene)),
            moduleIcon("Systems/Activity/ActivityCenter/FeatureStorageCenterSidebar")};
}

Row jackpotBoostTickets(Test scene)
{
    // Read at each check, so the row comes and goes with the stock.
    auto hasTickets = [](const SidebarEntry&) { return !DataCenter::get("user.jp_boost_stock").empty(); };
    // The scene is tested before the stock, and both lie inside fetch(): the package is requested
    // even for a player who has no tickets yet.
    return {"common_theme", fetch(both(std::move(scene), hasTickets)),
            moduleIcon("common_theme/boosted_jackpot/SidebarItem")};
}

bool hasPaintingBoard(const SidebarEntry&)
{
    // The data is looked up only when the feature is available.
    return Ports::Painting::isAvailable() && !DataCenter::get("user.bingo_painting").empty();
}

bool hasAdvertToWatch(const SidebarEntry&)
{
    // The row is marked noPackage(), so no package holds it back, and this test has to cover the
    // download as well. Adverts are asked about only after that.
    return Ports::Ads::hasDownloadEnd() && Ports::Ads::checkWatchAds();
}

Icon advertIcon()
{
    // Picks the class at each call and not when the row is made, so one row serves both scenes.
    auto ofScene = [] {
        return moduleIcon(CurrentScene::inTheme() ? "Systems/Advantisement/AdsSidebarItemInTheme"
                                                  : "Systems/Advantisement/AdsSidebarItem");
    };
    // Both halves go through ofScene, so the class that is checked is the one that is created, as
    // long as the scene does not change in between.
    return {[ofScene](const SidebarEntry& entry) { return ofScene().create(entry); },
            [ofScene](const SidebarEntry& entry) { return ofScene().isBuilt(entry); }};
}

bool hasBadges(const SidebarEntry&)
{
    // The same controller answers this test and makes the icon. The row gives a bare builder, so
    // no build check stands before this one.
    return BadgeController::getInstance().isActivityThemeBListAvailable();
}

std::shared_ptr<BaseTipItem> createBadgeIcon(const SidebarEntry&)
{
    return BadgeController::getInstance().createActivityThemeBListNode();
}

bool hasStampBook(const SidebarEntry&)
{
    // Replaces the package wait too, since the stamp row is marked noPackage().
    return StampControl::getInstance().isSidebarAvailable();
}

bool always(const SidebarEntry&)
{
    // Leaves the decision to the rest of the row: the class must be registered, and the row names
    // collection_base as its package.
    return true;
}

bool hasState(const SidebarEntry& entry)
{
    // Needs only the server's block for the activity. Unlike playable(), it does not ask
    // canPlay(), so repeat_win adds its level of 100 separately.
    return !stateOf(entry).empty();
}

/// With each new run of the offer, the account forgets that the player has entered it.
Icon rechargeGiftsIcon()
{
    auto create = [](const SidebarEntry& entry) {
        // The end time identifies a run. With 1000 stored and 2000 from the server, 2000 is stored
        // and both flags go to 0; the next build finds 2000 on both sides and leaves the flags
        // alone. The test is for a difference, so an end time moved earlier or later within a run
        // resets them too.
        if (int64_t end = stateOf(entry)["end_ts"].integer();
            end != libMM::getIntegerForKey("act_40008_end_ts")) {
            // Without this, each rebuild of the icon would clear the flags again.
            libMM::setIntegerForKey("act_40008_end_ts", static_cast<double>(end));
            libMM::setIntegerForKey("act_40008_enter", 0);
            libMM::setIntegerForKey("act_40008_first_enter", 0);
        }
        // Created after the reset, so an icon that reads the flags while it is built already sees
        // the new run.
        return packIcon().create(entry);
    };
    return {create};
}

using Group = SidebarGroup;

// clang-format off
const SidebarEntries residentLines[] = {
    {Group::feature_storage_center_lobby, 0, [] { return Rows{storedFeatures(outsideTheme)}; }},
    {Group::user_back, 0, [] { return Rows{
        Row("user_back_common", ask("UserBackController.canShowSidebar"), serviceIcon("UserBackController.createCommonSidebar"), Mark{"welcome_back_new"}),
        Row("user_back_popular_theme", ask("UserBackController.canShowPopularThemeSidebar"), serviceIcon("UserBackController.createPopularThemeSidebar")).package("user_back_common"),
        Row("user_back_4_store", both(ask("UserBackController.canShowSidebar"), ask("UserBackController.isUserBack4")), serviceIcon("UserBackController.createSeasonObject", "UserBack4StoreSideBar")).package("user_back_4"),
        Row("user_back_pass", ask("UserBackPassController.canShowSidebar"), serviceIcon("UserBackPassController.createPassSidebar"), Mark{"welcome_back_new_pass"}),
    }; }},
    {Group::rookie_riches_rush, 0, [] { return Rows{
        Row("rookie_riches_rush", ask("rookieRichesRushCtl.isAvailable"), serviceIcon("rookieRichesRushCtl.createSidebar"), Mark{"rookie_rush", "s2", true}).height(120),
    }; }},
    {Group::bingo_and_painting, 0, [] { return Rows{
        Row("bingo_and_painting", hasPaintingBoard, controllerIcon(), Mark{"bingo_painting", "s1", true}),
    }; }},
    {Group::bingo_and_painting, 1, [] { return Rows{Row("badge", hasBadges, {createBadgeIcon}).height(140)}; }},
    {Group::hot_deal, 0, [] { return Rows{
        Row("guide_pass", ask("guideCtl.isPassAvailable"), moduleIcon("Systems/UserGuide/UserGuidePass/GuidePassSidebar"), Mark{"rookie_pass", "s2"}),
        Row("recharge_gifts", playable(100), rechargeGiftsIcon(), newMarkToTheEnd()),
        Row("repeat_win", both(hasState, fromLevel(100)), packClass("RepeatWinSidebarItem"), newMarkToTheEnd()),
        Row("back_week", ask("BackWeekControl.canPlay"), moduleIcon("Systems/WelcomeBack/Week/BackWeekSidebar"), Mark{"welcome_back"}).package("welcome_back"),
    }; }},
    {Group::advertisement, 0, [] { return Rows{Row("ad_common", hasAdvertToWatch, advertIcon()).noPackage()}; }},
    {Group::collection_stamp, 0, [] { return Rows{
        Row("stamp", hasStampBook, moduleIcon("Systems/Stamp/StampSidebar"), Mark{"stamp"}).noPackage(),
        Row("collection", always, moduleIcon("Systems/Collection/CollectionSidebar"), Mark{"card"}).package("collection_base"),
    }; }},
    {Group::winner_union, 0, [] { return Rows{
        Row("week_tournament", ask("blitzChallengeCtl.isOpen"), moduleIcon("Systems/WeekTournament/WeekTournamentSidebar")),
        Row("winner_union", fromLevel(2), moduleIcon("Systems/WinnerUnion/WinnerUnionSidebar")),
    }; }},
    {Group::theme_jackpot_boost_theme, 0, [] { return Rows{jackpotBoostTickets(inTheme)}; }},
    {Group::feature_storage_center_theme, 0, [] { return Rows{storedFeatures(inTheme)}; }},
    {Group::theme_jackpot_boost_lobby, 0, [] { return Rows{jackpotBoostTickets(outsideTheme)}; }},
};
// clang-format on

} // namespace
} // namespace SidebarIcons
