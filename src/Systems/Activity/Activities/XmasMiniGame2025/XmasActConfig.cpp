/*
 * Fills in the descriptor from which the shared mini-game code runs the coin pusher, and holds the
 * names of the collection's pieces. describe starts from what the framework gives and then sets
 * this game's state fields, guide steps, dialog names, catalog and animations. XmasActController
 * hands the result to its base class while it is constructed, so the descriptor has to be complete
 * when describe returns. The set names given there and the rows of the name table are matched by
 * position alone.
 */
#include "src/Systems/Activity/Activities/XmasMiniGame2025/XmasActConfig.h"

#include "rules/Games.h"
#include "rules/XmasMiniGame2025/PusherCoins.h"
#include "src/Systems/Activity/MiniGame/MiniGameDescriptor.h"

// Rows are sets and columns are pieces, counted from 0 here, while the numbers of a find count
// from 1. makePackDialog takes one off both, so set 2, piece 3 is row 1, column 2: Mad Hatter. If
// a row moves, its set name in describe must move with it.
const std::array<std::array<const char*, 6>, 4> XmasActConfig::SetContentConfig{{
    {"Pigeon", "Siamese Cat", "Ginger Cat", "Corgi", "Persian Cat", "Komondor"},
    {"Sleeping Beauty", "Fairy Godmother", "Mad Hatter", "Alice", "Queen of Hearts", "Cinderella"},
    {"Cai Shen", "Waitress", "Fu Boy", "Fu Girl", "Lion Dance", "Snake God"},
    {"Young Man", "Young Lady", "Little Girl", "Little Boy", "Old Man", "Old Lady"},
}};

MiniGameDescriptor XmasActConfig::describe()
{
    const std::string popups = "Xmas_Mini_Game_2025";
    auto game = MiniGameDescriptor::framework(Games::kXmasMiniGame2025, "xmas_mini_game_2025",
                                              "XMAS_MINI_GAME_2025", popups);
    game.ACT_OVER_TIME_KEY = "XMAS_ACT_OVER_TIME_5005502";
    game.storing = MiniGameDescriptor::Storing::TopLevel;
    game.wholeIn = {};
    game.keptFields = {
        "machine_progress",      "catalog_set", "catalog_grand",  "catalog_round", "catalog",
        "catalog_transfer_cash", "target_list", "front_friction", "edge_friction", "bank_target"};
    game.missing.chosen_multi = 1;
    game.missing.cost = 0;
    game.END_TIME_FIELD = "end_ts";
    game.UNLOCK_LEVEL = game.LEVEL_MINIMUM = 20;
    game.guideForm = MiniGameDescriptor::GuideForm::Bits;
    game.guideMaxStep = 5;
    game.linkedGuideSteps = {{2, 3}, {2, 4}};
    game.RULE_DIALOG_START_INDEX = 6;
    game.yieldsToChooser = true;
    // The keys are the names under which the controller registers its screens and the board opens
    // them, so a key changed here must change there too. The values share one prefix: BANK_DIALOG
    // becomes Xmas_Mini_Game_2025_BankDialog.
    game.popupNameEnum.insert({{"TOKEN_SALE_DIALOG", popups + "_TokenSaleDialog"},
                               {"CATALOG_DIALOG", popups + "_CollectionDialog"},
                               {"COLLECT_SET_DIALOG", popups + "_CompleteSingleDialog"},
                               {"COLLECT_CATALOG_DIALOG", popups + "_CompleteSetDialog"},
                               {"COLLECT_LEVEL_DIALOG", popups + "_ChallengeCollectDialog"},
                               {"COLLECT_ROUND_DIALOG", popups + "_ChallengeFinalDialog"},
                               {"ONE_MORE_SLOT_DIALOG", popups + "_OneMoreSlotDialog"},
                               {"OPEN_PACK_DIALOG", popups + "_OpenPackDialog"},
                               {"SLOT_RES_DIALOG", popups + "_SlotResDialog"},
                               {"BANK_DIALOG", popups + "_BankDialog"},
                               {"BOOSTER_ACTIVE_DIALOG", popups + "_BoosterActiveDialog"},
                               {"CONVERT_DIALOG", popups + "_ConvertItemDialog"},
                               {"CHIPS_BUY_TOKEN_DIALOG", popups + "_ConverseTokenDialog"},
                               {"REPLAY_DIALOG", popups + "_ReplayDialog"}});
    // Same order as the rows of SetContentConfig: Fairy Tale is second in both, and the dialog for
    // a find reads set name and piece name with one index.
    game.hasCatalog("COLLECTION", {"Pets", "Fairy Tale", "Chinese", "Love"});
    // createSpine is called with these keys, for example coinProgress in showGoals. longPush and
    // coinTower share one file and differ in the animation they name.
    game.spines = {{"token_light", {.path = "commonEffect/sidebar_booster_spine/spine", .isShared = true}},
                   {"coinProgress", {"mainScene/coin", "animation", 1, false}},
                   {"transEffect", {"collectSetPack/zhuanhuan", "animation", 1, false}},
                   {"coinFallEffect", {"mainScene/qianguang", "animation", 5, false}},
                   {"extraCoinLight", {"mainScene/guanghzu", "animation1", 5, false}},
                   {"extraSlotCoinLight", {"mainScene/guangzhu_3", "animation", 5, false}},
                   {"megaCoinFire", {"mainScene/kongzhong_huoyan", "animation", 5}},
                   {"megaCoinDust", {"mainScene/dimian", "animation", 5, false}},
                   {"spawnTowerEffect", {"machineGain/qianguang", "animation", 5, false}},
                   {"shakeLevelChange", {"mainScene/sk", "animation", 1, false}},
                   {"push_sg", {"mainScene/sg_pusher_2", "animation", -1}},
                   {"wall_sg", {"mainScene/sg_wall_2", "animation", -1}},
                   {"collectRecv", {"collectionSet/kuang", "animation", -1}},
                   {"reelAnti", {"miniSlot/lg", "animation", 1}},
                   {"ultraCoin", {"pusherAndTower/dajinbi", "animation", 3, false, true}},
                   {"longPush", {"pusherAndTower/long_push", "animation", 3, false, true}},
                   {"coinTower", {"pusherAndTower/long_push", "animation2", 3, false, true}},
                   {"congratsEffect", {"miniSlot/pusher_reward_caidai", "animation", 2, false}},
                   {"finalCongratsEffect", {"mainScene/cd", "animation", 2, false}}};
    // Captures nothing and works on the state it is handed, so it stays valid after describe has
    // returned.
    game.hasMore = [](const Value& state) {
        return GameLevels::isDue(state, PusherCoins::reachedLevels(state));
    };
    return game;
}
