/*
 * Checks how a leaderboard is divided into bands, how a placing is spelled and how a long name is
 * shortened. The functions are called with plain values, so no dialog is opened.
 */
#include "src/Systems/Activity/BaseCommonBActivityPass/BaseRankDialog.h"
#include "src/Systems/Activity/BaseCommonBActivityPass/BaseRankRewardsDialog.h"
#include "src/Systems/Activity/BaseCommonBActivityPass/RankItem.h"

#include <gtest/gtest.h>

TEST(Leaderboard, HeadersOpenTheBandsThatHaveAPlayer)
{
    struct Case {
        int players;
        Value placing;
        std::vector<int> headers; // their rows, from 0
        size_t rows;
    };
    // Row 0 heads place 1 and row 2 heads places 2 to 5, so five players and two headers fill 7
    // rows. A player without a placing adds a header at row 7 and one row below it, which makes 9.
    // An empty board with a placing of 250 gives a header and nothing under it.
    const Case cases[] = {
        {100, 37, {0, 2, 7, 13, 29, 55}, 106}, {5, 3, {0, 2}, 7}, {5, {}, {0, 2, 7}, 9}, {0, 250, {0}, 1}};
    for (const Case& each : cases) {
        Value board = Value::table();
        for (int place = 1; place <= each.players; ++place)
            board.add({{"nick_name", "Ada"}, {"placing", place}});
        auto rows = BaseRankDialog::withBands(
            {{"rank_info", {{"leader_board", board}, {"focus", {{"placing", each.placing}}}}}});
        std::vector<int> headers;
        for (int row = 0; row < std::ssize(rows); ++row)
            if (rows[row].has("segmentation_placing")) headers.push_back(row);
        EXPECT_EQ(headers, each.headers) << each.players;
        EXPECT_EQ(rows.size(), each.rows) << each.players;
    }
}

TEST(Leaderboard, PlacesAreEnglishOrdinals)
{
    for (std::string ordinal :
         {"1st", "2nd", "3rd", "4th", "11th", "12th", "13th", "21st", "23rd", "100th", "101st", "111th"})
        EXPECT_EQ(BaseRankRewardsDialog::placeOf({{"pass_rank_place", std::stoi(ordinal)}}),
                  ordinal + " place");
    EXPECT_EQ(BaseRankRewardsDialog::placeOf({}), "99th place");
}

TEST(Leaderboard, ALongNameIsCutBetweenCharacters)
{
    EXPECT_EQ(RankItem::getSimpleName("0123456789"), "0123456789");
    EXPECT_EQ(RankItem::getSimpleName("0123456789a"), "0123456789...");
    // The last character takes two bytes in UTF-8, so the text has 11 and a cut at 10 would split
    // it; the cut moves back to 9.
    EXPECT_EQ(RankItem::getSimpleName("012345678\u00e9"), "012345678...");
}
