#include "server/commands/Advantisement/Adverts.h"
#include "engine/core/Clock.h"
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
#include "tools/Scenario.h"
#include "tools/ScenarioServer.h"

#include <gtest/gtest.h>

namespace {

struct RewardedAdverts : testing::Test {
    ~RewardedAdverts() override { Device::shared().use("android"); }

    static void useDevice(const char* name, const std::function<void(Device::Profile&)>& change)
    {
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
                throw std::runtime_error(step + ": " + error.what());
            }
        }
    }
    static constexpr const char* kToLobby =
        "start\nuntil 10 shown play_btn\ntap play_btn\nuntil 5 shown theme_12002";
};

TEST_F(RewardedAdverts, theNetworkGoesByBuildAndVersion)
{
    const std::tuple<const char*, int, const char*> rows[] = {
        {"ios", 1063, "AppLovin"},        {"ios", 1062, "AdMob"},    {"android", 1056, "AdMob"},
        {"android", 1055, "IronSource"},  {"amazon", 1070, "AdMob"}, {"samsung_cloud", 1070, "IronSource"},
        {"facebook", 1047, "IronSource"}, {"android", 1046, ""},
    };
    for (auto [device, version, plugin] : rows) {
        useDevice(device, [version = version](Device::Profile& profile) { profile.versionCode = version; });
        EXPECT_EQ(ADSControl().plugin(), plugin) << device << " " << version;
    }
}

TEST_F(RewardedAdverts, devicesThatFailAtThemAreRefused)
{
    using Profile = Device::Profile;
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
    SdkSimulator::of(Sdk::Kind::System).setReplyOnce("getAndroidChromeWebViewVersion", "83.0");
    EXPECT_FALSE(config.allowsThisDevice());
}

TEST_F(RewardedAdverts, noneStartsInTheLastFiveMinutesOfADay)
{
    Scenario scenario(Files::temporaryFolder("adverts"));
    play(scenario, format("clock %d\nadverts\n%s\npopup ad_free_coins\nstep 1", 1767312000 - 330, kToLobby));
    play(scenario, "tap btn_watch\nstep 1\nexpect shown close_advert\nback\nstep 30\ntap btn_watch\nstep 1\n"
                   "expect gone close_advert\nexpect popup ad_oops_popup");
}

/// Half of the players are close to the day's limit, and half have bought the booster.
TEST_F(RewardedAdverts, aDayUnderRandomFaultsPaysEachWatchedAdvertOnceUpToTheLimit)
{
    constexpr int kNoon = 1767268800, kOffers = 12;
    const char* const outcomes[] = {"succeed", "succeed", "succeed", "succeed", "succeed",
                                    "cancel",  "fail",    "silent",  "none"};
    const std::pair<const char*, const char*> faults[] = {
        {"", ""},
        {"", ""},
        {"silence get_reward_from_ads", ""},
        {"twice get_reward_from_ads", ""},
        {"late get_reward_from_ads 4", ""},
        {"late get_reward_from_ads 18", ""},
        {"silence enter_lobby\nsilence get_reward_from_ads", ""},
        {"line down", "step 2\nline up"},
        {"", "line down\nline up"},
        {"restart", ""},
        {"", "step 1\naway 100"},
    };
    for (uint64_t seed = 1; seed <= 20; ++seed) {
        SCOPED_TRACE(seed);
        Random random(seed);
        int watched = seed % 2 ? 0 : AdvertRules::WATCH_UPPER_LIMIT - 3;
        Scenario scenario(Files::temporaryFolder("adverts"));
        scenario.server().change([=](Player& player) {
            player.data.set("adverts",
                            {{"day", Days::of(kNoon)}, {"today_ads", watched}, {"accumulate_count", 0}});
            if (seed % 4 < 2)
                player.data.set("double_ad_rewards", {{"bought", true}, {"end", kNoon + 86'400}});
        });
        play(scenario, format("clock %d\nadverts\nlevel 5\n%s", kNoon, kToLobby));
        for (int offer = 0; offer < kOffers; ++offer) {
            std::string outcome = outcomes[random.whole(0, std::size(outcomes) - 1)];
            auto [before, after] = faults[random.whole(0, std::size(faults) - 1)];
            bool isInTheme = outcome == "succeed" && random.chance(0.3); // that dialog asks at once
            if (isInTheme)
                play(scenario, format("%s\npopup ad_theme_rewards\nstep 0.1\n%s", before, after));
            else
                play(scenario,
                     format("popup ad_free_coins\nstep 1\n%s\nadvert %s\ntap btn_watch\nstep 0.1\n%s", before,
                            outcome.c_str(), after));
            if (outcome == "succeed") watched = std::min(watched + 1, AdvertRules::WATCH_UPPER_LIMIT);
            scenario.step(random.between(6, 16));
            for (const auto& dialog : PopupController::getInstance().openDialogs()) dialog->hide();
            play(scenario, "step 25\nuntil 60 owned\nexpect popup none\nexpect volume 1");
            ASSERT_EQ(scenario.server().player()->data["adverts"]["today_ads"].integer(), watched)
                << "offer " << offer << ": " << outcome << ", " << before << ", " << after;
        }
    }
}

} // namespace
