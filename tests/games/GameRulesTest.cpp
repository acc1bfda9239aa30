#include "engine/core/Clock.h"
#include "engine/core/Json.h"
#include "engine/io/Files.h"
#include "rules/Games.h"
#include "server/Levels.h"
#include "server/commands/FeatureRoad/FeatureRoad.h"
#include "server/commands/MiniGame/GameTurn.h"
#include "src/Systems/Activity/ActivityQueries.h"
#include "tests/games/Gamer.h"
#include "tools/scenario/Scenario.h"

#include <gtest/gtest.h>

#include <cmath>

namespace {

constexpr int kTurkeyGame = 5002202, kFloralGame = 5003702, kWordGame = 5004302, kCatalogGame = 99902;

const TokenGame catalogGame({.id = kCatalogGame},
                            {.moves = {1}, .deal = [](GameTurn&) {}, .catalogSets = 2, .catalogPieces = 3});
const Command catalogMove(
    "test_find_piece",
    [](Call& call) {
        GameTurn turn(call, catalogGame);
        turn.findCatalogPiece();
        return turn.reply();
    },
    Command::Grants);

const TokenGame listingGame({.id = 99903, .listsGrandPrize = true},
                            {.moves = {2, 3}, .deal = [](GameTurn&) {}});
const Command listingMove(
    "test_pass_level",
    [](Call& call) {
        GameTurn turn(call, listingGame);
        turn.passLevel();
        return turn.reply();
    },
    Command::Grants);

constexpr int kDiceGame = 99904;
const TokenGame diceGame({.id = kDiceGame, .currency = "cube"},
                         {.moves = {1}, .deal = [](GameTurn&) {}, .multipliers = {1}});
const Command diceMove(
    "test_roll",
    [](Call& call) {
        GameTurn turn(call, diceGame);
        if (!turn.pay()) return turn.refuse("no_tokens");
        turn.passLevel();
        return turn.reply();
    },
    Command::Grants);

TEST(GameRules, refusedRequestsChangeNothing)
{
    const struct {
        int id;
        bool hasChosen;
        const char *command, *fields, *error;
    } cases[] = {
        {kTurkeyGame, false, "turkey_sorting_guess", R"({"guess_list": [1, 2, 3]})", "no_tokens"},
        {kTurkeyGame, true, "turkey_sorting_guess", R"({"guess_list": [1, 2, 2]})", "bad_guess"},
        {kTurkeyGame, true, "turkey_sorting_guess", R"({"guess_list": [1, 2, 3, 4]})", "bad_guess"},
        {kTurkeyGame, true, "turkey_sorting_guess", R"({"guess_list": [2, 1, 3]})", "bad_guess"},
        {kTurkeyGame, true, "turkey_sorting_guess", R"({"guess_list": [1, 3, 2]})", "already_tried"},
        {kTurkeyGame, true, "turkey_sorting_guess", R"({"guess_list": "x"})", "bad_guess"},
        {50086, true, "magic_merge_add_dessert", R"({"type": 3})", "no_such_bag"},
        {50086, true, "magic_merge_save_dessert_map", R"({"map": [[37]]})", "wrong_board"},
        {50086, true, "magic_merge_sell_dessert", R"({"pos": [8, 1], "way": 1})", "no_such_place"},
        {50086, true, "magic_merge_generate_catalog", "{}", "not_collected"},
        {50086, true, "consume_chips", R"({"type": "magic_merge", "way": "split", "pos": [3, 1]})",
         "wrong_board"},
        {5005402, true, "package_tracker_cut", R"({"pos": [5, 1], "level": 1})", "no_such_place"},
        {5005402, true, "package_tracker_cut", R"({"pos": [1, 1], "level": 2})", "other_level"},
        {5005402, false, "package_tracker_cut", R"({"pos": [1, 1], "level": 1})", "no_tokens"},
        {kTurkeyGame, true, "floral_sorting_guess", R"({"guess_list": []})", "no_activity"},
        {kTurkeyGame, true, "b_system_choose_multi", R"({"id": 5002202, "chosen_multi": 20})",
         "already_chosen"},
        {kTurkeyGame, false, "b_system_choose_multi", R"({"id": 5002202, "chosen_multi": 1000})",
         "not_offered"},
        {kTurkeyGame, true, "consume_chips", R"({"type": "b_system", "id": 5002202, "index": 2})",
         "no_chips"},
        {kTurkeyGame, true, "consume_chips", R"({"type": "b_system", "id": 5002202, "index": 4})",
         "no_offer"},
        {5006002, true, "matching_loves_matching", R"({"matching_list": [[[1, 1], [1, 2]], [[1, 4]]]})",
         "no_such_card"},
        {5006002, true, "matching_loves_matching", R"({"matching_list": [[[1, 1], [1, 1]]]})",
         "no_such_card"},
        {5003102, true, "matching_loves_matching", R"({"matching_list": [[[1, 1], "x"]]})", "no_such_card"},
        {5003102, false, "matching_loves_matching", R"({"matching_list": [[[1, 1]]]})", "no_tokens"},
        {5001802, true, "tools_matching_eliminate", R"({"eliminate_list": [[[7, 1], [7, 2]]]})",
         "no_such_pair"},
        {5001802, false, "tools_matching_eliminate", R"({"shuffle_flag": 1})", "no_tokens"},
        {kFloralGame, true, "consume_chips", R"({"type": "b_system", "id": 5003702, "index": 1})",
         "no_offer"},
        {5005302, true, "eggs_pick_knock", R"({"pos": 0})", "no_such_egg"},
        {5005302, true, "eggs_pick_knock", R"({"pos": 26})", "no_such_egg"},
        {5005302, false, "eggs_pick_knock", R"({"pos": 1})", "no_tokens"},
        {5005302, true, "eggs_pick_shoot", "{}", "no_shots"},
        {5005302, true, "eggs_pick_spin", "{}", "no_spins"},
        {5004102, false, "ruri_zavude_spin", "{}", "no_tokens"},
        {5004102, true, "ruri_zavude_fireworks", "{}", "no_rockets"},
        {5004102, true, "ruri_zavude_hat", R"({"is_close": 0})", "no_hats"},
        {5004102, false, "consume_chips", R"({"type": "ruri_zavude_wing"})", "no_offer"},
        {5003902, false, "crack_code_guess", R"({"code": "3"})", "no_tokens"},
        {5003902, true, "crack_code_guess", R"({"code": "L"})", "no_such_key"},
        {5003902, true, "crack_code_guess", R"({"code": 3})", "no_such_key"},
        {5003902, true, "crack_code_remove", "{}", "no_tools"},
        {5003902, true, "crack_code_collect_marquee_reward", "{}", "nothing_to_collect"},
        {5003902, true, "consume_chips", R"({"type": "b_system", "id": 5003902, "index": 1})", "no_offer"},
        {5004202, true, "riches_roller_roll", R"({"step": 3})", "no_card"},
        {5004202, true, "riches_roller_spin", "{}", "no_spin"},
        {5004202, true, "riches_roller_start_booster", "{}", "no_card"},
        {5006202, true, "lucky_clover_start_booster", "{}", "no_card"},
        {5004202, true, "riches_roller_collect_catalog", "{}", "no_box"},
        {kWordGame, true, "words_game_get_cookie", R"({"pack_type": 4})", "no_such_pack"},
        {5005102, true, "haunt_the_house_haunt", R"({"room": 3, "furniture": 1, "persons": [1]})",
         "no_such_furniture"},
        {5005102, true, "haunt_the_house_haunt", R"({"room": 1, "furniture": 1, "persons": [0, 15, "x"]})",
         "nobody_there"},
        {5005102, false, "haunt_the_house_haunt", R"({"room": 1, "furniture": 1, "persons": [1]})",
         "no_tokens"},
        {5005102, true, "haunt_the_house_pick_pumpkin", R"({"pumpkin": 317})", "no_such_pumpkin"},
        {5005102, true, "haunt_the_house_collect_pass", "{}", "not_reached"},
        {5003802, false, "fishing_frenzy_capture", R"({"fish": [1, 1], "bet": 1, "act_wild": 0})",
         "no_tokens"},
        {5003802, true, "fishing_frenzy_capture", R"({"fish": [3, 4], "bet": 1, "act_wild": 0})",
         "no_such_fish"},
        {5003802, true, "fishing_frenzy_capture", R"({"fish": [1, 1], "bet": 0.1, "act_wild": 0})",
         "no_such_bet"},
        {5003802, true, "fishing_frenzy_capture", R"({"fish": [1, 1], "bet": 1, "act_wild": 2})", "no_blow"},
        {5003802, false, "fishing_frenzy_freeze", "{}", "no_freeze"},
        {5003802, true, "fishing_frenzy_collect_chest", R"({"num": 1})", "no_chest"},
        {5003802, true, "fishing_frenzy_collect_pass", R"({"type": 2})", "not_reached"},
        {5003802, true, "fishing_frenzy_reset", "{}", "not_finished"},
        {5005702, true, "wish_hotel_choose_door", R"({"pos": 4})", "no_such_door"},
        {5005702, false, "wish_hotel_choose_door", R"({"pos": 1})", "no_tokens"},
        {5005702, true, "wish_hotel_play_firework", R"({"pos": 1})", "no_door_game"},
        {5005702, true, "wish_hotel_make_a_wish", R"({"index": 2})", "no_such_wish"},
        {5005702, true, "wish_hotel_pull", "{}", "no_wishes"},
    };
    for (const auto& [id, hasChosen, command, fields, error] : cases) {
        Gamer gamer(id);
        if (hasChosen) gamer.choose(1);
        gamer.player().chips = 299;
        Value board = json::parse(R"({"item_list": [1, 2, 3], "found_list": [1, 0, 0],
                                      "try_list": [{"guess_list": [1, 3, 2]}]})")
                          .value;
        for (const auto& [name, value] : board.fields()) gamer.state().set(name, value);
        Value before = gamer.state().deepCopy();
        EXPECT_EQ(gamer.ask(command, json::parse(fields).value)["error"].text(), error) << fields;
        EXPECT_TRUE(gamer.state().sameAs(before)) << fields;
        EXPECT_EQ(gamer.player().chips, 299);
    }
}

