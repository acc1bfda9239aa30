/*
 * Plays the block puzzle through the game's commands and compares the replies and the player's
 * state with what the rules promise. One test plays whole rounds with a simple greedy player and
 * measures the tokens spent and coins won; the others mostly choose a round, lay out a board by
 * hand, send a move or two and look at the state. The turning of blocks is tested on BlockBoard
 * alone, without a player. Rows, columns, blocks and the lists in the state count from 1.
 */
#include "engine/core/Json.h"
#include "rules/BlockBlast/BlockBoard.h"
#include "tests/games/Gamer.h"

#include <gtest/gtest.h>

#include <numeric>
#include <set>

namespace {

constexpr int kBlockGame = 50081;

Value askBlocks(Gamer& gamer, const std::string& move, const Value& fields = Value::table())
{
    // The joined name is a temporary string, which lives until the whole call is over, so its
    // pointer stays good while ask runs.
    return gamer.ask(("block_blast_" + move).c_str(), fields);
}

Value putAt(int index, int row, int column)
{
    return {{"index", index}, {"pos", Value::list({row, column})}};
}

/// The more lines burst and the fewer corners the blocks on the board have, the better.
double promiseOf(BlockBoard board)
{
    // The board is a copy, so bursting its lines here leaves the caller's untouched. The loops
    // below then see only what remains after the burst.
    double promise = 10 * board.clearLines().lines;
    // Starting at 0 compares the border with the first row and column too, and going up to kSide
    // compares the last ones with the border behind them.
    for (int row = 0; row <= BlockBoard::kSide; ++row)
        for (int column = 0; column <= BlockBoard::kSide; ++column) {
            // Places outside the board count as filled, so a block that hugs the wall costs less
            // than one in the open. An empty board of eight by eight has 32 sides between free
            // cells and the wall, and so a promise of -32.
            auto isFilled = [&](int down, int right) {
                int r = row + down, c = column + right;
                return r < 1 || c < 1 || r > BlockBoard::kSide || c > BlockBoard::kSide ||
                       board.at({r, c}) != BlockBoard::Free;
            };
            promise -= isFilled(0, 0) != isFilled(0, 1);
            promise -= isFilled(0, 0) != isFilled(1, 0);
        }
    return promise;
}

// Sends exactly one move and returns its reply. The order matters: a failed board must be reset
// and a passed level collected before a block is tried. Of the possible places it looks one move
// ahead only, and it turns to an item when no offered block fits anywhere.
Value playBlocksSensibly(Gamer& gamer)
{
    Value state = gamer.state(), blocks = state["block_list"], best;
    if (state["failed_flag"] == 1) return askBlocks(gamer, "is_reset", {{"reset", 1}});
    if (state["level"].integer() > state["cur_level"].integer()) return askBlocks(gamer, "collect_pass");
    BlockBoard board(state["hole"]);
    // Lower than any promise a board can have, so the first place that fits is taken. Among equal
    // promises the earliest stays.
    double most = -1e9;
    for (int index = 1; index <= BlockBoard::kOffered; ++index)
        for (int row = 1; row <= BlockBoard::kSide; ++row)
            for (int column = 1; column <= BlockBoard::kSide; ++column) {
                if (!board.fits(blocks[index], {row, column})) continue;
                BlockBoard next = board;
                next.put(blocks[index], {row, column});
                double promise = promiseOf(next);
                if (promise <= most) continue;
                most = promise;
                best = putAt(index, row, column);
            }
    if (best) return askBlocks(gamer, "add_block", best);
    // The magnet goes first if there is one. With neither item left the second request is refused,
    // and the error ends the caller's test.
    if (state["act_wild_2"].number() > 0) return askBlocks(gamer, "use_wild", {{"wild", 2}, {"way", "down"}});
    return askBlocks(gamer, "use_wild", {{"wild", 1}});
}

/// A board with these rows at its top: "#" is filled, "j" a jewel, "f" a fan.
void layBlocks(Gamer& gamer, const std::vector<std::string>& rows, const char* fields)
{
    // Starts from an empty board, so rows and cells that the caller leaves out are free. The place
    // of a letter in ".#jfm" is the number of its cell, 0 for "." up to 4 for "m", so the letters
    // must keep the order of BlockBoard::Cell.
    BlockBoard board{Value()};
    for (int row = 0; row < std::ssize(rows); ++row)
        for (int column = 0; column < std::ssize(rows[row]); ++column)
            board.at({row + 1, column + 1}) =
                static_cast<BlockBoard::Cell>(std::string(".#jfm").find(rows[row][column]));
    gamer.state().set("hole", board.toValue());
    // These come after the board, so a field named "hole" would replace it.
    for (const auto& [name, value] : json::parse(fields).value.fields()) gamer.state().set(name, value);
}

TEST(BlockBlast, roundsTakeTheBlocksThatTheirPrizesAssume)
{
    constexpr int kRounds = 12;
    Gamer gamer(kBlockGame);
    const TokenGame& game = *TokenGame::find(kBlockGame);
    gamer.state().set("token", 1e6);
    double won = 0; // without the coins of card sets that the packs complete
    int boards = 0;
    for (int round = 0; round < kRounds; ++round) {
        gamer.choose(5);
        do {
            // Looked at before the move, because the next move resets the failed board.
            boards += gamer.state()["failed_flag"] == 1;
            won += playBlocksSensibly(gamer)["win"].number();
            ASSERT_EQ(gamer.latest["error"].text(), "");
        } while (gamer.state()["confirm_flag"] == 0);
    }
    // The moves of the rules are for one token each, and choosing 5 makes a block cost five, so 12
    // rounds should take 60 times their sum.
    double planned = 5 * kRounds * std::accumulate(game.rules.moves.begin(), game.rules.moves.end(), 0.0);
    double worth = planned * game.tokenWorth() * Levels::oneDollarCoins(gamer.player());
    // Tokens spent and coins won are measured apart, each within 15 percent: a board that is too
    // easy would show in the first even if the prizes made up for it.
    EXPECT_NEAR((1e6 - gamer.state()["token"].number()) / planned, 1, 0.15);
    EXPECT_NEAR(won / worth, 1, 0.15);
    EXPECT_LT(boards, 2 * kRounds);
}

TEST(BlockBlast, aFullRowAndColumnBurstTogetherWithWhatTheyHold)
{
    Gamer gamer(kBlockGame);
    gamer.choose(1);
    layBlocks(
        gamer,
        {"######.j", "......f#", "......##", "......##", "......##", "......##", "......##", "......##"},
        R"({"token": 5, "act_wild": 0, "score": 0, "pass_score": 35, "block_list": [{"type": 11}, {"type": 12}, {"type": 41}]})");
    // Changes the laid board: column 7 is now free in rows 1 and 2 and has its fan in row 3. Block
    // 2 at row 1, column 7 fills both gaps, which completes row 1 and columns 7 and 8 at once.
    gamer.state()["hole"][1].set(7, 0);
    gamer.state()["hole"][2].set(7, 0);
    gamer.state()["hole"][3].set(7, BlockBoard::Fan);
    Value reply = askBlocks(gamer, "add_block", putAt(2, 1, 7));
    EXPECT_TRUE(reply.has("catalog_piece"));
    EXPECT_GT(reply["win"].number(), 0);
    // The burst fan becomes an item, and the burst jewel gave the catalog piece above.
    EXPECT_EQ(gamer.state()["act_wild"], 1);
    EXPECT_EQ(gamer.state()["token"], 4);
    EXPECT_EQ(gamer.state()["level"], 3); // 127 points
    EXPECT_TRUE(gamer.state()["hole"].sameAs(BlockBoard(Value()).toValue()));
    EXPECT_EQ(gamer.state()["block_list"].length(), 3);
    EXPECT_EQ(gamer.state()["best_score"], 92); // with the row and both columns

    // One request collects both levels that were passed: cur_level goes from 1 to 3, and the first
    // two of the 15 flags are set.
    askBlocks(gamer, "collect_pass");
    EXPECT_EQ(gamer.state()["cur_level"], 3);
    EXPECT_TRUE(gamer.state()["collect_flag"].sameAs(json::parse("[1, 1, 0,0,0,0,0,0,0,0,0,0,0,0,0]").value));
}

TEST(BlockBlast, theMagnetPullsAllBlocksToOneSideAndBurstsWhatItFills)
{
    Gamer gamer(kBlockGame);
    gamer.choose(1);
    // No two of these pieces share a column, and together they cover all eight. Pulled down they
    // make one full bottom row, which bursts, gives its fan and leaves the board empty.
    layBlocks(gamer, {"####....", "....##..", "......f#"}, R"({"act_wild": 0, "act_wild_2": 1})");
    askBlocks(gamer, "use_wild", {{"wild", 2}, {"way", "down"}});
    EXPECT_EQ(gamer.state()["act_wild"], 1);
    EXPECT_EQ(gamer.state()["act_wild_2"], 0);
    EXPECT_TRUE(gamer.state()["hole"].sameAs(BlockBoard(Value()).toValue()));
}

TEST(BlockBlast, aQuarterTurnChangesAllBlocksButTwo)
{
    std::set<int> unchanged;
    for (const auto& [type, rows, weight] : BlockBoard::kShapes) {
        // One turn here and three below make a full circle, which must lead back to the same type.
        // The tens of a type name its family, so a turn changes the last digit only.
        int turned = BlockBoard::turned(type), back = turned;
        for (int i = 0; i < 3; ++i) back = BlockBoard::turned(back);
        EXPECT_EQ(back, type);
        EXPECT_EQ(turned / 10, type / 10);
        EXPECT_EQ(BlockBoard::cellsOf(turned).size(), BlockBoard::cellsOf(type).size());
        if (turned == type) unchanged.insert(type);
    }
    EXPECT_EQ(unchanged, (std::set{23, 41}));

    // An item is tied to one cell of its block, so a turn has to move its number along with the
    // type.
    Value block{{"type", 51}, {"item", BlockBoard::Jewel}, {"at", 1}}; // at the top, then on the right
    BlockBoard::turn(block);
    EXPECT_EQ(block["type"], 52);
    EXPECT_EQ(block["at"], 3);
}

TEST(BlockBlast, aFullBoardEndsOnlyWhenNothingCanHelpAndANewChallengeMayKeepIt)
{
    // A chequered board whose only free neighbours are at the end of the last rows. Block 11 at
    // row 8, column 5 takes columns 5 and 6 there, which completes no line and leaves single free
    // cells.
    const std::vector<std::string> kFull = {"#.#.#.#.", ".#.#.#.#", "#.#.#.#.", ".#.#.#.#",
                                            "#.#.#.#.", ".#.#.#.#", "#.#.#.#.", ".#.#..##"};
    for (int fans : {0, 1}) {
        Gamer gamer(kBlockGame);
        gamer.choose(1);
        // A fixed seed, so that each run draws the same blocks.
        gamer.server.random() = Random(1);
        layBlocks(
            gamer, kFull,
            R"({"act_wild_2": 0, "pass_score": 9, "block_list": [{"type": 41}, {"type": 42}, {"type": 11}]})");
        gamer.state().set("act_wild", fans);
        EXPECT_EQ(askBlocks(gamer, "is_reset", {{"reset", 1}})["error"].text(), "board_in_play");
        askBlocks(gamer, "add_block", putAt(3, 8, 5));
        // A newly drawn block may still fit into a single cell. Then the board is not stuck, and
        // there is nothing to check.
        if (!BlockBoard(gamer.state()["hole"]).isStuck(gamer.state()["block_list"])) continue;
        // With a fan in hand the stuck board has not failed, but the player may give it up all the
        // same.
        EXPECT_EQ(gamer.state()["failed_flag"], 1 - fans);
        EXPECT_EQ(askBlocks(gamer, "is_reset", {{"reset", 1}})["error"].text(), "");
        EXPECT_EQ(gamer.state()["score"], 0);
    }

    Gamer gamer(kBlockGame);
    gamer.choose(1);
    // Level 16 lies one beyond the last of 15, so collecting ends the round. The next round begins
    // at level 1 and asks whether to keep the old board: 0 keeps its blocks and score, 1 clears
    // it.
    layBlocks(gamer, kFull, R"({"token": 9, "cur_level": 15, "level": 16, "score": 50, "pass_score": 5000})");
    askBlocks(gamer, "collect_pass");
    EXPECT_TRUE(gamer.hasEndedRound());
    gamer.choose(2);
    EXPECT_EQ(gamer.state()["level"], 1);
    EXPECT_EQ(askBlocks(gamer, "is_reset", {{"reset", 0}})["error"].text(), "");
    EXPECT_EQ(gamer.state()["score"], 50);
    EXPECT_EQ(gamer.state()["hole"][1][1], BlockBoard::Filled);
    askBlocks(gamer, "is_reset", {{"reset", 1}});
    EXPECT_EQ(gamer.state()["hole"][1][1], BlockBoard::Free);
}

TEST(BlockBlast, prizesThatWaitGoToTheInbox)
{
    Gamer gamer(kBlockGame);
    gamer.choose(5);
    layBlocks(gamer, {}, R"({"token": 0, "cur_level": 2, "level": 4})");
    // With cur_level 2 and level 4, levels 2 and 3 are passed but not collected, while level 4 is
    // still being played and owes nothing.
    double due = gamer.state()["pass_level_reward"][2]["coins"].number() +
                 gamer.state()["pass_level_reward"][3]["coins"].number();
    Clock::advance(61);
    gamer.ask("login", {{"uuid", "phone"}});
    EXPECT_EQ(gamer.player().of("inbox_expired_prize")["50081"]["prize"]["coins"], due);
}

TEST(BlockBlast, refusedMovesChangeNothing)
{
    // Each row gives changes to the state laid below, a move with its fields, and the error
    // expected. The huge position checks that numbers beyond any integer are refused like other
    // places off the board.
    const struct {
        const char *state, *move, *fields, *error;
    } cases[] = {
        {"{}", "add_block", "{}", "no_such_block"},
        {"{}", "add_block", R"({"index": 4, "pos": [1, 1]})", "no_such_block"},
        {"{}", "add_block", R"({"index": 1})", "no_room"},
        {"{}", "add_block", R"({"index": 1, "pos": [8, 1]})", "no_room"},
        {"{}", "add_block", R"({"index": 1, "pos": [1e30, -1e30]})", "no_room"},
        {R"({"hole": [[1]]})", "add_block", R"({"index": 1, "pos": [1, 1]})", "no_room"},
        {R"({"token": 0})", "add_block", R"({"index": 1, "pos": [1, 1]})", "no_tokens"},
        {R"({"confirm_flag": 1})", "add_block", R"({"index": 1, "pos": [1, 1]})", "no_tokens"},
        {R"({"act_wild": 0})", "use_wild", R"({"wild": 1})", "no_item"},
        {"{}", "use_wild", R"({"wild": 3})", "no_such_item"},
        {"{}", "use_wild", R"({"wild": 2, "way": "out"})", "no_such_way"},
        {R"({"pass_score": 9})", "is_reset", R"({"reset": 0})", "board_in_play"},
        {"{}", "collect_pass", "{}", "not_reached"},
    };
    for (const auto& [state, move, fields, error] : cases) {
        Gamer gamer(kBlockGame);
        gamer.choose(1);
        layBlocks(gamer, {}, R"({"token": 9, "block_list": [{"type": 41}, {"type": 11}, {"type": 11}]})");
        for (const auto& [name, value] : json::parse(state).value.fields()) gamer.state().set(name, value);
        // A deep copy, since a shared one would change along with the state and the comparison
        // would prove nothing.
        Value before = gamer.state().deepCopy();
        EXPECT_EQ(askBlocks(gamer, move, json::parse(fields).value)["error"].text(), error) << move << fields;
        EXPECT_TRUE(gamer.state().sameAs(before)) << move << fields;
    }
}

} // namespace
