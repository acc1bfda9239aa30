/*
 * Checks the small helpers that the game shares: server clocks, texts, tables, jackpots, queues
 * and what is stored on the device. The tests don't build on each other. The fixture gives each a
 * virtual clock and a temporary home folder and ends the singletons afterwards, so that state held
 * in them does not reach the next test. Two tests also end them midway, to see what survives in
 * storage.
 */
#include "engine/core/Clock.h"
#include "engine/core/Json.h"
#include "engine/core/Singles.h"
#include "engine/core/Text.h"
#include "engine/core/TimeZone.h"
#include "engine/io/Files.h"
#include "src/Common/DeviceFlags.h"
#include "src/Common/FONTS.h"
#include "src/Common/MirtQueue.h"
#include "src/Common/ServerClock.h"
#include "src/Common/Tables.h"
#include "src/Common/Texts.h"
#include "src/HControllers/CommonJackpot.h"
#include "src/Model/Database.h"
#include "src/Model/User.h"
#include "src/Model/libMM.h"
#include "src/Network/SystemController.h"

#include <gtest/gtest.h>

namespace {

class Common : public testing::Test {
protected:
    Common()
    {
        Clock::useVirtual(1000);
        Files::setHome(Files::temporaryFolder("common"));
    }
    ~Common() override { Singles::endAll(); }
};

TEST_F(Common, serverClocksGoOnBetweenReplies)
{
    EXPECT_EQ(ServerClock::getServerTime(), 0);
    ServerClock::onReply({{"server_time", 4000}});
    EXPECT_DOUBLE_EQ(ServerClock::getNewServerTime(), 4000000) << "until it is told";
    ServerClock::onReply({{"server_time", 5000}, {"server_time_new", 7000}});
    Clock::advance(2.5);
    // Replies tell seconds and the clock gives milliseconds: 5000 s and the 2.5 s since then make
    // 5,002,500.
    EXPECT_DOUBLE_EQ(ServerClock::getServerTime(), 5002500);
    // At 5002.5 s there are 7.5 s left until 5010, given as 8, and -2.5 s until 5000, given as -2:
    // halves go up on both sides of zero.
    EXPECT_EQ(ServerClock::getTsLeftTime(5010), 8);
    EXPECT_EQ(ServerClock::getTsLeftTime(5000), -2);
    EXPECT_EQ(ServerClock::getTsLeftTimeNew({}), -1);
    ServerClock::onReply({{"server_time", 6000}});
    EXPECT_DOUBLE_EQ(ServerClock::getServerTime(), 6000000);
    // The last reply had no `server_time_new`, so this clock runs on from 7000 s, while the other
    // one was set anew.
    EXPECT_DOUBLE_EQ(ServerClock::getNewServerTime(), 7002500);
}

TEST_F(Common, writesSecondsAsTime)
{
    EXPECT_EQ(ServerClock::formatTime(0), "00:00:00");
    EXPECT_EQ(ServerClock::formatTime(3725), "01:02:05");
    EXPECT_EQ(ServerClock::formatTime(3725, true), "02:05");
    // Hours are not wrapped into days and may take more than two digits.
    EXPECT_EQ(ServerClock::formatTime(360000), "100:00:00");
}

TEST_F(Common, shortensNamesByTheirWidth)
{
    // The limit is a width, not a count of letters: ten small letters fit into 10, ten capitals
    // don't. The dots count too, as seven small letters and three dots fill the 10. Characters of
    // several bytes are not cut apart, and bytes that are not UTF-8 come back unchanged.
    const struct {
        const char *name, *shown;
    } cases[] = {
        {"abcdefghijkl", "abcdefg..."},
        {"abcdefghij", "abcdefghij"},
        {"ABCDEFGHIJ", "ABCD..."},
        {"日本語名", "日本語..."},
        {"\xdf\xbf\xdf\xbf\xdf\xbf\xdf\xbf\xdf\xbf\xdf\xbf", "\xdf\xbf\xdf\xbf\xdf\xbf\xdf\xbf..."},
        {"\xff\xff\xff\xff\xff\xff\xff\xff\xff\xff\xff", "\xff\xff\xff\xff\xff\xff\xff\xff\xff\xff\xff"},
    };
    for (const auto& c : cases) EXPECT_EQ(Texts::getShortName(c.name, 10), c.shown);
    EXPECT_EQ(Texts::getShortName("abcdefghijkl", 10, 2), "ab...");
}

TEST_F(Common, writesListsAndReadsDates)
{
    EXPECT_EQ(Texts::table2string(Value::list({1, 2, 3})), "1,2,3");
    // The empty item leaves no comma behind.
    EXPECT_EQ(Texts::table2string(Value::list({"", 2, 3})), "2,3");
    EXPECT_EQ(Texts::serverTimetoNum("2024-05-06 12:30:45"), 20240506123045);
    EXPECT_EQ(Texts::serverTimetoNum("2024-5-6"), 20240506);
}

TEST_F(Common, splitsAtAPattern)
{
    EXPECT_EQ(join(Texts::splitStr_2("com.x.y", "%.", "."), "|"), "com|x|y");
    // Without the third argument the piece after the last match is dropped.
    EXPECT_EQ(join(Texts::splitStr_2("com.x.y", "%."), "|"), "com|x");
    // The dot stands for any character here, so "-1", "-2" and "-3" are the separators, and
    // nothing between the first two gives an empty piece.
    EXPECT_EQ(join(Texts::splitStr_2("a-1-2b-3", "-."), "|"), "a||b");
    EXPECT_TRUE(Texts::splitStr_2("", ",", ",").empty());
}

TEST_F(Common, roundsHalvesUp)
{
    for (auto [value, whole] : {std::pair{2.5, 3}, {2.4, 2}, {-2.5, -2}, {-2.6, -3}})
        EXPECT_EQ(FONTS::getRoundInt(value), whole) << value;
}

TEST_F(Common, convertsSubtractsMergesAndDrawsFromTables)
{
    // Texts that read as numbers become numbers, also in nested tables; "x" does not, and its key
    // is left out.
    Value numbers = Tables::cp({{"a", "12"}, {"b", "x"}, {"c", {{"d", "3"}}}});
    EXPECT_TRUE(numbers.sameAs({{"a", 12}, {"c", {{"d", 3}}}})) << json::write(numbers);
    Value list = Value::list({1, 2, 2, 3});
    // Takes one item away for each one listed, so one of the two 2s stays, and the 9 that isn't
    // there is ignored: 1, 2 remain.
    Tables::minus(list, Value::list({2, 3, 9}));
    // Missing tables are passed over, and the 4 is appended to `list` itself, as the next line
    // shows.
    EXPECT_EQ(Tables::mergeArr({Value(), list, Value(), Value::list({4})}), list);
    EXPECT_EQ(Texts::table2string(list), "1,2,4");
    int drawn = 0;
    // The fourth draw finds the list empty and adds 0 to 1 + 2 + 4.
    for (int i = 0; i < 4; ++i) drawn += static_cast<int>(Tables::randomPop(list).integer());
    EXPECT_EQ(drawn, 7) << "each item once";
}

TEST_F(Common, theFirstEntranceIsOncePerInstallation)
{
    EXPECT_TRUE(DeviceFlags::isFirstEnterGame());
    // Drops what is held in memory, so the second answer has to come from storage.
    Singles::endAll();
    EXPECT_FALSE(DeviceFlags::isFirstEnterGame());
}

TEST_F(Common, summerTimeIsToldApartFromTheZone)
{
    constexpr double kJanuary = 1767225600, kJuly = kJanuary + 190 * 86400;
    setenv("TZ", "EST5EDT,M3.2.0,M11.1.0", 1);
    EXPECT_EQ(TimeZone::summerShift(kJanuary), 0);
    EXPECT_EQ(TimeZone::summerShift(kJuly), 3600);
    unsetenv("TZ");
    // The C library keeps the zone it has read, so unsetting the variable has to be followed by
    // this to reach later tests.
    tzset();
}

TEST_F(Common, commonJackpotsRiseAndFallBack)
{
    ServerClock::onReply({{"server_time_new", 1700000000}});
    User::getInstance();
    SystemController::getInstance().oncmd("login", {{"user_id", 123456}});
    auto meter = CommonJackpot::getThemeCommonJackpotData(100, 1, 12002);
    // The meter rises by 133,333.34 in the 250 s until it falls back, which is about 533.33 a
    // second.
    EXPECT_NEAR(meter.value, 1008533.33, 0.01);
    EXPECT_EQ(meter.nextFallBack, 1700000250);
    EXPECT_NEAR(meter.valueThen, 1141866.67, 0.01);
    EXPECT_EQ(meter.fallBackValue, 1000000);

    // The period began at 1699999875; what was recorded outside of it, or elsewhere, does not count.
    auto valueWith = [](double fellBackAt, double theme) {
        libMM::setIntegerForKey("theme_common_jp_ts_cache", fellBackAt);
        libMM::setIntegerForKey("theme_common_jp_tid_cache", theme);
        return CommonJackpot::getThemeCommonJackpotData(100, 1, 12002).value;
    };
    // A fall back within the period restarts the meter at 1,000,000: 100 s later it has risen by
    // 53,333.33.
    EXPECT_NEAR(valueWith(1699999900, 12002), 1053333.33, 0.01);
    EXPECT_EQ(valueWith(1699999900, 12003), meter.value);
    EXPECT_EQ(valueWith(1699999800, 12002), meter.value);
    EXPECT_EQ(valueWith(1700000001, 12002), meter.value);
}

TEST_F(Common, scoresJackpotWins)
{
    // The score is win / bet times a factor that grows with the bet, without the fraction:
    // 3,000,000 / 450,000 = 6.67, times 5 gives 33. At 75,000 the factor is a half, so 40 becomes
    // 20. A bet of 0 scores 0 instead of dividing.
    const struct {
        double bet, win, score;
    } cases[] = {
        {150000, 3000000, 20}, {450000, 3000000, 33},  {1500000, 10000000, 200},
        {75000, 3000000, 20},  {18000000, 1e9, 55555}, {300000, -1000000, -10},
        {0, 1000, 0},
    };
    for (const auto& c : cases) EXPECT_EQ(CommonJackpot::getUsualJpRankScore(c.bet, c.win), c.score) << c.bet;
}

TEST_F(Common, queuesAreOpenAtBothEnds)
{
    MirtQueue<Value> queue;
    EXPECT_FALSE(queue.deQueue().exists());
    for (int i = 1; i <= 4; ++i) queue.enQueue(i);
    queue.push(0);
    // Removes 0, 2 and 4 wherever they are, and keeps 1 and 3 in their order.
    queue.iterateDelete([](const Value& value) { return value.integer() % 2 == 0; });
    EXPECT_EQ(queue.peekLast().number(), 3);
    EXPECT_EQ(queue.deQueue().number(), 1);
    EXPECT_EQ(queue.getSize(), 1u);
}

TEST_F(Common, deviceStoresKeepValues)
{
    Database("slots.db").set("settings", {{"sound", false}, {"ids", Value::list({1, 2})}});
    Singles::endAll();
    Database database("slots.db");
    Value settings = database.get("settings");
    // Changes a copy; the store keeps false until `set` is called on it. The default of true in
    // the next line makes a lost value fail too.
    settings.set("sound", true);
    EXPECT_EQ(database.get("settings")["sound"].boolean(true), false);
    EXPECT_EQ(database.get("settings")["ids"].length(), 2u);
    EXPECT_EQ(database.get("missing", 7).number(), 7);
}

} // namespace
