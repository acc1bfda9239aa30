/*
 * Tests the merge game in layers, from single cells to the screen. The first tests check which
 * things merge, which boards the server accepts as the result of merges, and how drops, bubbles
 * and the helper's suggestions change or read a board. Merger then joins these parts into a player
 * who follows the helper, and a long game with him is compared with the costs and prizes planned
 * in the rules. The last test drags a thing on the real screen while a late reply redraws the
 * board.
 */
#include "engine/core/Random.h"
#include "engine/scene/Stage.h"
#include "server/Levels.h"
#include "src/Systems/Activity/Activities/MergeGame/MergeOrders.h"
#include "tests/games/Gamer.h"
#include "tools/scenario/Scenario.h"

#include <gtest/gtest.h>

#include <algorithm>
#include <numeric>

namespace {

using Place = MergeMap::Place;
constexpr int kMagicGame = 50086;

/// Open cells from the left of the top row on; the rest of the board is locked.
MergeMap mapOf(const std::vector<int>& values)
{
    // A 1 is an open cell with nothing in it. The cells after the given values keep the map's
    // initial state, which is locked.
    MergeMap map;
    std::ranges::copy(values, map.cells.begin());
    return map;
}

MergeBoard boardOf(const std::vector<int>& values, const Value& bubbles = {})
{
    MergeBoard board;
    board.setMapFoodList(mapOf(values).toValue(), bubbles);
    return board;
}

TEST(MergeBoard, onlyLikeThingsAndFittingWildsMerge)
{
    // The last digit is the level and the one before it the chain, so 35 and 35 make 36. A hundred
    // in front marks a dimmed thing, which merges with a free one but not with another dimmed one;
    // two hundred marks a bubble, which does not merge. Of the wilds, 8 lifts 33 but not 34, and 9
    // lifts 34 but not 37.
    const struct {
        int one, other, result; // 0: they do not merge
    } cases[] = {{35, 35, 36},  {37, 37, 0}, {62, 62, 63}, {63, 63, 0}, {135, 35, 36},
                 {135, 135, 0}, {8, 33, 34}, {8, 34, 0},   {9, 34, 35}, {9, 37, 0},
                 {8, 63, 0},    {8, 62, 63}, {9, 135, 36}, {8, 9, 0},   {8, 8, 0},
                 {235, 35, 0},  {35, 45, 0}, {8, 1, 0},    {9, 1, 0}};
    // Tries both orders, as it must not matter which of the two is dragged.
    for (const auto& [one, other, result] : cases)
        for (auto [first, second] : {std::pair(one, other), std::pair(other, one)}) {
            EXPECT_EQ(MergeMap::canMerge(first, second), result > 0) << first << " " << second;
            // The result is asked for only where the two merge.
            if (result > 0) {
                EXPECT_EQ(MergeMap::merged(first, second), result);
            }
        }
}

TEST(MergeBoard, theServerBelievesOnlyBoardsThatMergesLeadTo)
{
    // Four 11 make two 12 and then one 13, while two 11 can give no more than a 12. In {8, 11, 12}
    // the wild lifts the 11 to 12, which merges with the other 12 into 13. In {137, 36, 36} the
    // two 36 first make the 37 that frees the dimmed one. A merge into 14 may leave a bubble, one
    // into 13 may not.
    const struct {
        std::vector<int> before, after;
        bool isPossible;
    } cases[] = {
        {{11, 21, 1}, {1, 21, 11}, true},        // moved
        {{11, 11, 11, 11}, {1, 13, 1, 1}, true}, // merged twice
        {{11, 11, 1}, {13, 1, 1}, false},        // too good
        {{11, 11, 1}, {1, 1, 1}, false},         // lost
        {{11, 12, 1}, {12, 12, 1}, false},       //
        {{8, 13, 1}, {14, 1, 1}, true},          // with a wild
        {{8, 14, 1}, {15, 1, 1}, false},         // of the wrong kind
        {{8, 11, 12}, {13, 1, 1}, true},         // a wild makes the partner
        {{8, 11, 1}, {11, 1, 1}, false},         //
        {{112, 12, 1}, {13, 1, 1}, true},        // freed by a merge
        {{112, 12, 1}, {12, 12, 1}, false},      // but not without
        {{112, 112, 1}, {13, 1, 1}, false},      //
        {{112, 12, 1}, {12, 112, 1}, false},     // moved
        {{11, 1}, {11, 1, 1}, false},            // unlocked
        {{13, 13, 1}, {14, 214, 1}, true},       // a merge leaves a bubble
        {{14, 1, 1}, {14, 214, 1}, false},       //
        {{12, 12, 1}, {13, 213, 1}, false},      // not yet
        {{214, 1, 1}, {1, 1, 1}, true},          // it bursts
        {{214, 1, 1}, {14, 1, 1}, false},        // but must be paid for
        {{61, 61, 61, 61}, {63, 1, 1, 1}, true}, //
        {{63, 63, 1}, {64, 1, 1}, false},        // no such thing
        {{137, 37, 1}, {37, 1, 1}, true},        // the best thing frees its like
        {{137, 36, 36}, {37, 1, 1}, true},       //
        {{137, 1, 1}, {1, 1, 1}, false},         //
        {{37, 37, 1}, {37, 1, 1}, false},        //
        {{163, 8, 1}, {63, 1, 1}, true},         // as a wild does
    };
    for (const auto& [before, after, isPossible] : cases)
        EXPECT_EQ(mapOf(before).leadsTo(mapOf(after)), isPossible)
            << mapOf(before).toValue().toText() << " " << before[0] << " " << after[0] << " " << after[1];
}

TEST(MergeBoard, aThingGoesWhereItMayAndElseBack)
{
    // Places are row and column, counted from 1. The 133 is dimmed and cannot be dragged, though a
    // free 33 may be dropped on it.
    MergeBoard board = boardOf({11, 11, 22, 133, 1, 33});
    int changes = 0;
    board.onChange = [&] { ++changes; };
    using Drop = MergeBoard::Drop;
    EXPECT_EQ(board.drop({1, 4}, {1, 5}), Drop::Back); // dimmed
    EXPECT_EQ(board.drop({1, 1}, {1, 4}), Drop::Back);
    EXPECT_EQ(board.drop({1, 1}, {2, 1}), Drop::Back); // locked
    // A thing that goes back is no change, so the callback is not called.
    EXPECT_EQ(changes, 0);
    int id = board.foodAt({1, 1})->id;
    EXPECT_EQ(board.drop({1, 1}, {1, 3}), Drop::Swapped);
    EXPECT_EQ(board.drop({1, 3}, {1, 5}), Drop::Moved);
    // The thing keeps its id through the swap and the move, so it can be followed from cell to
    // cell.
    EXPECT_EQ(board.foodAt({1, 5})->id, id);
    EXPECT_EQ(board.drop({1, 5}, {1, 2}), Drop::Merged);
    EXPECT_EQ(board.drop({1, 6}, {1, 4}), Drop::Merged);
    // One call for each of the swap, the move and the two merges.
    EXPECT_EQ(changes, 4);
    EXPECT_TRUE(board.getNewMap().cells == mapOf({22, 12, 1, 34, 1, 1}).cells);
}

TEST(MergeBoard, bubblesKeepTheirTimeWhereverTheyGo)
{
    MergeBoard board = boardOf({14, 1, 1, 1, 1, 1});
    Random random(1);
    // The chance for a 14 is the first of the three numbers: with 0 no bubble comes, with 100 it
    // surely does and takes the next empty cell.
    EXPECT_FALSE(board.randomBubbleFood({1, 1}, {0, 100, 100}, 1000, random));
    ASSERT_TRUE(board.randomBubbleFood({1, 1}, {100, 0, 0}, 1000, random) == Place(1, 2));
    ASSERT_TRUE(board.randomBubbleFood({1, 1}, {100, 0, 0}, 1000, random) == Place(1, 3));
    board.drop({1, 2}, {1, 6});
    // Each entry is row, column and time. Both bubbles were made at 1000, but the second is kept
    // with 1001, so their times differ. The first has taken its time along to column 6.
    EXPECT_TRUE(board.getSaveSendBubbleData(1000).sameAs(
        Value::list({Value::list({1, 3, 1001}), Value::list({1, 6, 1000})})));
    // After 120 seconds a bubble is out of the list: the one from 1000 is gone, the one from 1001
    // has a second left.
    EXPECT_TRUE(board.getSaveSendBubbleData(1120).sameAs(Value::list({Value::list({1, 3, 1001})})));
    // Removing a bubble leaves the cell empty, while breaking one releases the 14 inside it.
    board.removeFoodFromBoard({1, 6});
    board.breakBubbleReleaseFood({1, 3});
    EXPECT_TRUE(board.getNewMap().cells == mapOf({14, 1, 14, 1, 1, 1}).cells);
}

// Builds the list in the form that setMissions reads: orders counted from 1, with the wanted
// values under "mission" and nothing collected yet.
Value missions(const std::vector<std::vector<int>>& orders)
{
    Value list = Value::table();
    for (const auto& order : orders) {
        Value mission = Value::table();
        for (int value : order) mission.add(value);
        list.add({{"mission", mission}, {"collected", 0}});
    }
    return list;
}

TEST(MergeBoard, theHelperServesTheOrdersFirst)
{
    // The order for 35 points at the two 34, and the fallback at the lowest pair, the two 33. When
    // an order wants 33 and 34, one 33 is reserved, so the pair is not offered. In the last case
    // no two things can merge. An empty pair means that there is no suggestion.
    const struct {
        std::vector<int> board;
        std::vector<std::vector<int>> orders;
        std::optional<MergeBoard::Pair> order, fallback;
    } cases[] = {
        {{33, 33, 34, 34}, {{35}}, {{{1, 3}, {1, 4}}}, {{{1, 1}, {1, 2}}}},
        {{33, 133, 33}, {{34}}, {{{1, 1}, {1, 2}}}, {{{1, 1}, {1, 3}}}}, // a dimmed one is freed first
        {{133, 133, 1}, {{34}}, {}, {}},                                 //
        {{33, 33, 1}, {{33, 34}}, {}, {}},                               // an order takes one of them
        {{12, 12, 71, 71, 61, 61}, {}, {}, {{{1, 5}, {1, 6}}}},          // coins, then pots
        {{12, 12, 51, 51, 1}, {}, {}, {{{1, 3}, {1, 4}}}},               // low levels first
        {{37, 37, 8, 9, 63, 63}, {{36}}, {}, {}},                        //
    };
    for (int number = 1; const auto& [values, orders, order, fallback] : cases) {
        MergeBoard board = boardOf(values);
        MergeOrders helper(board);
        helper.setMissions(missions(orders));
        EXPECT_TRUE(helper.getAutoMergeList() == order) << number;
        EXPECT_TRUE(helper.getAutoMergeFallbackList() == fallback) << number;
        ++number;
    }
}

/// Plays a level of the merge game like a player who follows the helper.
class Merger {
public:
    explicit Merger(Gamer& played) : gamer(played) {}

