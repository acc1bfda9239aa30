/*
 * Checks how a move's reply is completed from the states before and after it, so that it names the
 * prizes it has paid. Each case is a row of JSON texts: the reply, both states and what should
 * come out. spellOut() changes the reply in place, and the GameFacts tell it how the game at hand
 * lists its prizes. The first test counts the entries added, the second compares the whole text.
 */
#include "src/Systems/Activity/MiniGame/MoveNews.h"

#include "engine/core/Json.h"

#include <gtest/gtest.h>

namespace {

TEST(MoveNews, aReplyNamesTheLevelsAndSetsThatItHasPaid)
{
    // Both states of a case start with these prizes. The third level entry is the grand prize, as
    // the facts below say listsGrandPrize, so it is named apart and not counted as a level.
    const std::string kPrizes = R"("pass_level_reward": [{"coins": 1}, {"coins": 2}, {"coins": 9}],
                                   "catalog_set": [{"coins": 3}, {"coins": 4}], "catalog_grand": {"coins": 5}, )";
    const struct {
        const char *reply, *before, *now;
        size_t levels, sets;
        bool isGrand, isCatalog;
    } cases[] = {
        {R"({"win": 1})", R"("cur_level": 1)", R"("cur_level": 2)", 1, 0, false, false},
        {R"({"win": 1})", R"("level": 0)", R"("cur_level": 2)", 1, 0, false, false},
        {R"({"delta_chips": 1})", R"("cur_level": 1)", R"("cur_level": 2)", 1, 0, false, false},
        {R"({"win": 1})", R"("cur_level": 1)", R"("cur_level": 1)", 0, 0, false, false},
        {"{}", R"("cur_level": 1)", R"("cur_level": 2)", 0, 0, false, false}, // an older state
        {R"({"win": 1})", R"("cur_level": 2)", R"("cur_level": 1)", 1, 0, true, false},
        // All at once, up to the next round.
        {R"({"win": 1})", R"("cur_level": 1)", R"("cur_level": 1, "confirm_flag": 1)", 2, 0, true, false},
        {R"({"win": 1})", R"("catalog": [[1, 0], [0, 0]])", R"("catalog": [[1, 1], [0, 0]])", 0, 1, false,
         false},
        // The last piece of all, after which the catalogue is empty.
        {R"({"win": 1})", R"("catalog": [[1, 1], [1, 0]])", R"("catalog": [[0, 0], [0, 0]])", 0, 1, false,
         true},
    };
    // The trace prints the texts of a failing row, which the bare counts wouldn't reveal.
    for (const auto& [reply, before, now, levels, sets, isGrand, isCatalog] : cases) {
        SCOPED_TRACE(std::string(reply) + before + now);
        // The shared prizes end in a comma, so each case's own fields can follow directly inside
        // one object.
        auto state = [&kPrizes](const char* own) { return json::parse("{" + kPrizes + own + "}").value; };
        Value told = json::parse(reply).value;
        MoveNews::spellOut({.id = 1, .listsGrandPrize = true}, told, state(before), state(now));
        EXPECT_EQ(told["pass_level_reward"].length(), levels);
        EXPECT_EQ(told["catalog_set_reward"].length(), sets);
        EXPECT_EQ(told.has("grand_reward"), isGrand);
        EXPECT_EQ(told.has("catalog_grand_reward"), isCatalog);
    }
}

TEST(MoveNews, aReplySaysWhatGamesTellInWaysOfTheirOwn)
{
    // In the first row the levels' list has just two entries and the grand prize stands apart, so
    // finishing level 2 names the 9 coins in pass_level_reward and not the 2 of that level. In the
    // second there are no levels at all, and confirm_flag alone tells that the grand prize was
    // paid.
    const struct {
        GameFacts game;
        const char *reply, *before, *now, *spelledOut;
    } cases[] = {
        // The grand prize stands beside the levels' prizes, or alone.
        {{},
         R"({"win":1})",
         R"({"cur_level":2,"pass_level_reward":[{"coins":1},{"coins":2}],"grand_reward":{"coins":9}})",
         R"({"cur_level":1})",
         R"({"win":1,"pass_level_reward":[{"coins":9}]})"},
        {{.listsGrandPrize = true},
         R"({"win":1})",
         R"({"grand_reward":{"coins":9}})",
         R"({"confirm_flag":1})",
         R"({"win":1,"grand_reward":{"coins":9}})"},
        // Who names sets and levels may still be silent about the whole catalogue.
        {{.namesPrizes = true},
         R"({"win":1})",
         R"({"catalog":[[1,0]],"catalog_set":[{"coins":2}],"catalog_grand":{"coins":5}})",
         R"({"catalog":[[0,0]]})",
         R"({"win":1,"catalog_grand_reward":{"coins":5}})"},
        {{.namesPrizes = true}, // the set's coins are counted from here
         R"({"delta_chips":5,"catalog_set_reward":{"1":{"win":2}}})",
         R"({"catalog":[[1,0]],"catalog_grand":{"coins":5}})",
         R"({"catalog":[[0,0]]})",
         R"({"delta_chips":5,"catalog_set_reward":{"1":{"win":2}},"catalog_grand_reward":{"coins":5}})"},
        {{.namesPrizes = true},
         R"({"win":1,"catalog_all_reward":{"win":5}})",
         R"({"catalog":[[1,0]],"catalog_grand":{"coins":5}})",
         R"({"catalog":[[0,0]]})",
         R"({"win":1,"catalog_all_reward":{"win":5}})"},
        // The ladder's tokens fly by themselves.
        {{.id = 7, .spins = "moon"},
         R"({"delta_moon_progress":0.5,"challenge_res":{"7_token":5}})",
         R"({"token":10})",
         R"({"token":33})",
         R"({"delta_moon_progress":0.5,"challenge_res":{"7_token":5},"delta_moon_token":18})"},
        {{.pass = 8},
         R"({"delta_pass":2,"finds":[{"pass":2}],"activity_data":{"9":{"pass":1}}})",
         "{}",
         "{}",
         R"({"delta_pass":2,"finds":[{"pass":2,"pass_id":8}],"activity_data":{"9":{"pass":1}},"pass_id":8})"},
    };
    for (const auto& [game, reply, before, now, spelledOut] : cases) {
        Value told = json::parse(reply).value;
        MoveNews::spellOut(game, told, json::parse(before).value, json::parse(now).value);
        // Written text is compared, so the order of keys counts as well: added ones come after
        // those the reply had.
        EXPECT_EQ(json::write(told), spelledOut);
    }
}

} // namespace
