/*
 * Tests the server's rules of the card album without a client: cards are handed straight to an
 * Album, and its reply and block are read back. Progress lives in the player and time in now, and
 * a fresh Album is built over both for each call, so a test travels through the seasons just by
 * changing now between calls.
 */
#include "server/Days.h"
#include "server/commands/Collection/Album.h"

#include <gtest/gtest.h>

namespace {

struct AlbumRules : testing::Test {
    AlbumRules() { player.level = 2; }
    Value receive(CardInfo card)
    {
        Value reply = Value::table();
        album().receive(card, reply);
        return reply;
    }
    Album album() { return {player, now}; }

    Player player;
    int64_t now = CollectionConfig::seasonStart(10) + 10 * Days::kSeconds;
};

TEST_F(AlbumRules, theAlbumOnlyGrowsAndItsCountdownNeverEnds)
{
    receive({2, 3});
    size_t sets = 0;
    // Five-day steps cover almost sixteen years; the card received before the loop must keep its
    // one copy through all of it.
    for (now = 1'600'000'000; now < 2'100'000'000; now += 5 * Days::kSeconds) {
        Value block = album().block();
        ASSERT_GE(block["album"].count(), sets) << now;
        sets = block["album"].count();
        ASSERT_LE(static_cast<int>(sets) * 8,
                  CollectionConfig::cardsOfSeason(static_cast<int>(block["season_num"].integer())));
        ASSERT_GT(block["next_season_ts"].integer(), now);
        ASSERT_EQ(block.at("album.102.3").number(), 1);
        for (const auto& [id, opening] : block["open_info"].fields())
            if (now >= CollectionConfig::seasonStart(11)) {
                // From season 11 on, the announced opening time and the album have to agree: a set
                // is there exactly when its time has come.
                ASSERT_EQ(block["album"].has(id), opening[1].integer() <= now) << now;
            }
    }
    EXPECT_EQ(sets, 198u);
    EXPECT_EQ(album().block()["season_num"].number(), 14);
}

TEST_F(AlbumRules, duplicatesBecomeGiftsAndLaterStorePoints)
{
    EXPECT_EQ(receive({1, 7})["delta_extra_points"].number(), 0);
    // The first copy gives no points, the three after it give 5 each. The album then holds 3
    // copies and exc_count is 1, since the third duplicate is past what it keeps.
    for (bool isOverflow : {false, false, true}) {
        Value reply = receive({1, 7});
        EXPECT_EQ(reply["delta_extra_points"].number(), 5);
        EXPECT_EQ(reply["is_overflow"].boolean(), isOverflow);
    }
    Value block = album().block();
    EXPECT_EQ(block.at("album.101.7").number(), 3);
    EXPECT_EQ(block["collect_count"].number(), 1);
    EXPECT_EQ(block["exc_count"].number(), 1);
    EXPECT_EQ(block["exc_points"].number(), 5);
    EXPECT_EQ(block["exc_target"].number(), 20);
    EXPECT_TRUE(block["point_store"].empty());

    now = CollectionConfig::seasonStart(11);
    receive({1, 7});
    block = album().block();
    EXPECT_EQ(block["store_points"].number(), 5 + 20 + 5);
    EXPECT_EQ(block["exc_count"].number(), 0);
    EXPECT_FALSE(block["point_store"].empty());
}

TEST_F(AlbumRules, packsFillTheWholeAlbumAndEachSetAndRoundPaysOnce)
{
    now = CollectionConfig::seasonStart(20); // its first week: the task pays half as much again
    Random random(5);
    double before = player.coins, told = 0;
    double shown = album().block()["wt_multi"].number() * 1'500'000; // the client's coins for a dollar
    int packs = 0;
    for (; album().record["collect_count"].number() < 1584; ++packs) {
        ASSERT_LT(packs, 8000);
        CardInfo card = album().draw(packs % 5 ? PackKind::Normal : PackKind::Golden, random);
        ASSERT_LE(card.set_idx, album().unlockedSets());
        ASSERT_TRUE(packs % 5 || card.isGolden());
        Value reply = receive(card);
        // exists() counts as 0 or 1, so the set's cash is added only for a card that completes a
        // set.
        told += reply["card_set_win"].exists() * CollectionConfig::kSetCash * shown +
                reply.at("card_system.card_task_win.win").number();
    }
    EXPECT_NEAR(player.coins - before, told, 1);
    // 198 sets at 20 dollars are 3960, and the three rounds bring 1.5 * 95 = 142.5: together
    // 4102.5 dollars in the client's coins.
    EXPECT_NEAR(told, (198 * 20 + 1.5 * (10 + 25 + 60)) * shown, 1);
}

TEST_F(AlbumRules, mostPlayersCompleteASetWithinThirtyPacks)
{
    Random random(1);
    int lucky = 0;
    for (int trial = 0; trial < 40; ++trial) {
        // The player starts anew in each trial but the random numbers run on, so the forty trials
        // differ.
        player = {};
        player.level = 2;
        bool hasSet = false;
        for (int pack = 1; pack <= 30; ++pack)
            hasSet |=
                receive(album().draw(pack % 10 ? PackKind::Normal : PackKind::Golden, random))["card_set_win"]
                    .exists();
        lucky += hasSet;
    }
    EXPECT_GT(lucky, 20);
}

TEST_F(AlbumRules, theTaskRenewsAfterTheLastSeasonAndAsksOnlyForCardsThatAreMissing)
{
    now = CollectionConfig::seasonStart(15) + 10 * Days::kSeconds;
    // Leaves out numbers 0 and 1, which are the cards {1, 1} and {1, 2}; number 1583 is {198, 8}.
    // That is why the renewed task can ask for no more than two.
    for (int card = 2; card < 1584; ++card) album().setCopies({card / 8 + 1, card % 8 + 1}, 1);
    now += CollectionConfig::kSeasonLength;
    Value task = album().block()["task_info"];
    EXPECT_EQ(task["normal_target"].number(), 2);
    EXPECT_EQ(task["gold_target"].number(), 0);
    EXPECT_FALSE(receive({1, 1})["card_system"]);
    EXPECT_EQ(receive({1, 2}).at("card_system.card_task_win.win").number(),
              10 * album().block()["wt_multi"].number() * 1'500'000);
    EXPECT_EQ(album().block().at("task_info.mission_round").number(), -1);
}

TEST_F(AlbumRules, theTasksLastRoundBringsTheFrameThatItOffers)
{
    Value offered, won;
    for (int card = 0; card < 800 && !won; ++card) {
        // Read before the card is received, since the winning card moves the task past the round
        // that made the offer.
        offered = album().block().at("task_info.prize.frame");
        Value reply = receive({card / 8 + 1, card % 8 + 1});
        album().tell(reply);
        won = reply.at("card_system.card_task_win.frame");
        EXPECT_EQ(reply["frame_list"].placeOf(offered) > 0, won.exists());
    }
    EXPECT_GT(won.integer(), 0);
    EXPECT_EQ(won.integer(), offered.integer());
    EXPECT_EQ(album().block().at("task_info.mission_round").number(), -1);
}

} // namespace
