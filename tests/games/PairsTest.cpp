/*
 * Sets two editions of a card matching game side by side and checks what each remembers between
 * moves and runs. The fixture writes the same state for both; the tests then change single fields
 * or the tables saved on the device and ask the controllers what is new, pending or to be shown.
 * Both controllers are single shared instances, so the fixture writes their states anew for every
 * test.
 */
#include "engine/core/Json.h"
#include "src/Model/DataCenter.h"
#include "src/Model/libMM.h"
#include "src/Systems/Activity/Activities/ValentineDayMiniGame2025/ValentineDayMiniGameControl.h"
#include "src/Systems/Activity/Activities/ValentineDayMiniGames/ValentineDayMiniGamesControl.h"
#include "tests/activity/Events.h"

#include <gtest/gtest.h>

namespace {

struct MatchingPairs : Events {
    static Value read(const char* text) { return json::parse(text).value; }

    MatchingPairs()
    {
        for (const char* path : {"user.activity_data.5006002", "user.activity_data.5003102"})
            DataCenter::set(path, read(R"({"end_ts": 50, "map": [[[2, 0], [3, 0]], [[2, 0], [3, 0]]]})"));
    }

    ValentineDayMiniGameControl& newer = ValentineDayMiniGameControl::getInstance();
    ValentineDayMiniGamesControl& earlier = ValentineDayMiniGamesControl::getInstance();
};

TEST_F(MatchingPairs, onlyTheNewerEditionKeepsALonePickThatItHasSent)
{
    const std::pair<PairsGameController*, const char*> cases[] = {{&newer, "[[[2, 1]]]"}, {&earlier, "[]"}};
    for (const auto& [game, left] : cases) {
        // The first pick waits for a partner, the second completes a pair of picks even though the
        // cards differ, and the third is alone again.
        EXPECT_FALSE(game->addPairCache(read("[1, 1]")));
        EXPECT_TRUE(game->addPairCache(read("[1, 2]")));
        EXPECT_FALSE(game->addPairCache(read("[2, 1]")));
        game->sendLeftPicks();
        EXPECT_TRUE(game->getMatchingListCache().sameAs(read(left))) << left;
        // Three picks make two plays: the pair is one, the lone pick another.
        EXPECT_EQ(game->getTable().plays, 2);
        // Answers the request before the next edition has its turn.
        hear("matching_loves_matching", {{"win", 0}});
    }
}

TEST_F(MatchingPairs, picksOfAnEarlierRunAreNeverSent)
{
    newer.addPairCache(read("[1, 1]"));
    // Another end time means another run. The old pick is then dropped and not just held back: it
    // stays gone when the end time returns to 50.
    newer.state().set("end_ts", 60);
    newer.sendLeftPicks();
    play({"step 0.1", "expect unsent matching_loves_matching"});
    newer.state().set("end_ts", 50);
    EXPECT_TRUE(newer.getMatchingListCache().empty());
}

TEST_F(MatchingPairs, nothingIsNewWhenAnotherAlbumHasBegun)
{
    libMM::setTableForKey("5006002_catalog", read("[1, 0, 1]"));
    newer.state().set("catalog", read("[2, 0, 1]"));
    // Only the first place grew since it was last seen, from 1 to 2, and places count from 1.
    EXPECT_EQ(newer.getNewLoveNotesCatalog(), std::vector{1});
    // The first place fell to 0, which can only be a new album. So the 1 at the second place isn't
    // reported, and the saved table is replaced.
    newer.state().set("catalog", read("[0, 1, 1]"));
    EXPECT_TRUE(newer.getNewLoveNotesCatalog().empty());
    EXPECT_TRUE(libMM::getTableForKey("5006002_catalog").sameAs(read("[0, 1, 1]")));
}

TEST_F(MatchingPairs, theCardsKeepTheirBacksUntilTheyAreClearedToo)
{
    newer.state().set("catalog_round", 3);
    EXPECT_EQ(newer.getGameCardIndex(), 3);
    // Clearing the round alone leaves the index at 3. Only after clearCardIndex() does round 4
    // take effect, and it comes out as 1.
    newer.state().set("catalog_round", 4);
    newer.clearCardCatalogRound();
    EXPECT_EQ(newer.getGameCardIndex(), 3);
    newer.clearCardIndex();
    EXPECT_EQ(newer.getGameCardIndex(), 1);
}

// The first number is one less than the first changed place, the last is the last changed place
// itself: a change at place 2 gives 1 and 2. With no change, first stays above last, 98 and 0.
// With isWillDone the list found has already been emptied, so the places not yet seen count: 11
// and 12 give 10 and 12, although the seen list has only 11 entries.
TEST_F(MatchingPairs, changedKeepsakesLieBetweenTheFirstAndLastPlace)
{
    const struct {
        const char *found, *seen;
        bool isWillDone;
        int first, last;
    } cases[] = {{"[1, 1, 0]", "[1, 0, 0]", false, 1, 2},
                 {"[1, 0, 0]", "[1, 0, 0]", false, 98, 0},
                 {"[0, 0, 0]", "[1, 1, 1, 1, 1, 1, 1, 1, 1, 1, 0]", true, 10, 12}};
    for (const auto& [found, seen, isWillDone, first, last] : cases) {
        earlier.state().set("illustrated_list", read(found));
        libMM::setTableForKey("5003102_illustrated_list", read(seen));
        auto changes = earlier.getPlayCollectToolIdList(isWillDone);
        EXPECT_EQ(std::pair(changes.first, changes.last), std::pair(first, last)) << found;
    }
}

} // namespace
