/*
 * Declares the tips that features can queue, as tables grouped by urgency, and joins them into one
 * list. Each entry calls a factory of TipsRows, which fills in key, type, icon, package and
 * builder, and may chain methods that override single fields. SidebarTipsQueue builds the list
 * once and searches it by key, taking the first match, so keys have to be unique across all the
 * tables: a second row with the same key would never be found. Names that can change while the
 * game runs are therefore passed as functions.
 */
#include "src/Systems/ActivitySidebar/Tips/SidebarTipsRow.h"

namespace TipsRows {
namespace {

using Rows = std::vector<SidebarTipsRow>;

/// The most urgent tips.
Rows tips_config1()
{
    // The icon of back_week keeps its own name, while type and package are those of welcome_back.
    // As it is marked untilCollected(), the panel's close button stays locked while its page is
    // there, and as a new tip it may go ahead of a page that has not been seen. The second row
    // names no builder, so its show_func is empty and has to be tested before it is called. Its
    // type is big_win_wheel, which it shares with the other tips of that icon, so a newer one of
    // them can replace it.
    return {
        tip("back_week", "back_week", featureClass("Systems/WelcomeBack/Week/BackWeekSidebarTips1"))
            .ofType("welcome_back")
            .inPackage("welcome_back")
            .untilCollected()
            .withoutIconTap(),
        tip("big_win_wheel_un_enable_act_on-off", "big_win_wheel"),
    };
}

/// The advert's tip, whose rank depends on the player.
Rows tips_config2()
{
    // The advert has a table of its own so that all() can move it before or after tips_config3 as
    // a whole. Key and icon differ here: features queue the tip as advantisement, and it is
    // refused unless the icon ad_common is in the sidebar.
    return {
        tip("advantisement", "ad_common", featureClass("Systems/Advantisement/AdSidebarTips")),
    };
}

/// Promotions, and events with paid progress.
Rows tips_config3()
{
    // With three arguments pack() takes key, activity and class. So magic_merge_enough_token has
    // magic_merge as type, icon and package, and its bubble class ends in /SidebarTips02. Tips of
    // one activity share a type: when the one for enough tokens arrives, it takes the place of a
    // current or unseen page for the first token. With two arguments the activity is the key as
    // well. A key is only a name for the lookup, so 5002202_enough_token can belong to
    // thanksgiving_day_mini_games. inPackage() changes the package alone: theme_quest25 keeps its
    // icon but needs theme_quest25_10024.
    return {
        tip("guide_pass_sidebar_tip", "guide_pass",
            featureClass("Systems/UserGuide/UserGuidePass/GuidePassSidebarTip")),
        pack("christmas_merge_mini_games_first_get_token", "christmas_merge_mini_games", "SidebarTips01"),
        pack("christmas_merge_mini_games_enough_token", "christmas_merge_mini_games", "SidebarTips02"),
        pack("magic_merge_first_get_token", "magic_merge", "SidebarTips01"),
        pack("magic_merge_enough_token", "magic_merge", "SidebarTips02"),
        pack("haunt_the_house_mini_game_2025_first_get_token", "haunt_the_house_mini_game_2025",
             "SidebarTips01"),
        pack("haunt_the_house_mini_game_2025_enough_token", "haunt_the_house_mini_game_2025",
             "SidebarTips02"),
        pack("shopping_mini_game_first_get_token", "shopping_mini_game", "SidebarTips01"),
        pack("shopping_mini_game_enough_token", "shopping_mini_game", "SidebarTips02"),
        pack("block_blast_first_get_token", "block_blast", "SidebarTips01"),
        pack("block_blast_enough_token", "block_blast", "SidebarTips02"),
        pack("new_year_mini_game_2025_first_get_token", "new_year_mini_game_2025", "SidebarTips01"),
        pack("lucky_lumo_complete_mission", "lucky_lumo", "SidebarTips01"),
        pack("lucky_lumo_raffle_result", "lucky_lumo", "SidebarTips02"),
        pack("lucky_lumo_unlock_jp", "lucky_lumo", "SidebarTips03"),
        pack("new_year_mini_game_2025_enough_token", "new_year_mini_game_2025", "SidebarTips02"),
        pack("mother_day_mini_games_first_get_token", "mother_day_mini_games", "SidebarTips01"),
        pack("mother_day_mini_games_enough_token", "mother_day_mini_games", "SidebarTips02"),
        pack("5002202_first_get_token", "thanksgiving_day_mini_games", "SidebarTips01"),
        pack("5002202_enough_token", "thanksgiving_day_mini_games", "SidebarTips02"),
        pack("valentine_day_mini_games_first_get_token", "valentine_day_mini_games", "SidebarTips01"),
        pack("valentine_day_mini_games_enough_token", "valentine_day_mini_games", "SidebarTips02"),
        pack("valentine_day_mini_game_2025_first_get_token", "valentine_day_mini_game_2025", "SidebarTips01"),
        pack("valentine_day_mini_game_2025_enough_token", "valentine_day_mini_game_2025", "SidebarTips02"),
        pack("labor_day_mini_games_first_get_token", "labor_day_mini_games", "SidebarTips01"),
        pack("labor_day_mini_games_enough_token", "labor_day_mini_games", "SidebarTips02"),
        pack("easter_mini_game", "SidebarTips"),
        pack("easter_mini_game_on", "easter_mini_game", "SidebarTips").withoutIconTap(),
        pack("gow_act", "UserWidget/SidebarTips"),
        pack("spring_festival_mini_game_2026", "UserWidget/SidebarTips"),
        pack("independence_day_mini_game_2026", "UserWidget/SidebarTips"),
        pack("moon_mini_game", "UserWidget/SidebarTips"),
        pack("rookie_riches_rush", "SidebarTips"),
        pack("bingo_and_painting", "SidebarTips"),
        pack("mount_challenge", "SidebarTips"),
        pack("hidden_temple", "SidebarTips"),
        pack("big_win_wheel_get_rewards", "big_win_wheel", "SidebarTip_2"),
        pack("big_win_wheel_turn_on", "big_win_wheel", "SidebarTip_1").withoutIconTap(),
        tip("hero_levelup_first_get_token", "hero_levelup"),
        tip("hero_levelup_specific_token", "hero_levelup"),
        tip("hero_levelup_help_rewards", "hero_levelup"),
        pack("lighting_challenge", "SidebarTips"),
        pack("union_treasure", "SidebarTips"),
        tip("mount_challenge_finish_cur_task_rewards", "mount_challenge"),
        tip("mount_challenge_finish_finally_task", "mount_challenge"),
        tip("mount_challenge_finish_cur_task_unRewards", "mount_challenge"),
        questChallenge().withoutIconTap(),
        tip("theme_quest25", "theme_quest25",
            classOrGeneric("activities/theme_activity/theme_quest25/theme_10024/SidebarTips",
                           "theme_quest25"))
            .ofType("")
            .inPackage("theme_quest25_10024"),
        tip("hero_levelup", "hero_levelup",
            classOrGeneric("activities/hero_levelup/SidebarTips", "hero_levelup"))
            .ofType(""),
        pack("repeat_win_big_win", "repeat_win", "SidebarTips01"),
        pack("summer_mini_game_switch", "summer_mini_game", "UserWidget/SummerSideTip").withoutIconTap(),
        pack("circus_carnival_game_switch", "circus_carnival_game", "UserWidget/CircusCarnivalSideTip")
            .withoutIconTap(),
        pack("joyful_harvest_switch", "joyful_harvest", "UserWidget/JoyfulHarvestSideTip").withoutIconTap(),
        pack("genie_treasure_switch", "genie_treasure", "UserWidget/GenieTreasureSideTip").withoutIconTap(),
        pack("lucky_clover_mini_game_switch", "lucky_clover_mini_game", "UserWidget/LuckyCloverSideTip")
            .withoutIconTap(),
    };
}

/// The least urgent tips: standing features, passes and most games.
Rows tips_config4()
{
    // Where featureClass() is given a table, the bubble sees that and not the queued data; this is
    // how the two wealth_vault rows use one class with type 1 or 2. stampSeason and
    // collectionSeason are passed without being called, because the list is kept and a name worked
    // out here would go stale when the season changes. The level 50 stamp tips have the type
    // elite_stamp, so they and the normal ones do not replace each other, though both belong to
    // the icon stamp. For pass() the first argument is key, type, icon and package at once, so it
    // must match the activity's name.
    return {
        tip("wealth_vault_first_get", "wealth_vault",
            featureClass("Systems/WealthVault/WealthVaultSidebarTip", {{"type", 1}})),
        tip("wealth_vault_can_save", "wealth_vault",
            featureClass("Systems/WealthVault/WealthVaultSidebarTip", {{"type", 2}})),
        tip("stamp_lock", "stamp", stampLockBubble).inPackage(stampSeason),
        tip("stamp_new_season_two_week_get", "stamp",
            featureClass("Systems/Stamp/StampSidebarNewSeasonTips",
                         {{"isNormal", true}, {"tipName", "stamp_sidebar_tip2"}}))
            .inPackage(stampSeason),
        tip("stamp_season_end_same_day_first_get", "stamp",
            featureClass("Systems/Stamp/StampSidebarSeasonEndTips",
                         {{"isNormal", true}, {"tipName", "stamp_sidebar_tip3"}}))
            .inPackage(stampSeason),
        tip("stamp_new_season_two_week_get_level_50", "stamp",
            featureClass("Systems/Stamp/StampSidebarNewSeasonTips",
                         {{"isNormal", false}, {"tipName", "stamp_sidebar_tip1"}}))
            .ofType("elite_stamp")
            .inPackage("elite_stamp_system"),
        tip("stamp_season_end_same_day_first_get_level_50", "stamp",
            featureClass("Systems/Stamp/StampSidebarSeasonEndTips",
                         {{"isNormal", false}, {"tipName", "stamp_sidebar_tip2"}}))
            .ofType("elite_stamp")
            .inPackage("elite_stamp_system"),
        tip("collection_up_level2", "collection", layout("collection/ui/sidebar_tip")),
        tip("collection_new_season_two_week_get", "collection", seasonCardBubble).inPackage(collectionSeason),
        tip("collection_season_end_same_day_first_get", "collection",
            featureClass("Systems/Collection/CollectionSidebarSeasonEndTips"))
            .inPackage(collectionSeason),
        tip("winner_union", "winner_union", featureClass("Systems/WinnerUnion/WinnerUnionSidebarTip")),
        pack("lucky_lottery", "LotterySideTip"),
        pack("fishing_frenzy", "SidebarTip"),
        pack("wool_swipe", "SidebarTip"),
        pack("father_mini_game", "UserWidget/FatherSideTip"),
        pass("father_day_pass", "FatherDayPass_SideTip"),
        pass("independence_day_pass", "IndependenceDayPass_SideTip"),
        pass("independence_day_pass_2026", "IndependenceDayPass_SideTip"),
        pass("summer_carnival_pass_2026", "SummerCarnivalPass2026_SideTip"),
        pass("beer_festival_pass_2026", "BeerFestivalPass2026_SideTip"),
        pass("labor_day_pass_2026", "LaborDayPass2026_SideTip"),
        pass("balloon_day_pass", "BalloonDayPass_SideTip"),
        pass("boxing_pass", "BoxingPass_SideTip"),
        pass("ski_fun_pass", "SkiFunPass_SideTip"),
        pass("mother_day_pass_2026", "MDP_SideTip"),
        pass("father_day_pass_2026", "FatherDayPass_SideTip"),
        pass("confetti_day_pass_2026", "ConfettiDayPass_SideTip"),
        pack("ruri_zavude", "UserWidget/JFSideTip"),
        pack("words_mini_game", "UserWidget/WordsSideTip"),
        pass("summer_pass", "SummerPass_SideTip"),
        pack("summer_mini_game", "UserWidget/SummerSideTip"),
        pack("circus_carnival_game", "UserWidget/CircusCarnivalSideTip"),
        pack("labor_mini_game_2025", "UserWidget/LaborSideTip"),
        pass("labor_day_pass2", "LaborDayPass2_SideTip"),
        pass("beer_pass", "BeerPass_SideTip"),
        pass("mid_autumn_pass", "MidAutumnPass_SideTip"),
        pass("mid_autumn_pass_2026", "MidAutumnPass_SideTip"),
        pass("halloween_pass_2025", "HalloweenPass2025_SideTip"),
        pass("new_year_pass_2025", "NewYearPass2025_SideTip"),
        pass("valentine_day_pass_2025", "ValentinePass2025_SideTip"),
        pass("thanksgiving_pass_2025", "ThanksgivingPass2025_SideTip"),
        pass("shopping_pass", "ShoppingPass_SideTip"),
        pass("feast_day_pass_2026", "FeastDayPass2026_SideTip"),
        pass("shell_bounty", "ShellBounty_SideTip"),
        pass("xmax_long_pass_2026", "XmaxLongPass2026_SideTip"),
        pass("sp_day_pass_2026", "SpDayPass2026_SideTip"),
        pass("spring_festival_pass_2026", "SpringFestivalPass2026_SideTip"),
        pass("christmas_pass_2025", "ChristmasPass2025_SideTip"),
        pass("circus_carnival_pass", "CircusCarnivalPass_SideTip"),
        pass("easter_pass_2026", "EasterPass_SideTip"),
        pack("beer_mini_game_2025", "UserWidget/BeerSideTip"),
        pack("stamps_pass_sidebar_tip", "stamps_pass", "StampsPassSidebarTip").withoutIconTap(),
        pack("eggs_pick_game", "UserWidget/EggsPickSideTip"),
        pack("joyful_harvest", "UserWidget/JoyfulHarvestSideTip"),
        pack("genie_treasure", "UserWidget/GenieTreasureSideTip"),
        pack("lucky_clover_mini_game", "UserWidget/LuckyCloverSideTip"),
        pack("xmas_mini_game_2025", "UserWidget/ViewNode/XmasSideTip"),
        tip("user_back_pass_sidebar_tip", "user_back_pass", byController("user_back_pass")),
        pack("act_5007804", "Act_5007804_SideTip"),
    };
}

/// The passes of earlier years, which still return.
Rows olderPassTips()
{
    // These passes differ in name only and share the class key SidebarTip, so a loop builds their
    // rows. A pass with a year in its name is a separate activity here: easter_pass and
    // easter_pass_2026 have different keys and types, so a tip of one never replaces a tip of the
    // other. A pass whose class key is not SidebarTip needs its own row in tips_config4.
    Rows rows;
    for (const char* name :
         {"labor_day_pass", "halloween_pass", "thanksgiving_pass", "christmas_pass", "new_year_pass",
          "valentine_day_pass", "st_patricks_pass", "easter_pass", "mother_day_pass", "maritime_day_pass"})
        rows.push_back(pass(name, "SidebarTip"));
    return rows;
}

} // namespace
} // namespace TipsRows

// Each call builds all the tables afresh, so a caller that needs the rows to stay at one address
// has to keep the result, as SidebarTipsQueue does; getTipsConfig() returns pointers into its kept
// copy.
std::vector<SidebarTipsRow> SidebarTipsRow::all(bool isUserLL)
{
    using namespace TipsRows;
    Rows rows;
    // For an LL player the order is 1, 2, 3, 4 and then the older passes, for others 1, 3, 2, 4
    // and the older passes. The advert's row thus comes third in the list for the former, right
    // after the two rows of tips_config1, and behind the whole of tips_config3 for the latter. The
    // loop runs over functions, so a new table must have the same signature, with no parameters
    // and Rows as its result. Each table is a temporary that lives until its inner loop ends, so
    // its rows can be moved out instead of copied.
    for (auto table : {tips_config1, isUserLL ? tips_config2 : tips_config3,
                       isUserLL ? tips_config3 : tips_config2, tips_config4, olderPassTips})
        for (SidebarTipsRow& row : table()) rows.push_back(std::move(row));
    return rows;
}
