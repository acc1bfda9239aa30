/*
 * Holds a compile-time record for each event game, from which client and server take the same ids,
 * field names and command names. An entry states where its game departs from the defaults of
 * GameFacts: a field left out keeps its default, and `tokens` then copies `spins`. The key methods
 * build the names of a spin's reply fields from these two, so changing either string changes those
 * names. The records own no text but view string literals, which live as long as the program.
 * Designated initializers must follow the order in which GameFacts declares its fields.
 */
#pragma once

#include "rules/GameFacts.h"

/// The facts of all games, by the names of their folders in `src/Systems/Activity/Activities/`.
namespace Games {

/// The editions of the matching game share the rest.
constexpr GameFacts matchingPairs(int id, int pass, std::string_view guide)
{
    // With `maxLevel` at 8, the level count does not depend on the length of `pass_level_reward`,
    // whose entry after the eighth level's is the grand prize. `guide` is only a view, so callers
    // must pass text that outlives the record, such as a literal.
    return {.id = id,
            .pass = pass,
            .guide = guide,
            .spins = "matching_loves",
            .offersField = "ht_token_booster_list",
            .maxLevel = 8,
            .listsGrandPrize = true};
}

// Without `spins` the challenge ladder pays the tokens. `tokens` is then empty too, and tokenKey()
// would give "delta__token", which names no game.
inline constexpr GameFacts kBeerMiniGame2025{
    .id = 5004802, .pass = 5004803, .guide = "bbb", .offersField = "bbb_token_booster_list"};
// `pass` stays 0, so no pass pays tokens for this game through its levels.
inline constexpr GameFacts kBlockBlast{.id = 50081,
                                       .guide = "bb",
                                       .spins = "block_blast",
                                       .offersField = "bb_token_booster_list",
                                       .maxLevel = 15};
// Shares its `guide` with kMagicMerge, so that text alone cannot identify a game; the id can.
inline constexpr GameFacts kChristmasMergeMiniGames{
    .id = 5002302, .pass = 5002303, .guide = "md", .spins = "merge_desserts"};
// `currency` names only the state's field. A spin's reply still uses tokenKey(), here
// "delta_circus_carnival_token". The collect command has another stem than `spins`, so it cannot
// be derived from it.
inline constexpr GameFacts kCircusCarnivalGame{.id = 5004902,
                                               .pass = 5004903,
                                               .guide = "cj",
                                               .spins = "circus_carnival",
                                               .currency = "cube",
                                               .theme = 30006,
                                               .collectCommand = "circus_journey_collect_feature"};
// `maxLevel` is left at 0, so the levels are counted from `pass_level_reward`, whose last entry is
// the grand prize and not a further level.
inline constexpr GameFacts kEggsPickGame{
    .id = 5005302, .pass = 5005303, .guide = "ep", .spins = "eggs_pick", .listsGrandPrize = true};
inline constexpr GameFacts kFatherMiniGame{.id = 5003902, .pass = 5003903, .guide = "cc"};
inline constexpr GameFacts kFishingFrenzy{
    .id = 5003802, .pass = 5003803, .guide = "ff", .spins = "fishing_frenzy", .namesPrizes = true};
inline constexpr GameFacts kGenieTreasure{.id = 50071,
                                          .guide = "gt",
                                          .spins = "genie_treasure",
                                          .currency = "staff",
                                          .boosterField = "staff_booster", // `booster` has the feature's
                                          .theme = 30009,
                                          .collectCommand = "genie_treasure_collect_feature"};
// There are more levels than floors: HauntedHouse::floorsAt clamps to 1 to 3, so it gives 3 for
// level 15 just as for level 3.
inline constexpr GameFacts kHauntTheHouseMiniGame2025{.id = 5005102,
                                                      .pass = 5005103,
                                                      .guide = "hth",
                                                      .spins = "haunt_the_house",
                                                      .offersField = "hth_token_booster_list",
                                                      .maxLevel = 15};
// Has no `collectCommand`, since this event takes the player to the free games by a command of its
// own. FeatureRoads::stopsKey makes "delta_lil_fg_num" from `spins`, and tokenKey() makes
// "delta_lil_token", which tells how far a spin has walked.
inline constexpr GameFacts kIndependenceDayMiniGame2026{.id = 5007602, .spins = "lil", .theme = 30010};
inline constexpr GameFacts kJoyfulHarvest{.id = 50058,
                                          .guide = "jh",
                                          .spins = "joyful_harvest",
                                          .currency = "water",
                                          .theme = 30007,
                                          .collectCommand = "joyful_harvest_collect_feature",
                                          .gamesField = "free_games"};
// The prefix of `offersField` is not the `guide`; matchingPairs uses the same field name, so it
// has to be spelled out.
inline constexpr GameFacts kLaborMiniGame{.id = 5001802,
                                          .pass = 5001803,
                                          .guide = "ltm",
                                          .spins = "tools_matching",
                                          .offersField = "ht_token_booster_list"};
// Sets are collected by hand, but no `setsCollectedField` is given: a collected prize is
// recognised by its absence from the state.
inline constexpr GameFacts kLaborMiniGame2025{.id = 5004602,
                                              .pass = 5004603,
                                              .guide = "mm",
                                              .offersField = "mm_token_booster_list",
                                              .catalogField = "catalog_point",
                                              .catalogSetField = "catalog_reward",
                                              .collectsSets = true};
inline constexpr GameFacts kLuckyCloverMiniGame{.id = 5006202,
                                                .pass = 5006203,
                                                .guide = "lcl",
                                                .spins = "lucky_clover",
                                                .currency = "clover",
                                                .boosterCommand = "lucky_clover_start_booster",
                                                .theme = 30008,
                                                .collectCommand = "lucky_clover_collect_feature"};
inline constexpr GameFacts kLuckyLumo{.id = 50092, .guide = "lq"};
// Unlike in kLaborMiniGame2025, a collected set prize stays in the state, and a 1 in
// `setsCollectedField` marks it as taken.
inline constexpr GameFacts kMagicMerge{.id = 50086,
                                       .guide = "md",
                                       .spins = "magic_merge",
                                       .offersField = "mge_token_booster_list",
                                       .catalogSetField = "catalog_set_reward",
                                       .catalogGrandField = "catalog_round_reward",
                                       .collectsSets = true,
                                       .setsCollectedField = "catalog_set_reward_collected"};
inline constexpr GameFacts kMotherDayMiniGames{.id = 5003702, .pass = 5003703, .guide = "fs"};
inline constexpr GameFacts kNewYearMiniGame2025{
    .id = 5005702, .pass = 5005703, .guide = "wh", .spins = "wish_hotel"};
inline constexpr GameFacts kRuriZavude{.id = 5004102, .pass = 5004103, .guide = "jf", .spins = "ruri_zavude"};
inline constexpr GameFacts kShoppingMiniGame{.id = 5005402,
                                             .pass = 5005403,
                                             .guide = "pt",
                                             .spins = "package_tracker",
                                             .offersField = "pt_token_booster_list",
                                             .namesPrizes = true};
// Works like kIndependenceDayMiniGame2026: stopsKey gives "delta_spring_fg_num" for the stops
// reached and tokenKey() "delta_spring_token" for the distance.
inline constexpr GameFacts kSpringFestivalMiniGame2026{.id = 5006102, .spins = "spring", .theme = 30001};
inline constexpr GameFacts kSummerMiniGame{.id = 5004202,
                                           .pass = 5004203,
                                           .guide = "rr",
                                           .spins = "summer_mini_game",
                                           .currency = "dice",
                                           .boosterCommand = "riches_roller_start_booster",
                                           .theme = 30004,
                                           .collectCommand = "riches_roller_collect_feature"};
// Sets `tokens` apart from `spins`: progressKey() gives "delta_turkey_sorting_progress", but
// tokenKey() gives "delta_turkey_token". Without the override it would be
// "delta_turkey_sorting_token".
inline constexpr GameFacts kThanksgivingDayMiniGames{
    .id = 5002202, .pass = 5002203, .guide = "ts", .spins = "turkey_sorting", .tokens = "turkey"};
// Both editions have the same `spins`, so their reply fields have equal names and only id, pass
// and guide tell them apart.
inline constexpr GameFacts kValentineDayMiniGame2025 = matchingPairs(5006002, 5006003, "ml2");
inline constexpr GameFacts kValentineDayMiniGames = matchingPairs(5003102, 5003103, "ml");
// The two flags are independent: one describes the entries of `pass_level_reward`, the other says
// that replies name the level and set prizes a move has won.
inline constexpr GameFacts kWoolSwipe{.id = 5006302,
                                      .pass = 5006303,
                                      .guide = "ws",
                                      .spins = "wool_swipe",
                                      .listsGrandPrize = true,
                                      .namesPrizes = true};
inline constexpr GameFacts kWordsMiniGame{
    .id = 5004302, .pass = 5004303, .guide = "wg", .spins = "words_game"};
inline constexpr GameFacts kXmasMiniGame2025{.id = 5005502, .pass = 5005503, .guide = "cd"};

/// The events around them: one pays for their moves, and two let the player choose a game.
inline constexpr int kCardStampChallenge = 50028, kChooser = 50061, kChristmasConsole = 5002305;

} // namespace Games
