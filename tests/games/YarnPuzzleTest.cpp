/*
 * Tests the yarn puzzle twice over: Knitter plays it directly against a server, and YarnController
 * checks what the client's controller makes of a given block. Knitter logs a player in, raises the
 * level and chooses a multiplier of 10 before any move, and keeps the last reply in latest. Long
 * runs with a fixed seed check that a knit can be finished and costs what was planned; short cases
 * check that a refused command leaves the state as it was.
 */
#include "engine/core/Clock.h"
#include "engine/core/Json.h"
#include "engine/io/Files.h"
#include "server/Levels.h"
#include "server/commands/MiniGame/GameTurn.h"
#include "server/commands/WoolSwipe/Knit.h"
#include "src/Model/DataCenter.h"
#include "src/Network/Keeper.h"
#include "src/Systems/Activity/Activities/WoolSwipe/WoolSwipeController.h"
#include "tests/activity/Events.h"

#include <gtest/gtest.h>

#include <map>

namespace {

/// A player of level 100 in the yarn puzzle, who asks the server directly.
struct Knitter {
    // The clock is fixed before the trial is entered, as the trial starts at the clock's time. The
    // login has to come before the level and the choice, which both need a player.
    Knitter()
    {
        Clock::useVirtual(1767225600);
        server.calendar.addTrial(5006302, static_cast<int64_t>(Clock::wall()), 60);
        guest = server.enter([this](std::string_view, const Value& fields) { latest = fields.deepCopy(); });
        ask("login", {{"uuid", "phone"}});
        Levels::startAt(*guest->player, 100);
        choose();
    }
    // The reply has to be in latest by the time receive() returns. The fields are copied, so the
    // server cannot share values with the caller.
    Value ask(const char* command, const Value& fields = Value::table())
    {
        server.receive(*guest, Value::list({command, fields.deepCopy()}));
        return latest;
    }
    void choose() { ask("b_system_choose_multi", {{"id", 5006302}, {"chosen_multi", 10}}); }
    // Sends the board along as the server has it, since a put that names another board is refused.
    Value put(const Value& yarn)
    {
        return ask("wool_swipe_put_yarn_spool",
                   {{"map", state()["map"]}, {"platform", state()["platform"]}, {"yarn", yarn}});
    }
    bool hasEndedRound() const { return latest.has("pass_level_reward") && state()["level"] == 1; }
    // Shares its values with the player, so that arrange() can write through it although both are
    // const.
    Value state() const { return guest->player->of("activity_data")["5006302"]; }
    void arrange(const char* fields) const
    {
        for (const auto& [name, value] : json::parse(fields).value.fields()) state().set(name, value);
    }
    // The colour that ends the most columns, where the last entry of a column is its loose end.
    // Among equals the smallest colour wins, because the map is sorted and the first maximum is
    // taken. At least one column must have yarn left, or there is no element to return.
    int commonestLooseEnd() const
    {
        std::map<int, int> ends;
        for (const Value& column : state()["map"].list())
            if (!column.empty()) ++ends[static_cast<int>(column[Value(column.length())].integer())];
        return std::ranges::max_element(ends, {}, [](const auto& end) { return end.second; })->first;
    }

