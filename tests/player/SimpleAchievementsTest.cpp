/*
 * Checks that the client sends update_simple_achievement until achievement 54 is unlocked: with 53
 * unlocked one message goes out, with 54 none.
 */
#include "src/Network/SimpleAchievements.h"
#include "tests/player/LoginFixture.h"

namespace {

using ClientAchievements = LoginFixture;

TEST_F(ClientAchievements, areReportedUntilThePlayerHasThem)
{
    connect();
    for (int unlocked : {53, 54}) {
        // Owns the provided answer for this pass.
        Node achievements;
        Ports::Achievements::isHiddenAchievementUnlocked.provide(
            achievements, [unlocked](int number) { return number == unlocked; });
        SimpleAchievements::sendInteractionReq();
        step(1);
        EXPECT_EQ(sent("update_simple_achievement"), unlocked == 54 ? 0 : 1);
    }
}

} // namespace
