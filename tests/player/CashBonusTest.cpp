/*
 * Plays the game up to the time bonus's dialog and then takes the part of the advert wheel. The
 * fixture answers the dialog's two questions to the advert ports and keeps the host that the
 * dialog hands over. Through that host each test sends a reply and watches when the coins reach
 * the player's balance.
 */
#include "engine/io/Files.h"
#include "src/Model/User.h"
#include "src/Ports/Ads.h"
#include "src/Systems/CommonRewards/Prize.h"
#include "tools/scenario/Scenario.h"

#include <gtest/gtest.h>

namespace {

/// The time bonus's dialog while an advert may multiply it. The test plays the advert wheel.
struct CashBonusWithAdvert : testing::Test {
    CashBonusWithAdvert()
    {
        play({"start", "until 10 shown play_btn", "tap play_btn", "until 5 shown theme_12002"});
        Ports::Ads::checkTimeBonusCanLook.provide(adverts, [] { return true; });
        // Both ports must be provided before the tap below opens the dialog. The host is copied,
        // as the tests use it long after this call; the returned function is how the dialog shows
        // the wheel.
        Ports::Ads::createWheelBtnNode.provide(adverts, [this](const Ports::Ads::WheelHost& given) {
            host.emplace(given);
            return [this] { isWheelShown = true; };
        });
        play({"tap bonus_place.time_bonus.root.btn_collect", "step 4", "expect unsent collect_cash_bonus",
              "expect text node_coins.label_coins \"500,000\"", "expect hidden cash_bonus.root.btn_collect"});
    }
    void play(std::initializer_list<std::string> steps)
    {
        for (const std::string& step : steps) scenario.playLine(step);
    }
    void reward(const Value& reply) { host->rewarded(Prize(reply, User::getInstance().balanceNumber())); }
    static double gained() { return User::getInstance().getCoins() - 10'000'000; }

    Scenario scenario{Files::temporaryFolder("cash_bonus")};
    struct Adverts : Object {
    } adverts;
    std::optional<Ports::Ads::WheelHost> host;
    bool isWheelShown = false;
};

TEST_F(CashBonusWithAdvert, paysAtOnceWhenTheAdvertIsDeclined)
{
    ASSERT_TRUE(isWheelShown);
    reward({{"win", 220'000}});
    EXPECT_EQ(gained(), 220'000);
    play({"until 4 popup none"});
}

TEST_F(CashBonusWithAdvert, paysWhenTheWheelsMultiplierHasLanded)
{
    ASSERT_TRUE(isWheelShown);
    // The win already contains the multiplier: 500,000 times 3 is 1,500,000. With a rate in the
    // reply the coins wait, here for 3 seconds, until collect_event tells that the wheel has
    // landed.
    reward({{"win", 1'500'000}, {"ads_wheel_rate", 3}});
    play({"step 3"});
    EXPECT_EQ(gained(), 0);
    host->collect_event(3);
    play({"until 1 text node_coins.label_coins \"1,500,000\"", "until 4 popup none"});
    EXPECT_EQ(gained(), 1'500'000);
}

} // namespace