    /// Returns the coins that one request has won.
    double playOn()
    {
        // Starts from the server's board each time, because the last request may have added or
        // taken things.
        board.setMapFoodList(gamer.state()["map"], gamer.state()["bubble_list"]);
        orders.setMissions(gamer.state()["mission_info"]);
        // Each merge leaves one thing less on the board, so the loop comes to an end.
        while (auto pair = nextPair()) {
            board.drop(pair->first, pair->second);
            // The helper's marks belong to the board before the drop and have to be renewed before
            // the next pair is chosen.
            orders.refreshAllOrderNode();
        }
        // Orders come before selling and buying. One call sends one request, so the caller can
        // check after each whether the round has ended.
        for (const MergeOrders::Order& order : orders.all())
            if (order.isReady())
                return ask("magic_merge_collect_dessert_mission_prize",
                           {{"index", order.number}, {"pos_list", order.places()}});
        for (Place place : board.places()) {
            int value = board.foodAt(place)->value;
            // Things that are sold as soon as they appear; a 63, for one, merges no further.
            if (value == 63 || value == 73)
                return ask("magic_merge_sell_dessert", {{"pos", place.toValue()}});
        }
        // With fewer than four empty cells something is sold instead of bought.
        if (board.getMapEmptyBlocks() >= 4) return ask("magic_merge_add_dessert", {{"type", 1}});
        return makeRoom();
    }