TEST(GameRules, aFullBarPaysTheCurvesTokensAndABoosterDoublesThem)
{
    Gamer gamer(kTurkeyGame);
    gamer.choose(1);
    gamer.ask("enter_theme", {{"theme_id", 1}});
    gamer.state().set("booster", 1);
    auto spin = [&](double bet) {
        gamer.player().coins = 1e12;
        gamer.player().experience = 0;
        gamer.server.lay("batch_spin",
                         json::parse(R"({"list": [{"free_game": false, "bonus_game": false}]})").value);
        return gamer.ask("batch_spin", {{"bet", bet}})["list"][1];
    };
    EXPECT_FALSE(spin(5e5).has("delta_turkey_sorting_progress"));
    std::vector<double> paid;
    for (int i = 0; i < 20 && paid.size() < 3; ++i)
        if (Value tokens = spin(2e6)["delta_turkey_token"]) paid.push_back(tokens.number());
    EXPECT_EQ(paid, (std::vector<double>{38, 19, 19}));

    gamer.player().chips = 1e4;
    for (int boosters : {5, 10}) { // each purchase adds its own
        gamer.ask("consume_chips", {{"type", "b_system"}, {"id", kTurkeyGame}, {"index", 2}});
        EXPECT_EQ(gamer.state()["booster"], boosters);
    }
}

