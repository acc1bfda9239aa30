/*
 * Runs the coin machine's physics frame by frame and checks that no coin gets lost, that shaking
 * and the tower work, and that a pile survives saving. Visit fills a machine, goes on dropping
 * coins at a steady pace and sorts those that fall into won and lost. The camera is tested apart,
 * by projecting points onto the screen and finding them again.
 */
#include "src/Systems/Activity/Activities/XmasMiniGame2025/Machine/CoinMachine.h"
#include "engine/core/Json.h"
#include "engine/core/Random.h"
#include "src/Systems/Activity/Activities/XmasMiniGame2025/Machine/MachineCamera.h"

#include <gtest/gtest.h>

using namespace MachineTables;

namespace {

constexpr double kFrame = 1 / 60.0;

/// A full machine and a patient player.
struct Visit {
    CoinMachine machine;
    // A fixed seed, so that the coins fall at the same places in each run.
    Random random{5};
    int dropped = 0, won = 0, lost = 0;

    Visit()
    {
        // Heights go from 25 to 61 in steps of 4, so that neighbours in the row do not start
        // inside one another.
        for (int coin = 0; coin < 90; ++coin) drop(kClickZ, 25 + 4 * static_cast<float>(coin % 10));
    }
    void drop(Range depth, float height)
    {
        // Counting up first gives each coin its own number, from 1 on, and makes dropped the
        // number of coins so far.
        machine.drop(++dropped, STAR, static_cast<float>(random.between(kSpawnX.min, kSpawnX.max)),
                     static_cast<float>(random.between(depth.min, depth.max)), height);
    }
    void play(int seconds)
    {
        for (int frame = 0; frame < seconds * 60; ++frame) {
            // One coin every 90 frames, or a second and a half: a minute adds 40. The count starts
            // anew with each call.
            if (frame % 90 == 89) drop(kSpawnZ, kSpawnY);
            for (const CoinMachine::Fall& fall : machine.advance(kFrame)) ++(fall.isLost ? lost : won);
        }
    }
};

} // namespace

TEST(CoinMachine, keepsEveryCoinUntilItFallsOverAnEdge)
{
    Visit visit;
    visit.play(60);
    // Each coin is either won, lost or still in the machine. Any that vanished or was counted
    // twice would upset the sum.
    EXPECT_EQ(visit.dropped, visit.won + visit.lost + std::ssize(visit.machine.coins()));
    EXPECT_GT(visit.won, 10);
    EXPECT_GT(visit.lost, 0);
    for (const auto& [id, coin] : visit.machine.coins())
        EXPECT_GT(coin.pose.position.y, 0)
            << "lies below the board at " << coin.pose.position.x << ", " << coin.pose.position.z;
}

TEST(CoinMachine, shakeThrowsAFewCoinsOverTheEdge)
{
    for (int strength : {1, 4}) {
        Visit visit;
        visit.play(10);
        auto before = std::ssize(visit.machine.coins());
        // Forgets what fell while the pile settled, so that only the shake and the few seconds
        // after it count.
        visit.won = visit.lost = 0;
        visit.machine.shake(strength);
        visit.play(5);
        EXPECT_GT(visit.won, 0) << strength;
        EXPECT_LT(visit.won + visit.lost, before * 2 / 3) << strength;
    }
}

TEST(CoinMachine, towerRisesThroughTheCoinsAboveItsHole)
{
    constexpr int kTower = 1000;
    Visit visit;
    // Its number lies far above those of the dropped coins. The state is saved just as the tower
    // begins to rise, and the restored machine must have it up after a tenth of a second.
    visit.machine.raiseTower(kTower);
    CoinMachine later;
    ASSERT_TRUE(later.restore(visit.machine.save()));
    visit.play(2);
    later.advance(0.1);
    for (const CoinMachine* machine : {&visit.machine, &later}) {
        EXPECT_FALSE(machine->isTowerRising());
        EXPECT_GT(machine->placeOf(kTower).value_or(Vec3{}).y, kBoardTop);
    }
}

TEST(CoinMachine, isTheSamePileAfterItWasSaved)
{
    Visit visit;
    visit.play(10);
    // Throws in 150 coins without a frame in between, so the pile is saved with many still in the
    // air.
    for (int coin = 0; coin < 150; ++coin) visit.drop(kSpawnZ, kSpawnY + 2 * static_cast<float>(coin % 40));
    CoinMachine later;
    // Goes through text and back, as a real save would, so that the rounding of written numbers is
    // tested too.
    ASSERT_TRUE(later.restore(json::parse(json::write(visit.machine.save())).value));
    auto before = visit.machine.coins(), after = later.coins();
    // The loop below stops at the end of the first map only, so the sizes have to match before it.
    ASSERT_EQ(after.size(), before.size());
    for (auto old = before.begin(), restored = after.begin(); old != before.end(); ++old, ++restored)
        EXPECT_LT((restored->second.pose.position - old->second.pose.position).length(), 0.01f);
}

/// A tap falls where the player sees it, on a high screen and on a low one.
TEST(MachineCamera, findsThePointOfTheFieldThatIsSeenAtAPlace)
{
    const std::vector<Vec3> corners{{-kSide, 60, kBack}, {kSide, 40, kFront}, {0, -10, kFront + 30}};
    for (Size room : {Size{700, 990}, Size{1130, 1090}}) {
        MachineCamera camera;
        camera.fit(corners, room);
        for (Vec3 corner : corners) {
            Vec2 place = camera.project(corner);
            EXPECT_LE(std::abs(place.x), room.width / 2 + 1);
            EXPECT_LE(std::abs(place.y), room.height / 2 + 1);
            // A place on the screen stands for a whole line of sight; the corner's height picks
            // the one point on it that must come back.
            EXPECT_LT((camera.pointAt(place, corner.y) - corner).length(), 0.1f);
        }
    }
}

TEST(CoinMachine, refusesSavedCoinsThatCannotBe)
{
    // Besides an empty list, a short row and one without numbers, each row differs in a single
    // number from 1, 1, 0, 20, 0, 1, 0, 0, 0, 1, 0.
    for (const char* text : {"[]", "[[1,1]]", "[[1,11,0,20,0,1,0,0,0,1,0]]", "[[1,1,500,20,0,1,0,0,0,1,0]]",
                             "[[1,1,0,-90,0,1,0,0,0,1,0]]", "[[1,1,0,20,0,0,0,0,0,1,0]]", R"([["x",{}]])"}) {
        CoinMachine machine;
        machine.drop(1, STAR, 0, 0);
        EXPECT_FALSE(machine.restore(json::parse(text).value)) << text;
        // A refused save leaves the machine as it was, with the one coin dropped before.
        EXPECT_EQ(machine.coins().size(), 1u) << text;
    }
}