    Value latest;
    GameServer server{Files::temporaryFolder("yarn"), 3};
    std::shared_ptr<Guest> guest;
};

TEST(YarnPuzzle, everyKnitUnravelsBySpoolsAloneInThePlannedMoves)
{
    constexpr int kRounds = 25;
    Knitter knitter;
    const TokenGame& game = *TokenGame::find(5006302);
    knitter.state().set("token", 1e6);
    double won = 0, planned = 0, catalogs = 0;
    // The choice after each round opens the next one; the constructor has made the first.
    for (int round = 0; round < kRounds; ++round, knitter.choose())
        for (double moves : game.rules.moves) {
            // A put costs the chosen multiplier, 10 tokens.
            planned += 10 * moves;
            do {
                won += knitter.put(knitter.commonestLooseEnd())["win"].number();
                ASSERT_EQ(knitter.latest["error"].text(), "");
                const Value& told = knitter.latest;
                ASSERT_FALSE(told.has("pass_level_reward") && told.has("catalog_piece"));
                // In a do loop, continue goes on to the condition below, so a level passed with
                // this move still ends the loop.
                if (!told.has("catalog_all_reward")) continue;
                ++catalogs;
                double set = told["catalog_set_reward"][told["catalog_piece"][1].toText()]["win"].number();
                EXPECT_GT(set, 0);
                // The win of the move has to include both the prize of the set that the piece
                // completed and that of the whole catalog.
                EXPECT_GE(told["win"].number(), set + told["catalog_all_reward"]["win"].number());
            } while (!knitter.latest["pass_level_reward"]);
        }
    // Exact, without a margin: spools alone must finish the knits in just the planned moves,
    // without one to spare or to add.
    EXPECT_EQ(1e6 - knitter.state()["token"].number(), planned);
    EXPECT_GT(catalogs, 0);
    EXPECT_EQ(knitter.state()["catalog_round"].number(), catalogs + 1);
    double worth = planned * game.tokenWorth() * Levels::oneDollarCoins(*knitter.guest->player);
    // The prizes give back about what the tokens were worth; they depend on chance, hence the wide
    // margin.
    EXPECT_NEAR(won / worth, 1, 0.25);
}

TEST(YarnPuzzle, carelessPlayNeverLeavesAKnitThatCannotBeFinished)
{
    Knitter knitter;
    // The seed is fixed, so that the same careless moves are repeated in each run.
    Random random(7);
    knitter.arrange(R"({"token": 1e6, "act_wild": 200})");
    int removed = 0;
    // The limit on moves turns a knit that cannot be finished into a failed check instead of an
    // endless loop.
    for (int move = 0; move < 5000 && !knitter.hasEndedRound(); ++move) {
        Value state = knitter.state();
        // Lists count from 1, so the bounds are 1 and the length.
        auto anyOf = [&](const char* list) { return Value(random.whole(1, state[list].length())); };
        if (random.chance(0.02))
            knitter.ask("wool_swipe_cut_row");
        else if (Knit(state).hasFreeSlot())
            knitter.put(state["total_color"][anyOf("total_color")]["color"]);
        else
            removed += !knitter.ask("wool_swipe_delete_yarn_spool", {{"index", anyOf("platform")}})["error"];
    }
    EXPECT_TRUE(knitter.hasEndedRound());
    EXPECT_GT(removed, 0);
}

TEST(YarnPuzzle, refusedMovesChangeNothing)
{
    const char *put = "wool_swipe_put_yarn_spool", *remove = "wool_swipe_delete_yarn_spool";
    const struct {
        // The state is laid over the common one below, and the fields over a request that matches
        // it. The multiplier is 10, so 9 tokens or 9 wilds fall just short. Colour 0 marks an
        // empty slot: removing slot 2 finds no spool there, slot 3 does not exist, and a platform
        // of one coloured slot is full.
        const char *state, *command, *fields, *error;
    } cases[] = {
        {"{}", put, R"({"yarn": 1, "map": [[1]]})", "board_changed"},
        {"{}", put, R"({"yarn": 0})", "no_such_spool"},
        {"{}", put, R"({"yarn": 1.5})", "no_such_spool"},
        {"{}", put, R"({"yarn": 2})", "no_such_spool"},
        {R"({"platform": [{"color": 2}]})", put, R"({"yarn": 1})", "platform_full"},
        {R"({"token": 9})", put, R"({"yarn": 1})", "no_tokens"},
        {"{}", remove, R"({"index": 2})", "no_such_spool"},
        {"{}", remove, R"({"index": 3})", "no_such_spool"},
        {R"({"act_wild": 9})", "wool_swipe_cut_row", "{}", "no_wild"},
        {R"({"confirm_flag": 1})", "wool_swipe_reset", "{}", "not_open"},
    };
    for (const auto& [state, command, fields, error] : cases) {
        Knitter knitter;
        knitter.arrange(R"({"practice": 0, "map": [[2, 1]], "platform": [{"color": 2}, {"color": 0}]})");
        knitter.arrange(state);
        // Both copies must be deep: before would otherwise change along with the state, and the
        // request's fields would be written into the server's board.
        Value before = knitter.state().deepCopy(), request = before.deepCopy();
        for (const auto& [name, value] : json::parse(fields).value.fields()) request.set(name, value);
        EXPECT_EQ(knitter.ask(command, request)["error"].text(), error) << state << fields;
        EXPECT_TRUE(knitter.state().sameAs(before)) << state << fields;
    }
}

struct YarnController : Events {
    static void give(const char* block)
    {
        Keeper::replace({{"activity_data.5006302", json::parse(block).value}});
    }
};

TEST_F(YarnController, redPointAsksForTheGuideTokensOrMoreWildsThanACutTakes)
{
    const struct {
        int guide;
        const char* block;
        // -99 asks for a point without a number, and 0 for none. Tokens suffice when they equal
        // the multiplier, but wilds must exceed it: 5 at a multiplier of 5 give nothing, 6 do.
        int point;
    } cases[] = {{1, "{}", -99},
                 {2, R"({"token": 5, "chosen_multi": 5})", -99},
                 {2, R"({"act_wild": 5, "chosen_multi": 5})", 0},
                 {2, R"({"act_wild": 6, "chosen_multi": 5})", -99}};
    for (const auto& [guide, block, point] : cases) {
        give(block);
        DataCenter::set("user.activity_guide.ws.s1", guide);
        EXPECT_EQ(WoolSwipeController::getInstance().getRedPointCnt(), point) << block;
    }
}

TEST_F(YarnController, aPieceIsNewUntilShownAndAgainInTheNextRun)
{
    auto& game = WoolSwipeController::getInstance();
    give(R"({"end_ts": 100, "catalog": [[1], [1, 0]]})");
    game.markSeeCandy(2);
    // The count of the marked piece grows from 1 to 2, which must not make it new again. Only
    // another end_ts does that, as it belongs to another run.
    give(R"({"end_ts": 100, "catalog": [[1], [2, 0]]})");
    EXPECT_TRUE(game.isUnSeeCandy(1));
    EXPECT_FALSE(game.isUnSeeCandy(2));
    give(R"({"end_ts": 200, "catalog": [[1], [2, 0]]})");
    EXPECT_TRUE(game.isUnSeeCandy(2));
}

} // namespace