TEST(GameRules, aPlayerWhoseBetsAreSmallerThanAtTheLastVisitEarnsTokensAtOnce)
{
    Gamer gamer(kTurkeyGame);
    for (const char* field : {"one_dollar_coins", "system_mul_1m"}) gamer.state().set(field, 4e8);
    gamer.ask("login", {{"uuid", "phone"}});
    gamer.ask("enter_theme", {{"theme_id", 1}});
    EXPECT_TRUE(gamer.ask("batch_spin", {{"bet", Levels::defaultBet(gamer.player())}})["list"][1].has(
        "delta_turkey_sorting_progress"));
}

TEST(GameRules, aListedGrandPrizeIsPaidWithTheLastLevel)
{
    Gamer gamer(listingGame.id);
    gamer.choose(2);
    Value prizes = gamer.state()["pass_level_reward"].deepCopy();
    ASSERT_EQ(prizes.length(), 3u);
    double expected = gamer.player().coins;
    for (const Value& prize : prizes.list()) expected += prize["coins"].number();
    for (bool isRound : {false, true}) {
        gamer.ask("test_pass_level");
        EXPECT_EQ(gamer.hasEndedRound(), isRound);
    }
    EXPECT_EQ(gamer.player().coins, expected);
}

/// The coins at X1, or none when their sum has more than two digits there.
double roundCoins(double coins, double multiplier)
{
    std::string digits = std::to_string(std::llround(coins / multiplier));
    return digits.find_last_not_of('0') < 2 ? std::stod(digits) : 0;
}