    double ask(const char* command, Value fields)
    {
        // The merges were made on the local board only, so every request brings along the board
        // they led to.
        fields.set("map", board.getNewMap().toValue());
        EXPECT_EQ(gamer.ask(command, fields)["error"].text(), "") << command;
        // The coins stand directly in the reply or under sell_reward; the second is the default
        // for the first.
        return gamer.latest["win"].number(gamer.latest["sell_reward"]["win"].number());
    }

private:
    std::optional<MergeBoard::Pair> nextPair() const
    {
        // Merges for an order come first, then the helper's other pairs, then whatever the board
        // itself can merge.
        if (auto pair = orders.getAutoMergeList()) return pair;
        if (auto pair = orders.getAutoMergeFallbackList()) return pair;
        return board.getBoardCanMergeFoodRecently();
    }
    /// Sells the cheapest thing that no order takes.
    double makeRoom()
    {
        std::vector<Place> places = board.places();
        // Keeps what an order has selected, the wilds below 10, and everything dimmed or in a
        // bubble. At least one thing has to remain for the choice below.
        std::erase_if(places, [this](Place place) {
            const MergeFood& food = *board.foodAt(place);
            return food.selected || food.value < 10 || food.value >= MergeMap::kDimmed;
        });
        // The last digit is the level, so a 31 is sold before a 12. Among equals the first place
        // is taken.
        Place cheapest = *std::ranges::min_element(
            places, {}, [this](Place place) { return board.foodAt(place)->value % 10; });
        int type = MergeMap::typeOf(board.foodAt(cheapest)->value);
        // The way is sent for the ordinary chains and left empty for the types beyond them.
        return ask("magic_merge_sell_dessert",
                   {{"pos", cheapest.toValue()}, {"way", type > MergeMap::kChains ? Value() : Value(1)}});
    }

