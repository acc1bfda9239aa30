/*
 * Tells the jackpot controller what a server would send, and checks what its meters, prices and
 * news show. Commands go in through the system controller as JSON. Labels stand in the running
 * scene, are bound to a theme, a jackpot and a bet by configJackpotUI, and are read back after
 * time has been stepped. The controller is a singleton, so the tests send the data they need
 * before they bind a label.
 */
#include "engine/core/Text.h"
#include "engine/io/Http.h"
#include "src/Controllers/Jackpot/JackpotControl.h"
#include "src/Network/SystemController.h"
#include "src/Ports/Lobby.h"
#include "tests/slots/SmallTheme.h"

namespace {

struct JackpotTest : LoginFixture {
    JackpotTest()
    {
        Stage::shared().runScene(std::make_shared<Scene>("LobbyScene"));
        user();
        jackpots();
    }

    static User& user() { return User::getInstance(); }
    static JackpotControl& jackpots() { return JackpotControl::getInstance(); }
    static void tell(const char* command, std::string_view fields)
    {
        SystemController::getInstance().oncmd(command, SmallTheme::json(fields));
    }
    // The initial text lets a test see that nothing has written to the label.
    Label& label()
    {
        Label& made = Stage::shared().scene()->add(std::make_shared<Label>("Arial", 20));
        made.setText("as it was");
        return made;
    }
    // Drops the thousands commas, so "5,000,100" becomes 5000100. A text that doesn't begin with a
    // number makes stod throw, and a short form such as "2K" would be read as 2.
    static double shown(const Label& label)
    {
        std::string digits;
        for (char c : label.text())
            if (c != ',') digits += c;
        return std::stod(digits);
    }
};

TEST_F(JackpotTest, playsForTheTierOfTheBet)
{
    tell("jp_data", R"({"7":{"grand":[[1,100],[5,500],[10,1000]]}})");
    struct Case {
        std::optional<double> bet;
        double tier;
    };
    // The smallest tier that is not below the bet is wanted: 3 gives 5, and 5 gives 5 itself. A
    // bet above them all, such as 12, or no bet at all gives the highest, 10.
    for (const Case& c : {Case{3, 5}, Case{5, 5}, Case{12, 10}, Case{{}, 10}})
        EXPECT_EQ(jackpots().getJackpotMultiplier(7, "grand", c.bet), c.tier) << c.bet.value_or(0);
    // A theme without data has the neutral multiplier 1.
    EXPECT_EQ(jackpots().getJackpotMultiplier(8, "grand", 12), 1);

    Label& unknown = label();
    EXPECT_EQ(jackpots().configJackpotUI(8, "grand", 1, unknown), nullptr);
    EXPECT_EQ(unknown.text(), "as it was");
}

TEST_F(JackpotTest, comesToTheServersValueInTime)
{
    tell("jp_data", R"({"7":{"mega":[[1,1000]]}})");
    Label &first = label(), &second = label();
    JackpotMeter* meter = jackpots().configJackpotUI(7, "mega", 1, first);
    EXPECT_EQ(first.text(), "1,000");
    tell("jp_data", R"({"7":{"mega":[[1,4000]]}})");
    // A higher value is approached gradually, so the meter gets 30 seconds to climb from 1,000 to
    // 4,000. A lower value, as below, has to be there within a second.
    step(30.2);
    EXPECT_NEAR(shown(first), 4000, 20);
    tell("jp_data", R"({"7":{"mega":[[1,2000]]}})");
    step(1);
    EXPECT_EQ(first.text(), "2,000") << "somebody has won";

    // While it is locked, a meter keeps its text though new values come in.
    meter->lockJackpotMeter(true);
    tell("jp_data", R"({"7":{"mega":[[1,5000]]}})");
    step(5);
    EXPECT_EQ(first.text(), "2,000");
    // The new meter starts at the 2,000 the first one shows, not at the 5,000 last sent. The last
    // argument asks for the short form.
    jackpots().configJackpotUI(7, "mega", 1, second, true);
    EXPECT_EQ(second.text(), "2K") << "goes on from where the others are";
}

TEST_F(JackpotTest, bonusJackpotsRiseByThemselvesMoreSlowlyForHighLevels)
{
    struct Case {
        int level;
        const char* jackpot;
        double rise; // coins in 10 seconds
    };
    // The rise is a base times a rate times ten seconds. For "grand" the base is 25,000,000, so at
    // level 20 it gains about 2,808 coins and at level 21 about 2,033. "minor" has 5,000,000, and
    // "mini" stands still.
    for (const Case& c :
         {Case{20, "grand", 25e7 * 0.0000112312313}, Case{21, "grand", 25e7 * 0.000008131231231},
          Case{6000, "minor", 5e7 * 0.00000112121312}, Case{20, "mini", 0}}) {
        user().setLevel(c.level);
        tell("jp_data", format(R"({"999":{"%s":[[1,0]]}})", c.jackpot));
        Label& meter = label();
        ASSERT_NE(jackpots().configJackpotUI(999, c.jackpot, 1, meter), nullptr);
        step(0.2);
        double before = shown(meter);
        step(10);
        // The allowance is two percent and one coin, as the text shows whole coins and a rise of 0
        // would otherwise leave no room.
        EXPECT_NEAR(shown(meter) - before, c.rise, c.rise * 0.02 + 1) << c.level << " " << c.jackpot;
        meter.removeFromParent();
    }
}

TEST_F(JackpotTest, followsTheBetAndTheRoom)
{
    tell("jp_data", R"({"999":{"minor":[[1,100],[2,700]]},"8":{"minor":[[4,50]]}})");
    Label& text = label();
    JackpotMeter* meter = jackpots().configJackpotUI(999, "minor", 1, text);
    // In theme 999 the server's 100 is added to a base of 5,000,000 times the multiplier. With a
    // multiplier of 2 that makes 10,000,000 + 700, while theme 8 shows its plain 50.
    EXPECT_EQ(text.text(), "5,000,100");
    meter->updateMul(2);
    step(0.1);
    EXPECT_NEAR(shown(text), 10'000'700, 50);
    meter->resetJPByThemeId(8);
    step(0.1);
    EXPECT_EQ(text.text(), "50");
}

TEST_F(JackpotTest, reckonsTheOutsideMakersJackpots)
{
    constexpr double kBet = 1000, kNow = 1767225600;
    tell("login", R"({"user_id":345})");
    tell("keepalive", R"({"server_time":1767225600})");
    auto first = jackpots().getThemeJackPot(12002, kBet);
    for (int i = 0; i < 6; ++i) {
        auto pool = jackpots().getThemeJackPot(12002, kBet);
        EXPECT_GE(pool.value, 100 * kBet);
        EXPECT_GT(pool.peakValue, pool.value);
        EXPECT_LT(pool.peakValue, 250 * kBet);
        // The third argument is a time in seconds from now. A second before the peak the value is
        // still the same, and a second after it the next peak has moved on.
        EXPECT_EQ(jackpots().getThemeJackPot(12002, kBet, pool.nextPeak - kNow - 1).value, pool.value);
        EXPECT_GT(jackpots().getThemeJackPot(12002, kBet, pool.nextPeak - kNow + 1).nextPeak, pool.nextPeak);
    }
    EXPECT_GT(first.nextPeak, kNow);
    jackpots().setJackpotWin(12002, kNow);
    // The floor goes with the bet asked for: 100 times 2,000 is 200,000.
    EXPECT_EQ(jackpots().getThemeJackPot(12002, 2 * kBet).value, 200 * kBet) << "falls back for the winner";
}

TEST_F(JackpotTest, aStillMeterShowsTheResetValueWithinItsWidth)
{
    tell("jp_data", R"({"999":{"grand":[[1,100],[2,700]]}})");
    Label& text = label();
    JackpotMeter* meter = jackpots().configJackpotUI(999, "grand", 1, text);
    meter->stopRoll();
    meter->fitTo(60, 2);
    meter->updateThemeJackpot(jackpots().takeTier(999, "grand", 2, 2));
    step(1);
    // The reset value is the base alone, 2 times 25,000,000, without the 700 the server has sent.
    EXPECT_EQ(text.text(), "50,000,000");
    EXPECT_NEAR(text.textSize().width * text.scale().x, 60, 1);
}

TEST_F(JackpotTest, aWinnerWithAPictureIsToldOnlyOnceItHasCome)
{
    Ports::Lobby::isEnteredLobby.provide(jackpots(), [] { return true; });
    Http::shared().setSource([](const Http::Request& request) -> std::optional<Http::Answer> {
        if (!request.url.ends_with("/7/picture?width=102&height=102")) return Http::Answer{{404, "", ""}};
        return Http::Answer{{200, "", "a picture"}};
    });
    for (const char* id : {"8", "../7", "7"}) {
        // The check follows the command at once, so it also proves that the id before brought no
        // banner in its half second. "../7" put into the address as it is would end like the one
        // that gets a picture.
        tell("keepalive", format(R"({"broadcast_jackpot":[{"tid":12002,"credits":1,"facebook":"%s"}]})", id));
        EXPECT_FALSE(Stage::shared().overlay().find("banner")) << id;
        step(0.5);
    }
    EXPECT_TRUE(Stage::shared().overlay().find("banner"));
    // The source is shared by the whole process and must not answer for later tests.
    Http::shared().setSource({});
}

TEST_F(JackpotTest, tellsWhoHasWon)
{
    auto news = [] {
        Node* banner = Stage::shared().overlay().find("banner");
        return banner ? banner->need<Label>("desc").text() : "";
    };
    tell("keepalive", R"({"broadcast_jackpot":[{"tid":12002,"credits":1}]})");
    EXPECT_EQ(news(), "") << "the lobby has not been entered";
    Ports::Lobby::isEnteredLobby.provide(jackpots(), [] { return true; });
    // The player's own win is held back until showSelfJackpotNotification, and then waits behind
    // the banner for Ada.
    tell("keepalive", R"({"broadcast_jackpot":[{"tid":12002,"credits":3000,"is_self":1}]})");
    EXPECT_EQ(news(), "") << "the reels may still turn";
    tell("keepalive", R"({"broadcast_jackpot":[{"tid":12002,"credits":2000,"nick_name":"Ada"},
                                               {"tid":8,"credits":1}]})");
    EXPECT_EQ(news(), "Ada won 2,000 coins in Grimvale!");
    jackpots().showSelfJackpotNotification();
    step(4); // one after the other
    EXPECT_EQ(news(), "You won 3,000 coins in Grimvale!");
}

} // namespace