TEST(GameRules, gamesOpenAtTheLevelThatTheClientShows)
{
    Scenario scenario(Files::temporaryFolder("game_levels"));
    scenario.playLine("start");
    for (const auto& [id, game] : TokenGame::all()) {
        if (game->rules.moves.size() < 3) continue; // the games of these tests
        EXPECT_EQ(game->rules.level, ActivityQueries::getActivityUnlockLevel(id)) << id;
    }
    for (const GameFacts& road : {Games::kSpringFestivalMiniGame2026, Games::kIndependenceDayMiniGame2026})
        EXPECT_EQ(FeatureRoad::kLevel, ActivityQueries::getActivityUnlockLevel(road.id));
}

TEST(GameRules, levelsGrowTowardsAGrandPrizeThatIsMostOfTheRound)
{
    for (const auto& [id, game] : TokenGame::all()) {
        if (game->rules.moves.size() < 3) continue; // the games of these tests
        SCOPED_TRACE(id);
        EXPECT_TRUE(game->maxLevel == 0 || game->maxLevel == std::ssize(game->rules.moves));
        for (int level : {100, 1000}) {
            Gamer gamer(id);
            Levels::startAt(gamer.player(), level);
            int lowest = static_cast<int>(gamer.state()["multi_list"][1].integer());
            gamer.choose(lowest);
            double before = 0, levels = 0;
            Value prizes = gamer.state()["pass_level_reward"];
            int last = static_cast<int>(prizes.length());
            for (int each = 1; each < last; ++each) {
                double coins = prizes[each]["coins"].number();
                EXPECT_GT(roundCoins(coins, lowest), before) << "level " << each;
                before = roundCoins(coins, lowest);
                levels += coins;
            }
            double grand = prizes[last]["coins"].number();
            EXPECT_GT(roundCoins(grand / 1.05, lowest), before);
            EXPECT_GT(grand, 1.5 * levels);
            if (!game->hasMultiplier()) continue; // these are priced before the player's level changes
            double worth = lowest * game->movesOfRound() * game->tokenWorth();
            EXPECT_NEAR((grand + levels) / Levels::oneDollarCoins(gamer.player()) / worth, 0.85, 0.02);
            EXPECT_GT(grand, 5 * Levels::defaultBet(gamer.player()));
        }
    }
}

/// At level 200 bets are twice as high as at level 100.
TEST(GameRules, prizesOfARoundRiseWithThePlayersBetsUntilTheyAreWon)
{
    for (const auto& [id, game] : TokenGame::all()) {
        if (game->rules.moves.size() < 3) continue; // the games of these tests
        SCOPED_TRACE(id);
        Gamer gamer(id);
        if (game->hasMultiplier())
            gamer.choose(static_cast<int>(gamer.state()["multi_list"][1].integer()));
        else
            gamer.ask("login", {{"uuid", "phone"}}); // it began at level 1
        gamer.state().set("cur_level", 2);
        Value before = gamer.state()["pass_level_reward"].deepCopy();
        Levels::startAt(gamer.player(), 200);
        gamer.ask("login", {{"uuid", "phone"}});
        Value after = gamer.state()["pass_level_reward"];
        EXPECT_EQ(after[1]["coins"], before[1]["coins"]);
        double levels = 0, risen = 0;
        for (int level = 2; before.has(level); ++level) {
            levels += before[level]["coins"].number();
            risen += after[level]["coins"].number();
        }
        EXPECT_NEAR(risen / levels, 2, 0.1);
    }
}

/// The first two levels of the bingo are reached, but not collected.
TEST(GameRules, prizesThatWaitToBeCollectedStayAsTheyAre)
{
    constexpr int kBingo = 5004802;
    Gamer gamer(kBingo);
    gamer.choose(10);
    gamer.state().set("bingo_count", gamer.state()["target_list"][2]);
    Value before = gamer.state()["pass_level_reward"].deepCopy();
    Levels::startAt(gamer.player(), 200);
    gamer.ask("login", {{"uuid", "phone"}});
    Value after = gamer.state()["pass_level_reward"];
    for (int level : {1, 2}) EXPECT_TRUE(after[level].sameAs(before[level]));
    EXPECT_GT(after[3]["coins"].number(), 1.5 * before[3]["coins"].number());
}

