/*
 * Plays the daily sign-ins against the scenario server: which level they pay from, how they follow
 * the days and what they leave in the inbox. The first test runs through every sign-in of the
 * registry, the others look at single ones over time. Days pass by moving the wall clock and
 * sending a keepalive, and player() gives access to the server's side of the data.
 */
#include "engine/core/Clock.h"
#include "server/Days.h"
#include "src/Systems/Activity/ActivityConfig.h"
#include "tests/activity/Events.h"
#include "tools/scenario/ScenarioServer.h"

namespace {

struct SignIns : Events {
    // Picks sign-ins by id and name, for instance 5004804, which is above 5,000,000 and ends in
    // 04. The name is checked too, since the number alone might fit other rows.
    static std::vector<ActivityConfigEntry> all()
    {
        std::vector<ActivityConfigEntry> signIns;
        for (const ActivityConfigEntry& entry : ActivityConfig::getInstance().activityConfig())
            if (entry.id() > 5'000'000 && entry.id() % 100 == 4 &&
                (entry.name.find("sign") != std::string::npos || entry.name.ends_with("treats")))
                signIns.push_back(entry);
        return signIns;
    }
    Player& player() { return *scenario.server().player(); }
};

TEST_F(SignIns, ofTheRegistryAllPayFromTheirUnlockLevel)
{
    // Stops the test when the selection finds too few, since a loop over an empty list would pass
    // without checking anything.
    ASSERT_EQ(all().size(), 28u);
    for (const ActivityConfigEntry& signIn : all()) {
        SCOPED_TRACE(signIn.name);
        std::string isSigned = "data user.activity_data." + std::to_string(signIn.id()) + ".is_sign ";
        play({"event " + signIn.name, "send keepalive {}", "step 1.5", "open " + signIn.name, "step 1"});
        // One level below the unlock level the tap must leave is_sign at 0. One level more, with
        // the same dialog still open, and the same tap has to pay.
        player().level = static_cast<int64_t>(hub().getActivityUnlockLevel(signIn.name)) - 1;
        play({"tap collect_node.btn", "step 0.5", "expect " + isSigned + "0"});
        ++player().level;
        play({"tap collect_node.btn", "until 1 " + isSigned + "1"});
        player().level = 100;
        play({"until 5 popup none", "until 5 owned"});
    }
}

TEST_F(SignIns, offerTheNextDayToAnOpenDialogAndAddUpWhatRunsLeave)
{
    constexpr int kLength = 9 * Days::kSeconds;
    // The clock jumps at once, and the keepalive afterwards lets the client learn of the new day.
    auto passDays = [this](int days) {
        Clock::setWall(Clock::wall() + days * Days::kSeconds);
        play({"send keepalive {}", "step 2"});
    };
    play({"event beer_sign " + std::to_string(kLength), "step 6", "open beer_sign", "step 1",
          "expect gone day_8"});
    // Seven days after day 1 it is day 8, so the open dialog has to turn from the first page to
    // the one with days 8 and 9.
    passDays(7);
    play(
        {"expect gone day_7", R"(expect text day_8.sign_in_day.root.caption "TODAY")", "expect shown day_9"});
    passDays(1);
    // This leads to day 10 of a run of nine, so the dialog closes and the uncollected prize goes
    // to the inbox. The short run that follows adds the same again: 100 + 100 = 200 chips.
    passDays(1);
    play({"expect popup none",
          R"(expect data user.inbox_expired_prize.5004804.prize {"cash":1.5,"chips":100})",
          "event beer_sign 10",
          R"(until 20 data user.inbox_expired_prize.5004804.prize {"cash":3,"chips":200})"});

    // This run is collected before it ends, so the chips in the inbox stay at 200.
    play({"event beer_sign 20", "step 6", "open beer_sign", "step 1", "tap collect_node.btn", "step 20",
          "expect data user.activity_data.5004804 null",
          "expect data user.inbox_expired_prize.5004804.prize.chips 200"});
}

TEST_F(SignIns, greetThePlayerAlsoWhenAFrameIsOffered)
{
    play({"event halloween_sign_2025", "step 6"});
    // Set on the server's side, so the frame is offered at the next start. Declining it must still
    // lead on to the sign-in.
    player().of("activity_data")["5005104"].set("frame_activated", 1);
    play({"quit", "start", "until 10 shown later_btn", "tap later_btn",
          "until 10 popup halloween_sign_2025_popup"});
}

} // namespace
