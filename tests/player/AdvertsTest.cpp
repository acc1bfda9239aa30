/*
 * Checks rewarded adverts from the choice of network to the counts the server keeps. The first two
 * tests alter the shared device's profile and ask the rules directly. The other two play whole
 * sessions with a Scenario, where the clock, the advert's outcome and the server's behaviour are
 * set by script lines. The last one keeps its own tally of what should have been paid and compares
 * it with the server's after each offer.
 */
#include "server/commands/Advantisement/Adverts.h"
#include "engine/core/Random.h"
#include "engine/core/Text.h"
#include "engine/io/Files.h"
#include "platform/Device.h"
#include "platform/sdk/AdvertSimulator.h"
#include "server/Days.h"
#include "src/Systems/Advantisement/ADSConfig.h"
#include "src/Systems/Advantisement/ADSControl.h"
#include "src/Systems/Advantisement/AdvantisementControl.h"
#include "src/UI/Popup/PopupController.h"
#include "tools/scenario/Scenario.h"
#include "tools/scenario/ScenarioServer.h"

#include <gtest/gtest.h>

namespace {

struct RewardedAdverts : testing::Test {
    // The device is shared with later tests, which expect android.
    ~RewardedAdverts() override { Device::shared().use("android"); }

    static void useDevice(const char* name, const std::function<void(Device::Profile&)>& change)
    {
        // Choosing the device by name first brings back its usual profile, so a change made for
        // one row does not stay for the next. The profile is then copied, changed and put in use
        // as a whole.
        Device::shared().use(name);
        Device::Profile profile = Device::shared().profile();
        change(profile);
        Device::shared().use(profile);
    }
    static void play(Scenario& scenario, const std::string& steps)
    {
        for (const std::string& step : split(steps, '\n')) {
            try {
                scenario.playLine(step);
            } catch (const std::exception& error) {
                // The failing step is put before the message, since these scripts are long and the
                // message alone may not tell which line it was.
                throw std::runtime_error(step + ": " + error.what());
            }
        }
    }
    static constexpr const char* kToLobby =
        "start\nuntil 10 shown play_btn\ntap play_btn\nuntil 5 shown theme_12002";
};

TEST_F(RewardedAdverts, theNetworkGoesByBuildAndVersion)
{
    // The rows sit on both sides of a limit: ios changes network between 1062 and 1063, android
    // between 1055 and 1056. An android build of 1046 has no network at all, which shows as an
    // empty name.
    const std::tuple<const char*, int, const char*> rows[] = {
        {"ios", 1063, "AppLovin"},        {"ios", 1062, "AdMob"},    {"android", 1056, "AdMob"},
        {"android", 1055, "IronSource"},  {"amazon", 1070, "AdMob"}, {"samsung_cloud", 1070, "IronSource"},
        {"facebook", 1047, "IronSource"}, {"android", 1046, ""},
    };
    for (auto [device, version, plugin] : rows) {
        // The capture makes a copy under the same name, because not every compiler lets a lambda
        // capture a structured binding directly.
        useDevice(device, [version = version](Device::Profile& profile) { profile.versionCode = version; });
        EXPECT_EQ(ADSControl().plugin(), plugin) << device << " " << version;
    }
}

TEST_F(RewardedAdverts, devicesThatFailAtThemAreRefused)
{
    using Profile = Device::Profile;
    // The config holds refused models, a memory limit and refused web view versions. The model
    // list does not count on ios, where "old phone" passes, and on android an empty model is
    // refused as well. With the limit at 2000, a memory of 2100000000 passes and one less does
    // not. A text without the & part is refused however large its number is.
    const ADSConfig config{{"unknow", "old phone"}, 2000, {"83.0"}};
    const std::tuple<const char*, void (*)(Profile&), bool> rows[] = {
        {"android", [](Profile& p) { p.systemVersion = "7.0"; }, true},
        {"amazon", [](Profile& p) { p.systemVersion = "6.0.1"; }, false},
        {"ios", [](Profile& p) { p.systemVersion = "6.0", p.model = "old phone"; }, true},
        {"android", [](Profile& p) { p.model = ""; }, false},
        {"android", [](Profile& p) { p.memory = "2100000000&1"; }, true},
        {"android", [](Profile& p) { p.memory = "2099999999&1"; }, false},
        {"android", [](Profile& p) { p.memory = "8589934592"; }, false},
        {"mac", [](Profile&) {}, false},
        {"windows_store", [](Profile&) {}, false},
    };
    for (int row = 0; auto [device, change, isAllowed] : rows) {
        useDevice(device, change);
        EXPECT_EQ(config.allowsThisDevice(), isAllowed) << "row " << row++;
    }
    Device::shared().use("android");
    // This android differs only in its web view version, which is on the config's list.
    SdkSimulator::of(Sdk::Kind::System).setReplyOnce("getAndroidChromeWebViewVersion", "83.0");
    EXPECT_FALSE(config.allowsThisDevice());
}

TEST_F(RewardedAdverts, noneStartsInTheLastFiveMinutesOfADay)
{
    Scenario scenario(Files::temporaryFolder("adverts"));
    // The clock starts 330 seconds before midnight UTC, which leaves 30 seconds until the last
    // five minutes. The first advert still starts; after the step of 30 the second tap gets the
    // popup instead.
    play(scenario, format("clock %d\nadverts\n%s\npopup ad_free_coins\nstep 1", 1767312000 - 330, kToLobby));
    play(scenario, "tap btn_watch\nstep 1\nexpect shown close_advert\nback\nstep 30\ntap btn_watch\nstep 1\n"
                   "expect gone close_advert\nexpect popup ad_oops_popup");
}

/// Half of the players are close to the day's limit, and half have bought the booster.
TEST_F(RewardedAdverts, aDayUnderRandomFaultsPaysEachWatchedAdvertOnceUpToTheLimit)
{
    // Noon leaves twelve hours before the day changes, so the counts are not reset in the middle
    // of a run.
    constexpr int kNoon = 1767268800, kOffers = 12;
    // Script lines that reach the place, lines that start the advert there, and the command that
    // asks the server for its reward.
    struct Place {
        const char *open, *watch, *command;
    };
    const Place offer{"popup ad_free_coins\nstep 1", "tap btn_watch", "get_reward_from_ads"},
        theme{"", "popup ad_theme_rewards", "get_reward_from_ads"}, // it opens after the advert
        board{"tap icon_ad_common.root.enter_btn\nstep 1", "tap ad_btn", "get_reward_from_ads"},
        wheel{"tap bonus_place.time_bonus.root.btn_collect\nuntil 5 shown ad_wheel\nstep 1", "tap look_btn",
              "collect_cash_bonus"};
    // The board is listed twice and so is drawn twice as often as the others, because its first
    // turn is free and plays no advert.
    const Place* const places[] = {&offer, &theme, &board, &board, &wheel};
    const char* const outcomes[] = {"succeed", "succeed", "succeed", "succeed", "succeed",
                                    "cancel",  "fail",    "silent",  "none"};
    // Steps before and after the advert; * is the command that asks for its reward.
    const std::pair<const char*, const char*> faults[] = {
        {"", ""},
        {"", ""},
        {"silence *", ""},
        {"twice *", ""},
        {"late * 4", ""},
        {"late * 18", ""},
        {"silence enter_lobby\nsilence *", ""},
        {"line down", "step 2\nline up"},
        {"", "line down\nline up"},
        {"restart", ""},
        {"", "step 1\naway 100"},
    };
    // Two players keep the usual run short; with the variable set, twenty cover all four mixes of
    // start count and booster.
    const uint64_t players = getenv("VEXA_LONG") ? 20 : 2;
    for (uint64_t seed = 1; seed <= players; ++seed) {
        SCOPED_TRACE(seed);
        Random random(seed);
        // Odd seeds start at 0 and even ones three below the limit, so their twelve offers can run
        // into it. The tally starts with the same number that is given to the server below.
        int watched = seed % 2 ? 0 : AdvertRules::WATCH_UPPER_LIMIT - 3, draws = 0, turns = 0;
        Scenario scenario(Files::temporaryFolder("adverts"));
        scenario.server().change([=](Player& player) {
            player.data.set("adverts", {{"day", Days::of(kNoon)},
                                        {"today_ads", watched},
                                        {"accumulate_count", 0},
                                        {"marquee_ads", 0},
                                        {"time_bonus_ads", 0}});
            // Seeds whose remainder by 4 is 0 or 1 have the booster. Seed 1 starts at 0 with it,
            // seed 2 near the limit without it.
            if (seed % 4 < 2)
                player.data.set("double_ad_rewards", {{"bought", true}, {"end", kNoon + 86'400}});
        });
        play(scenario, format("clock %d\nadverts\nlevel 12\n%s\nstep 2", kNoon, kToLobby));
        for (int number = 0; number < kOffers; ++number) {
            const Place* place = places[random.whole(0, std::size(places) - 1)];
            // The wheel pays once a day, so after a paid turn another offer takes its place. A
            // turn that failed leaves the wheel open for a later try.
            if (place == &wheel && turns > 0) place = &offer;
            // The first draw of the board needs no advert. The theme's dialog comes after its
            // advert, so no advert is played for it here either, but it is counted like a success.
            bool isFreeDraw = place == &board && draws == 0, playsAdvert = !isFreeDraw && place != &theme;
            std::string outcome =
                playsAdvert ? outcomes[random.whole(0, std::size(outcomes) - 1)] : "succeed";
            auto [before, after] = faults[random.whole(0, std::size(faults) - 1)];
            // The fault and the advert's outcome are set after the place is open and before the
            // tap that starts the advert. Parts that do not apply leave empty lines.
            std::string steps = format("%s\n%s\n%s\n%s\nstep 0.1\n%s", place->open,
                                       replaceAll(before, "*", place->command).c_str(),
                                       playsAdvert ? ("advert " + outcome).c_str() : "", place->watch, after);
            SCOPED_TRACE(format("offer %d:\n%s", number, steps.c_str()));
            play(scenario, steps);
            // The fault has no part in the tally: whether the answer was lost, late or sent twice,
            // a watched advert must count exactly once. A free draw raises the draws but not the
            // adverts watched, and it is allowed at the limit too.
            if (isFreeDraw || (outcome == "succeed" && watched < AdvertRules::WATCH_UPPER_LIMIT)) {
                watched += !isFreeDraw;
                draws += place == &board;
                turns += place == &wheel;
            }
            scenario.step(random.between(6, 16));
            for (const auto& dialog : PopupController::getInstance().openDialogs()) dialog->hide();
            // Late answers and repeated requests need time to arrive before the counts are
            // compared. The volume must also be back at 1 after the advert.
            play(scenario, "step 25\nuntil 60 owned\nexpect popup none\nexpect volume 1");
            Value counted = scenario.server().player()->data["adverts"];
            // A wrong count ends the test at once, since each later offer would fail for the same
            // reason.
            ASSERT_EQ(counted["today_ads"].integer(), watched);
            ASSERT_EQ(counted["marquee_ads"].integer(), draws);
            ASSERT_EQ(counted["time_bonus_ads"].integer(), turns);
        }
    }
}

} // namespace
