/*
 * Tests the tile pile on its own: which pair is free, when a shuffle is called for, and which
 * moves count. Piles are built from a plain list of kinds, where the place in the list decides
 * what covers what. Places count from 1.
 */
#include "rules/LaborMiniGame/ToolPile.h"

#include "engine/core/Json.h"

#include <gtest/gtest.h>

namespace {

/// The tiles of level 1: four in the middle below two, and two on top of all.
ToolPile pileOf(const char* bottom, const char* top)
{
    // Pads the lower places with removed tiles up to 22, so that the top tiles land on 23 and 24
    // whatever the length of bottom.
    Value map = json::parse(bottom).value;
    while (map.length() < 22) map.add(ToolPile::kRemoved);
    for (const Value& kind : json::parse(top).value.list()) map.add(kind);
    return ToolPile({{"level", 1}, {"deal", 7}, {"map", map}});
}

} // namespace

TEST(ToolPile, findsTheFirstFreePairOfTheLowestKind)
{
    const struct {
        const char *bottom, *top;
        int first, second; // 0 without a pair
        // A shuffle is due when tiles are left but no two free ones match. In the third case the
        // pairs of 3 and 1 exist but lie covered, and the free 5 and 6 differ. An empty pile has
        // no pair either, yet needs no shuffle.
        bool isShuffle;
    } cases[] = {
        {"[3, 1, 3, 1]", "[]", 2, 4, false},
        {"[3, 1, 3, 2]", "[5, 5]", 23, 24, false}, // the others lie below these
        {"[3, 3, 1, 1]", "[5, 6]", 0, 0, true},
        {"[1, 2, 3, 4]", "[]", 0, 0, true},
        {"[]", "[]", 0, 0, false},
    };
    for (const auto& [bottom, top, first, second, isShuffle] : cases) {
        SCOPED_TRACE(std::string(bottom) + top);
        ToolPile pile = pileOf(bottom, top);
        EXPECT_EQ(pile.getCanEliminateBlocks().value_or(std::pair(0, 0)), std::pair(first, second));
        EXPECT_EQ(pile.isShuffle(), isShuffle);
    }
}

TEST(ToolPile, aShuffleLeavesAPairWhateverIsLeftOfAnyLevel)
{
    for (int level = 1; level <= ToolPile::kLevels; ++level)
        for (int pairs = 1; pairs <= std::ssize(ToolPile::placesOf(level)) / 2; ++pairs)
            for (int deal = 0; deal < 10; ++deal) {
                Value map = Value::table();
                // Two tiles of each kind in turn: 1, 1, 2, 2 and so on, starting over after kKinds
                // pairs. The number of each kind is therefore even, and a matching pair exists for
                // the shuffle to bring out.
                for (int tile = 0; tile < 2 * pairs; ++tile) map.add(tile / 2 % ToolPile::kKinds + 1);
                ToolPile pile({{"level", level}, {"deal", deal}, {"map", map}});
                pile.shuffle();
                ASSERT_FALSE(pile.isShuffle()) << level << " with " << pairs << " pairs, deal " << deal;
                ASSERT_EQ(pile.tilesLeft(), 2 * pairs);
            }
}

TEST(ToolPile, aPairOfAnEarlierPileDoesNotPlay)
{
    ToolPile pile = pileOf("[1, 1, 2, 2]", "[]");
    // The pair holds the tiles as they are now, not just their places, which lets the pile refuse
    // it once they have been played or shuffled.
    Value pair = Value::list({pile.tile(1), pile.tile(2)});
    EXPECT_FALSE(pile.play(Value::list({pile.tile(1), pile.tile(1)})));
    EXPECT_FALSE(pile.play(Value::list({pile.tile(1), pile.tile(3)})));
    EXPECT_TRUE(pile.play(pair));
    EXPECT_FALSE(pile.play(pair));
    pile.shuffle();
    EXPECT_FALSE(pile.play(pair));
    // One entry for the one accepted move; the refused ones leave no trace.
    EXPECT_EQ(pile.played, std::vector{1});
}