    Gamer& gamer;
    // Must be declared before the orders, which are built on it.
    MergeBoard board;
    MergeOrders orders{board};
};

TEST(MergeGame, roundsTakeTheMovesThatTheirPrizesAssume)
{
    constexpr int kRounds = 6;
    Gamer gamer(kMagicGame);
    const TokenGame& game = *TokenGame::find(kMagicGame);
    Merger merger(gamer);
    // Enough for all rounds, so that the cost can be read from what is left.
    gamer.state().set("token", 1e6);
    double won = 0;
    for (int round = 0; round < kRounds; ++round) {
        gamer.choose(10);
        // The end of a round shows only in the latest request, so it is checked after each one. A
        // failed check stops the loop as well, since a refused request would otherwise be repeated
        // without end.
        do won += merger.playOn();
        while (!gamer.hasEndedRound() && !HasFailure());
    }
    double spent = 1e6 - gamer.state()["token"].number();
    // Six rounds at multiplier 10, each taking the sum of the moves planned for its levels.
    double planned = kRounds * 10 * std::accumulate(game.rules.moves.begin(), game.rules.moves.end(), 0.0);
    double worth = planned * game.tokenWorth() * Levels::oneDollarCoins(gamer.player());
    // Chance moves the totals, so the cost may be off by a fifth and the prizes by a quarter.
    EXPECT_NEAR(spent / planned, 1, 0.2);
    EXPECT_NEAR(won / worth, 1, 0.25);
}

TEST(MergeScreen, aThingStaysAtTheFingerWhateverElseHappens)
{
    // The scripted sale is answered half a second late, so the drag below begins while the request
    // is still on its way.
    Scenario scenario(Files::temporaryFolder("merge"));
    for (
        const char* line :
        {"level 100", "event magic_merge",
         R"(game magic_merge {"chosen_multi": 1, "guide_once": 3, "mission_info": [{"mission": [57]}], "map": [[11, 11, 22, 33, 1, 1], )"
         R"([0, 0, 0, 0, 0, 0], [0, 0, 0, 0, 0, 0], [0, 0, 0, 0, 0, 0], [0, 0, 0, 0, 0, 0], [0, 0, 0, 0, 0, 0], [0, 0, 0, 0, 0, 0]]})",
         "start", "until 10 shown play_btn", "tap play_btn", "settle 20", "open magic_merge",
         "until 5 shown add_1.btn", "step 1", "late magic_merge_sell_dessert 0.5", "tap cell_1_3.btn",
         "tap info.main_node.btn"})
        scenario.playLine(line);

    auto placeOf = [&](int column) { return scenario.need("cell_1_" + std::to_string(column)).toWorld({}); };
    Touches& touches = Stage::shared().touches();
    touches.begin(1, placeOf(1));
    touches.move(1, placeOf(5));
    // The reference is used again after the redraw, so the held node must outlive it.
    Node& thing = scenario.need("foods.food_1");
    scenario.step(1); // the sale is over, and the board is drawn anew
    EXPECT_LT((thing.toWorld({}) - placeOf(5)).length(), 1);
    // A second finger tapping another cell must not pull the thing away from the first.
    touches.begin(2, placeOf(4));
    touches.end(2, placeOf(4));
    EXPECT_LT((thing.toWorld({}) - placeOf(5)).length(), 1);
    // Dropped on the other 11 it makes a 12, which the info line shows as level 2.
    touches.move(1, placeOf(2));
    touches.end(1, placeOf(2));
    for (const char* line : {"step 3", "expect text info.line \"Level 2 of 7\"", "expect owned"})
        scenario.playLine(line);
}

} // namespace
