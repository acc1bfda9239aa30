/*
 * Plays the mining game's rules directly against a gamer's server state, without any scene. One
 * test lets a simple strategy play whole rounds and compares tokens spent and coins won with the
 * plan. The others lay a wall by hand, send a single move and check the reply together with the
 * state. Rows and columns in a move count from 0, while Value lists are indexed from 1, and both
 * kinds of number appear side by side.
 */
#include "engine/core/Json.h"
#include "rules/LaborMiniGame2025/MineWall.h"
#include "rules/MiniGame/GameLevels.h"
#include "tests/games/Gamer.h"

#include <gtest/gtest.h>

#include <numeric>

namespace {

constexpr int kMiningGame = 5004602;

// All moves of this game share one request prefix, so the tests name just the end of it.
Value askMine(Gamer& gamer, const std::string& move, const Value& fields = Value::table())
{
    return gamer.ask(("voduvi_ruvavur_" + move).c_str(), fields);
}

Value knockAt(int row, int column)
{
    return {{"pos", Value::list({row, column})}};
}

/// Digs beside found ores, softest bricks first, and uses each tool at once.
Value mineSensibly(Gamer& gamer)
{
    // The wall is a view of the gamer's state and is built anew for each move.
    MineWall wall{gamer.state()};
    // Prizes are collected only when the level is reached and no tool can be used any more,
    // because collecting is refused while tools wait.
    if (wall.reachedLevels() >= wall.level() && !wall.canUseTools())
        return askMine(gamer, "collect_pass", {{"type", GameLevels::kCollectAll}});
    int bestRow = 0, bestColumn = 0, fullestRow = 0, mostInRow = 0;
    double best = 0;
    // Rates each closed brick by promise per knock and notes the row with the most knocks left. A
    // plain brick that needs 1 knock and has one find beside it rates (1 + 1) / 1 = 2, the same as
    // powder that needs 2 knocks, 4 / 2.
    for (int row = 0; row < MineWall::kRows; ++row) {
        int inRow = 0;
        for (int column = 0; column < MineWall::kColumns; ++column) {
            int left = wall.knocksLeft(row, column);
            if (left == 0) continue;
            inRow += left;
            double promise = wall.cell(row, column)[1] == MineWall::kPowder ? 4 : 1;
            // At the edge this asks for cells outside the wall, such as row -1, so cell() has to
            // bear that and add nothing to the promise.
            for (const Value& near : {wall.cell(row - 1, column), wall.cell(row + 1, column),
                                      wall.cell(row, column - 1), wall.cell(row, column + 1)})
                promise += near[3].toNumber();
            // On equal ratings the brick met first stays. Since best starts at 0 and a promise is
            // at least 1, any closed brick beats the start value.
            if (promise / left <= best) continue;
            best = promise / left;
            bestRow = row, bestColumn = column;
        }
        if (inRow > mostInRow) mostInRow = inRow, fullestRow = row;
    }
    // The drill goes first and takes the row where it saves the most knocks; the other tool needs
    // no place.
    if (wall.canUseTools() && wall.toolsLeft(MineWall::kDrill) > 0)
        return askMine(gamer, "using_tool", {{"type", MineWall::kDrill}, {"row", fullestRow}});
    if (wall.canUseTools()) return askMine(gamer, "using_tool", {{"type", MineWall::kBombMan}});
    return askMine(gamer, "knock", knockAt(bestRow, bestColumn));
}

/// A wall of earth without finds, but for the fields given.
void layWall(Gamer& gamer, const char* fields, const char* behind = "{}")
{
    Value map = Value::table();
    // Fills the map row by row. length() is also the index of the row just added, as lists count
    // from 1. A brick holds its kind, the knocks it still needs and what has been found there, and
    // each gets a list of its own.
    while (map.length() < MineWall::kRows) {
        map.add(Value::table());
        while (map[Value(map.length())].length() < MineWall::kColumns)
            map[Value(map.length())].add(Value::list({1, 1, 0}));
    }
    gamer.state().set("map", map);
    gamer.state().set("token", 25);
    // The given fields come last so that they can replace the map or the 25 tokens set above.
    for (const auto& [name, value] : json::parse(fields).value.fields()) gamer.state().set(name, value);
    // What lies behind the bricks is kept with the player's secrets and not in the game's state.
    // Its keys are "row_column", counted from 0.
    gamer.player().of("game_secrets").set(std::to_string(kMiningGame), json::parse(behind).value);
}

TEST(Mining, roundsTakeTheKnocksThatTheirPrizesAssume)
{
    constexpr int kRounds = 12;
    Gamer gamer(kMiningGame);
    const TokenGame& game = *TokenGame::find(kMiningGame);
    gamer.state().set("token", 1e6);
    double won = 0; // without the coins of card sets that the packs complete
    for (int round = 0; round < kRounds; ++round) {
        gamer.choose(5);
        do {
            won += mineSensibly(gamer)["win"].number();
            // Checked before the sets are collected, since those requests are refused as long as a
            // set is incomplete and would overwrite the latest reply.
            ASSERT_EQ(gamer.latest["error"].text(), "");
            for (int set = 1; set <= 3; ++set)
                won += askMine(gamer, "collect_catalog", {{"set", set}})["win"].number();
        } while (gamer.state()["confirm_flag"] == 0);
    }
    // The rules list the knocks planned for each level; their sum, times the multiplier 5 and the
    // 12 rounds, is the number of tokens that all rounds should cost.
    double planned = 5 * kRounds * std::accumulate(game.rules.moves.begin(), game.rules.moves.end(), 0.0);
    double worth = planned * game.tokenWorth() * Levels::oneDollarCoins(gamer.player());
    // Chance remains in a dozen rounds, so both the tokens spent and the coins won may differ from
    // the plan by a fifth.
    EXPECT_NEAR((1e6 - gamer.state()["token"].number()) / planned, 1, 0.2);
    EXPECT_NEAR(won / worth, 1, 0.2);
}

TEST(Mining, powderOpensAllAroundItAndSetsOffMore)
{
    Gamer gamer(kMiningGame);
    gamer.choose(1);
    layWall(gamer, "{}", R"({"0_0": "ore", "1_2": "drill", "3_4": "ore", "7_6": "ore"})");
    MineWall wall{gamer.state()};
    // Powder lies at (1, 2) and (2, 3), so the second lies within reach of the first. The wall
    // object sees these changes and those of the reply because it works on the gamer's state
    // itself.
    for (int at : {1, 2}) wall.cell(at, at + 1).set(1, MineWall::kPowder);
    Value reply = askMine(gamer, "knock", knockAt(1, 2));
    // Each blast opens 3 by 3 bricks, and the two squares share 4: 9 + 9 - 4 = 14.
    EXPECT_EQ(reply["hit_list"].length(), 14);
    EXPECT_TRUE(reply["hit_list"][1]["pos"].sameAs(Value::list({1, 2})));
    // Of the three ores only the one at (3, 4) lies in a blast; (0, 0) and (7, 6) stay closed.
    EXPECT_EQ(gamer.state()["ore_count"], 1);
    EXPECT_EQ(wall.toolsLeft(MineWall::kDrill), 1);
    EXPECT_EQ(wall.knocksLeft(0, 0), 1);
    EXPECT_EQ(wall.cell(3, 4)[3], 1);
    // The whole chain costs the one token of the first knock.
    EXPECT_EQ(gamer.state()["token"], 24);
}

TEST(Mining, aCompletedSetWaitsForThePlayerAndThenInTheInbox)
{
    Gamer gamer(kMiningGame);
    gamer.choose(1);
    layWall(gamer, R"({"catalog_point": [[1, 1, 1, 1, 1], [1, 1, 1, 1, 1], [1, 1, 1, 1, 1]]})");
    // Sets 2 and 3 go first, so that set 1 is the one that completes the catalogue. A set that has
    // been paid counts as incomplete afterwards.
    for (int set : {2, 3}) {
        EXPECT_GT(askMine(gamer, "collect_catalog", {{"set", set}})["win"].number(), 0);
        EXPECT_EQ(askMine(gamer, "collect_catalog", {{"set", set}})["error"].text(), "not_complete");
    }
    // The prizes are read before the last set is collected, because that empties the catalogue and
    // begins round 2.
    Value prize = gamer.state()["catalog_reward"][1]["cash"], grand = gamer.state()["catalog_grand"]["cash"];
    Value state = gamer.state().deepCopy();
    Value last = askMine(gamer, "collect_catalog", {{"set", 1}});
    double dollar = Levels::oneDollarCoins(gamer.player());
    EXPECT_NEAR(last["win"].number() / dollar, prize.number() + grand.number(), 1e-6);
    EXPECT_EQ(gamer.state()["catalog_point"][1][1], 0);
    EXPECT_EQ(gamer.state()["catalog_round"], 2);

    // Goes back to the moment when set 1 was complete but not collected, then lets the run end.
    // The login moves what is left to the inbox, which holds the set's prize without the grand
    // one.
    for (const auto& [name, value] : state.fields()) gamer.state().set(name, value);
    gamer.state().set("token", 0);
    Clock::advance(61);
    gamer.ask("login", {{"uuid", "phone"}});
    EXPECT_NEAR(gamer.player().of("inbox_expired_prize")["5004602"]["prize"]["coins"].number() / dollar,
                prize.number(), 1e-6);
}

TEST(Mining, refusedMovesChangeNothing)
{
    // The wall has rows 0 to 7 and columns 0 to 6, so [8, 0] and [0, 7] lie just outside and [7,
    // 6] is the last brick. Tool 2 is the one that needs a row.
    const struct {
        const char *state, *move, *fields, *error;
    } cases[] = {
        {"{}", "knock", R"({"pos": [8, 0]})", "no_such_brick"},
        {"{}", "knock", R"({"pos": [0, 7]})", "no_such_brick"},
        {"{}", "knock", R"({"pos": [-1, 3]})", "no_such_brick"},
        {"{}", "knock", "{}", "no_such_brick"},
        {R"({"map": [[[1, 0, 0]]]})", "knock", R"({"pos": [0, 0]})", "already_open"},
        {R"({"token": 0})", "knock", R"({"pos": [7, 6]})", "no_tokens"},
        {R"({"confirm_flag": 1})", "knock", R"({"pos": [7, 6]})", "no_tokens"},
        {"{}", "using_tool", R"({"type": 1})", "no_tool"},
        {R"({"tool_list": [1, 1]})", "using_tool", R"({"type": 3})", "no_such_tool"},
        {R"({"tool_list": [1, 1]})", "using_tool", R"({"type": 2, "row": 8})", "no_such_row"},
        {R"({"tool_list": [1, 1]})", "using_tool", R"({"type": 2})", "no_such_row"},
        {R"({"tool_list": [1, 1], "map": [[[1, 0, 0]]]})", "using_tool", R"({"type": 1})", "nothing_there"},
        {R"({"ore_count": 2})", "collect_pass", R"({"type": 2})", "not_reached"},
        {R"({"ore_count": 7})", "collect_pass", R"({"type": 1, "index": 2})", "no_such_level"},
        {R"({"ore_count": 13, "cur_level": 9, "tool_list": [0, 1]})", "collect_pass", R"({"type": 2})",
         "tools_wait"},
        {"{}", "collect_catalog", R"({"set": 1})", "not_complete"},
        {"{}", "collect_catalog", R"({"set": 4})", "not_complete"},
    };
    for (const auto& [state, move, fields, error] : cases) {
        // Each case gets a gamer of its own, so no state carries over from one refusal to the
        // next.
        Gamer gamer(kMiningGame);
        gamer.choose(1);
        layWall(gamer, state);
        Value before = gamer.state().deepCopy();
        EXPECT_EQ(askMine(gamer, move, json::parse(fields).value)["error"].text(), error) << move << fields;
        // The whole state is compared, so a refused move may not even take a token before it
        // fails.
        EXPECT_TRUE(gamer.state().sameAs(before)) << move << fields;
    }
}

} // namespace