TEST(GameRules, aGameWithoutAMultiplierIsPlayedAtOnceFromItsOwnCurrency)
{
    Gamer gamer(kDiceGame);
    gamer.state().set("cube", 2);
    gamer.choose(20);
    for (const char* error : {"", "", "no_tokens"}) EXPECT_EQ(gamer.ask("test_roll")["error"].text(), error);
    EXPECT_EQ(gamer.state()["round"], 3);
    EXPECT_FALSE(gamer.state().has("token"));
}

TEST(GameRules, aCataloguePaysEachSetOnceAtThePlayersPresentLevelAndItsPiecesMultiplier)
{
    for (int multiplier : {1, 20}) {
        Gamer gamer(kCatalogGame);
        gamer.choose(multiplier);
        Levels::startAt(gamer.player(), 300);
        double coins = gamer.player().coins;
        for (int i = 0; i < 200 && gamer.state()["catalog_round"] == 1; ++i) gamer.ask("test_find_piece");
        double dollars = 15 * multiplier * catalogGame.tokenWorth();
        EXPECT_NEAR(gamer.player().coins - coins, dollars * Levels::oneDollarCoins(gamer.player()), 2);
        EXPECT_EQ(gamer.state()["catalog"][1].placeOf(1), 0u);
    }
}

TEST(GameRules, freeMovesAndPrizesLeftAtTheEndWaitInTheInbox)
{
    auto coinsLeft = [](int game, const char* state) {
        Gamer gamer(game);
        gamer.choose(5);
        gamer.state().set("act_wild", 0);
        gamer.state().set("token", 0);
        Value fields = json::parse(state).value;
        for (const auto& [field, value] : fields.fields()) gamer.state().set(field, value);
        Clock::advance(61 * 86400);
        gamer.ask("login", {{"uuid", "phone"}});
        return gamer.player().of("inbox_expired_prize")[std::to_string(game)]["prize"]["coins"].number();
    };
    const struct {
        int game;
        const char* state;
        double tokens;
    } cases[] = {
        {5005302, R"({"act_wild": 5})", 15},
        {5005302, R"({"wheel_token": 5})", 12.5},
        {5005702, R"({"act_wild": 2, "wish_worth": 10})", 10},
        {5005702, R"({"door": [["firework", 2]], "firework_stage": 5})", 20},
        {5006302, R"({"act_wild": 10})", 10},
        {5004802, R"({"act_wild": 1})", 20},
        {5003102, R"({"act_wild": 2})", 17},
        {5006002, R"({"catalog": [1, 1, 1, 1, 1, 1, 1, 2]})", 80}, // a prize of 8 tokens at X5, in full
    };
    for (const auto& [game, state, tokens] : cases) {
        double token = coinsLeft(game, R"({"token": 100})") / 100;
        ASSERT_GT(token, 0) << game;
        EXPECT_NEAR(coinsLeft(game, state) / token, tokens, 0.3) << game << state;
    }
}

TEST(GameRules, tokensOfOneWhoNeverPlayedWaitInTheInboxToo)
{
    auto coinsLeft = [](double earned) {
        Gamer gamer(kCatalogGame);
        gamer.state().set("token", TokenGame::find(gamer.id)->firstTokens() + earned);
        Clock::advance(61 * 86400);
        gamer.ask("login", {{"uuid", "phone"}});
        Value mail = gamer.player().of("inbox_expired_prize")[std::to_string(kCatalogGame)];
        return mail["prize"]["coins"].number();
    };
    EXPECT_EQ(coinsLeft(0), 0); // the welcome alone
    EXPECT_GT(coinsLeft(10), 0);
}

/// Also levels that were never collected, whose charges are paid in coins, and when the player has reached a
/// level by then on which a token is worth more.
TEST(GameRules, theLastPrizeOfTheFishingGameIsWhatItsStateNames)
{
    Gamer gamer(5003802);
    gamer.choose(5);
    Value state = gamer.state();
    for (auto [field, value] : {std::pair("cur_level", 2), {"level", 20}, {"exp", 299}, {"token", 5000}})
        state.set(field, value);
    while (state["level"] == 20)
        gamer.ask("fishing_frenzy_capture", {{"fish", Value::list({1, 1})}, {"bet", 1}, {"act_wild", 0}});
    double named = state["rest_coins"].number();
    for (int level = 2; level <= 20; ++level) named += state["pass_level_reward"][level]["coins"].number();
    EXPECT_GT(state["rest_coins"].number(), 0);
    Levels::startAt(gamer.player(), 2000);
    EXPECT_EQ(gamer.ask("fishing_frenzy_reset")["win"].number(), named);
}

} // namespace
