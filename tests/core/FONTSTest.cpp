/*
 * Pins down how numbers and coins are written for the player: in full with commas, or shortened
 * with a unit such as K or M. Most tests run a table in which a row holds one number and the text
 * wanted from several calls, so a column shows one set of arguments across small, large and
 * borderline values. The coin tests also depend on state: the worth of a dollar in DataCenter and
 * the bet text offered by a port. Both call Singles::endAll at their end so that later tests start
 * without it.
 */
#include "src/Common/FONTS.h"
#include "engine/core/Singles.h"
#include "engine/scene/Node.h"
#include "src/Model/DataCenter.h"
#include "src/Ports/HeaderFooter.h"

#include <gtest/gtest.h>

namespace {

// Down goes towards minus infinity, so -1234 becomes -1.24K. Up depends on the function: format
// and formatByCount4 take the nearest value, 1234 giving 1.23K, while formatByExactLength goes to
// the next higher one, 123456 giving 124K in four characters.
constexpr bool kDown = true, kUp = false;
constexpr std::nullopt_t kNone = std::nullopt;

TEST(FONTS, writesNumbersInFullAndShort)
{
    const struct {
        double n;
        const char *compact, *decimals, *whole, *twoDigits, *fourDigits, *rounded, *full, *fullUp;
    } cases[] = {
        {0, "0", "0.00", "0", "0", "0", "0", "0", "0"},
        {999, "999", "999.00", "999", "999", "999", "999", "999", "999"},
        {1000, "1K", "1.00K", "1K", "1K", "1K", "1K", "1,000", "1,000"},
        {1200, "1.2K", "1.20K", "1K", "1.2K", "1.2K", "1.2K", "1,200", "1,200"},
        {1234, "1.23K", "1.23K", "1K", "1.2K", "1.234K", "1.23K", "1,234", "1,234"},
        {9876, "9.87K", "9.88K", "9K", "9.8K", "9.876K", "9.88K", "9,876", "9,876"},
        {99999, "99.99K", "100.00K", "99K", "99K", "99.99K", "100K", "99,999", "99,999"},
        {123456, "123.45K", "123.46K", "123K", "123K", "123.4K", "123.46K", "123,456", "123,456"},
        {999999, "999.99K", "1000.00K", "999K", "999K", "999.9K", "1000K", "999,999", "999,999"},
        {1999999, "1.99M", "2.00M", "1M", "1.9M", "1.999M", "2M", "1,999,999", "1,999,999"},
        {1234567890123, "1.23T", "1.23T", "1T", "1.2T", "1.234T", "1.23T", "1,234,567,890,123",
         "1,234,567,890,123"},
        {2.5, "2", "2.00", "2", "2", "2", "2", "2", "3"},
        {-1234, "-1.24K", "-1.23K", "-2K", "-1.3K", "-1.234K", "-1.23K", "-1,234", "-1,234"},
        {-123456, "-123.46K", "-123.46K", "-124K", "-123.5K", "-123.456K", "-123.46K", "-123,456",
         "-123,456"},
        {1e20, "100000Q", "100000.00Q", "100000Q", "100000Q", "100000Q", "100000Q",
         "100,000,000,000,000,000,000", "100,000,000,000,000,000,000"},
    };
    for (const auto& c : cases) {
        SCOPED_TRACE(c.full);
        // Cuts to two decimals and drops zeros at the end: 9876 is 9.87K, 1200 is 1.2K.
        EXPECT_EQ(FONTS::format(c.n), c.compact);
        // Rounds to the nearest and keeps both places. The unit is chosen before rounding, so
        // 999999 becomes 1000.00K and not 1.00M.
        EXPECT_EQ(FONTS::format(c.n, false, true), c.decimals);
        EXPECT_EQ(FONTS::format(c.n, false, false, 1), c.whole);
        // Decimals are left only if the digits before the point leave room: 1234 gives 1.2K, 99999
        // gives 99K.
        EXPECT_EQ(FONTS::format(c.n, false, false, 2), c.twoDigits);
        EXPECT_EQ(FONTS::format(c.n, false, false, 4), c.fourDigits);
        EXPECT_EQ(FONTS::format(c.n, false, false, 0, kUp), c.rounded);
        EXPECT_EQ(FONTS::format(c.n, true), c.full);
        EXPECT_EQ(FONTS::format(c.n, true, false, 0, kUp), c.fullUp);
    }
    // A value this close to a whole number counts as that number; plain cutting would give 999.
    EXPECT_EQ(FONTS::format(999.9999995, true), "1,000");
    // Cutting goes down below zero as well, so -0.4 is -1 and not 0.
    EXPECT_EQ(FONTS::format(-0.4, true), "-1");
    // Doubles of this size lie 256 apart, and the nearest one to the literal ends in 768.
    EXPECT_EQ(FONTS::format(1234567890123456789.0, true), "1,234,567,890,123,456,768");
}

TEST(FONTS, choosesTheLongestFormThatFits)
{
    const struct {
        double n;
        const char *fiveDown, *five, *fiveWhole, *four, *threeWhole, *eight, *fifteen, *sixUp;
    } cases[] = {
        {7, "7", "7", "7", "7", "7", "7", "7", "7"},
        {1000, "1K", "1K", "1,000", "1K", "1K", "1K", "1,000", "1K"},
        {1234, "1.23K", "1.23K", "1,234", "1.2K", "1K", "1.23K", "1,234", "1.23K"},
        {9876, "9.87K", "9.87K", "9,876", "9.9K", "9K", "9.87K", "9,876", "9.88K"},
        {12345, "12.3K", "12.3K", "12K", "12K", "12K", "12.34K", "12,345", "12.35K"},
        {99999, "99.9K", "100K", "99K", "99K", "99K", "99.99K", "99,999", "100K"},
        {123456, "123K", "123K", "123K", "123K", "123,456", "123.45K", "123,456", "123.5K"},
        {999999, "999K", "999K", "999K", "999K", "999,999", "999.99K", "999,999", "1000K"},
        {1234567, "1.23M", "1.23M", "1M", "1.2M", "1M", "1,234K", "1,234,567", "1,235K"},
        {123456789, "123M", "123M", "123M", "123M", "123,456,789", "123,456K", "123,456,789", "123.5M"},
        {98765432109, "98.7B", "98.8B", "98B", "98B", "98B", "98,765M", "98,765,432,109", "98.77B"},
        {1234567890123, "1.23T", "1.23T", "1T", "1.2T", "1T", "1,234B", "1,234,567,890K", "1,235B"},
    };
    for (const auto& c : cases) {
        SCOPED_TRACE(c.fifteen);
        EXPECT_EQ(FONTS::formatByCount4(c.n, 5, true, kDown), c.fiveDown);
        // Without a rounding argument two decimals are cut but a single one is rounded: 9876 is
        // 9.87K in five characters and 9.9K in four.
        EXPECT_EQ(FONTS::formatByCount4(c.n, 5, true), c.five);
        // Without decimals the full number wins if it fits with its comma, as 1,234 does in five
        // characters; 12,345 needs six and becomes 12K.
        EXPECT_EQ(FONTS::formatByCount4(c.n, 5), c.fiveWhole);
        EXPECT_EQ(FONTS::formatByCount4(c.n, 4, true), c.four);
        // If no short form fits, the number comes in full: 123K already has four characters, so
        // 123456 stays 123,456.
        EXPECT_EQ(FONTS::formatByCount4(c.n, 3, false, kDown), c.threeWhole);
        EXPECT_EQ(FONTS::formatByCount4(c.n, 8, true), c.eight);
        EXPECT_EQ(FONTS::formatByCount4(c.n, 15), c.fifteen);
        EXPECT_EQ(FONTS::formatByCount4(c.n, 6, true, kUp), c.sixUp);
    }
    // The value is cut to two decimals first and then filled with zeros up to the length, so the
    // third decimal is 0 and not the 4 of 1.234.
    EXPECT_EQ(FONTS::formatByCount4(1234, 6, true, kDown, true), "1.230K");
    EXPECT_EQ(FONTS::formatByCount4(12000, 6, true, kDown, true), "12.00K");
    EXPECT_EQ(FONTS::formatByCount4(12345, 7, true, kDown, true), "12.340K");
    // The last argument sets the unit to B, of which 1234567 has not even one.
    EXPECT_EQ(FONTS::formatByCount4(1234567, 5, false, kDown, false, 4), "0B");
}

TEST(FONTS, comesCloseToALength)
{
    const struct {
        double n;
        const char *five, *fourUp, *fiveFilled, *twoPlaces, *sevenFilled, *eight;
    } cases[] = {
        {7, "7", "7", "7.000", "7.00", "7.00000", "7"},
        {1234, "1,234", "1,234", "1,234", "1,234", "1.2400K", "1.234K"},
        {12345, "12,345", "13K", "12,345", "12,345", "12.350K", "12.345K"},
        {99950, "99,950", "100K", "99,950", "99,950", "99.950K", "99,950"},
        {123456, "123K", "124K", "123K", "124K", "123,456", "123.456K"},
        {999500, "1M", "1M", "999K", "1M", "999,500", "999,500"},
        {999999, "1M", "1M", "999K", "1.00M", "999,999", "999.999K"},
        {1234567, "1.23M", "1.3M", "1.23M", "1.24M", "1.2400M", "1,234,567"},
        {123200000, "123M", "124M", "123M", "124M", "123.20M", "123.2M"},
        {1234567890, "1.23B", "1.3B", "1.23B", "1.24B", "1.2400B", "1.23457B"},
    };
    for (const auto& c : cases) {
        SCOPED_TRACE(c.eight);
        // Commas are not held against the length: 12345 stays 12,345 at five. Rounding may carry
        // into the next unit, so 999999 goes from 1000K on to 1M.
        EXPECT_EQ(FONTS::formatByExactLength(c.n, 5), c.five);
        EXPECT_EQ(FONTS::formatByExactLength(c.n, 4, kNone, kUp), c.fourUp);
        // Rounded down, 999999 stays at 999K, and 7 is filled to 7.000, where the point counts as
        // a character.
        EXPECT_EQ(FONTS::formatByExactLength(c.n, 5, kNone, kDown, true), c.fiveFilled);
        EXPECT_EQ(FONTS::formatByExactLength(c.n, 5, 2, kUp), c.twoPlaces);
        // Two places are rounded up first and zeros follow: 1234 becomes 1.24, then 1.2400K with
        // seven characters.
        EXPECT_EQ(FONTS::formatByExactLength(c.n, 7, 2, kUp, true), c.sevenFilled);
        EXPECT_EQ(FONTS::formatByExactLength(c.n, 8), c.eight);
    }
    // A length of zero leaves the number as it is, decimals included.
    EXPECT_EQ(FONTS::formatByExactLength(1234.4, 0), "1234.4");
    // The minus sign takes one of the five characters, so a single decimal is left. The nearest
    // value is -1.2M, while rounding down in the next line gives -1.3M.
    EXPECT_EQ(FONTS::formatByExactLength(-1234567, 5), "-1.2M");
    EXPECT_EQ(FONTS::formatByExactLength(-1234567, 5, kNone, kDown), "-1.3M");
}

TEST(FONTS, coinsFollowTheirWorth)
{
    // No worth of a dollar is stored yet, so the coins come in full, with the fraction cut off.
    EXPECT_EQ(FONTS::formatCoinsByCount(1234567.8), "1,234,567");
    // The worth of a dollar sets the smallest unit of the long form: K at 2e9 coins, M at 2e12.
    // Amounts below that unit stay in full, so 123456 is written out at 2e12. The length can force
    // a larger unit: 123,456,789M has twelve characters, one too many for eleven, which leads to
    // 123,457B.
    const struct {
        double perDollar, n;
        int length;
        bool isShort;
        const char* text;
    } cases[] = {
        {2e9, 999, 18, false, "999"},        {2e9, 1234, 18, false, "2K"},
        {2e9, 12345, 18, false, "13K"},      {2e9, 1234567, 18, false, "1,235K"},
        {2e9, 1234050, 18, false, "1,234K"}, {2e9, 123456789012345, 11, false, "123,457B"},
        {2e9, 1234, 16, true, "1.23K"},      {2e9, 1234567, 16, true, "1,234K"},
        {2e9, 123456, 5, true, "123K"},      {2e9, 1234567, 5, true, "1.23M"},
        {2e12, 1234, 18, false, "1,234"},    {2e12, 123456, 18, false, "123,456"},
        {2e12, 1234567, 18, false, "2M"},    {2e12, 1234567890, 18, false, "1,235M"},
    };
    for (const auto& c : cases) {
        DataCenter::set("user.one_dollar_coins", c.perDollar);
        // The short rows ask for cutting; the long ones leave the rounding to the function, which
        // makes 2K of 1234.
        auto rounding = c.isShort ? std::optional(kDown) : kNone;
        EXPECT_EQ(FONTS::formatCoinsByCount(c.n, c.length, c.isShort, rounding), c.text);
    }
    Singles::endAll();
}

TEST(FONTS, coinsInAThemeHaveTheUnitOfTheBet)
{
    std::string bet;
    Node footer;
    // The provider reads bet anew at each call, so the assignments below take effect without
    // providing it again.
    Ports::HeaderFooter::betText.provide(footer, [&] { return Value(bet).text(); });
    EXPECT_EQ(FONTS::formatCoinsInTheme(1234567), "1,234,567");
    bet = "50K";
    // The coins take the K of the bet, even though M would be shorter.
    EXPECT_EQ(FONTS::formatCoinsInTheme(1234567), "1,235K");
    bet = "1.5T";
    // The amount is far below one T, so the unit of the bet is of no use and the usual short form
    // stands in.
    EXPECT_EQ(FONTS::formatCoinsInTheme(1234567), "1.23M");
    Singles::endAll();
}

TEST(FONTS, smallerFormats)
{
    using Texts = std::vector<std::pair<std::string, const char*>>;
    // The texts are made while the table is built. minusOneZero takes a tenth of a shortened
    // number, 1,250K to 125K, but leaves decimals and numbers without a unit alone. subLastNum
    // takes one from the last digit shown, borrowing where needed: 1,000K becomes 999K, and 2.01K
    // becomes 2K because zeros after the point are dropped.
    const Texts cases{
        {FONTS::formatByCount(1234567, 5), "1M"},
        {FONTS::formatByCount(1234567, 8), "1,234K"},
        {FONTS::formatByCount(123456, 8), "123,456"},
        {FONTS::formatByCount(999999, 5), "999K"},
        {FONTS::formatByCount(1999, 4), "1K"},
        {FONTS::formatByCount(1999999, 5), "2M"},
        {FONTS::formatByCount(999, 2), "0K"},
        {FONTS::formatByCount3(1234567, 4), "1M"},
        {FONTS::formatByCount3(1234567, 5), "1234K"},
        {FONTS::formatByCount3(1e15, 20), "1000000000000000"},
        {FONTS::formatByCount2(1234, 5, true), "1.23K"},
        {FONTS::formatByCount2(12345, 5, true), "12K"},
        {FONTS::formatByCount2(1234567, 5, true), "1.23M"},
        {FONTS::formatByCount2(1234, 6, true), "1,234"},
        {FONTS::formatByCount2(12345, 6, true), "12.34K"},
        {FONTS::formatByCount2(123456, 7, true), "123,456"},
        {FONTS::formatNumber(12.5), "12.5"},
        {FONTS::formatNumber(10), "10"},
        {FONTS::formatNumber(3.14159), "3.14"},
        {FONTS::formatNumber(1.999), "2"},
        {FONTS::formatNumber(100, 0), "100"},
        {FONTS::formatNumber(12.345, 1), "12.3"},
        {FONTS::format2(1234567).first + FONTS::format2(1234567).second, "1.23M"},
        {FONTS::format2(1e12).first + FONTS::format2(1e12).second, "1000B"},
        {FONTS::format2(123.456).first + FONTS::format2(123.456).second, "123.46"},
        {FONTS::minusOneZero("1,250K"), "125K"},
        {FONTS::minusOneZero("12,345M"), "1,234M"},
        {FONTS::minusOneZero("25K"), "2K"},
        {FONTS::minusOneZero("1.5K"), "1.5K"},
        {FONTS::minusOneZero("1,000"), "1,000"},
        {FONTS::subLastNum("1,123.43T"), "1,123.42T"},
        {FONTS::subLastNum("2.01K"), "2K"},
        {FONTS::subLastNum("10K"), "9K"},
        {FONTS::subLastNum("1,000K"), "999K"},
        {FONTS::subLastNum("1K"), "0K"},
        {FONTS::subLastNum("1,234"), "1,234"},
        {FONTS::int2String(2e13), "20000000000000"},
        {FONTS::int2String(1.5), "1.5"},
        {FONTS::int2String(0.1 + 0.2), "0.3"},
    };
    for (const auto& [text, wanted] : cases) EXPECT_EQ(text, wanted);
}

TEST(FONTS, cutsAndRoundsNumbers)
{
    EXPECT_EQ(FONTS::formatDecimal(1.239, 2), 1.23);
    // 0.29 * 100 is slightly below 29 as a double, so a bare floor would give 0.28.
    EXPECT_EQ(FONTS::formatDecimal(0.29, 2), 0.29);
    EXPECT_EQ(FONTS::formatDecimal(-1.5), -2);
    // Negative places count as none.
    EXPECT_EQ(FONTS::formatDecimal(1.5, -1), 1);
    // The double nearest to 1.005 lies just below it, so it rounds down to 1.
    EXPECT_EQ(FONTS::decimalNumFunc(1.005), 1);
    // 0.125 is exact in binary and lies halfway; the tie goes to the even digit.
    EXPECT_EQ(FONTS::decimalNumFunc(0.125), 0.12);
    EXPECT_EQ(FONTS::decimalNumFunc(1.23456, 3), 1.235);
    // Nine steps: a ninth of -1000 is -111.1, rounded away from zero to -112, and the last step is
    // the total itself, since nine times -112 would overshoot to -1008.
    EXPECT_EQ(FONTS::getSubSteps(-1000),
              (std::vector<double>{-112, -224, -336, -448, -560, -672, -784, -896, -1000}));
    // Totals nearer to zero than -100 get no steps.
    EXPECT_TRUE(FONTS::getSubSteps(-99).empty());
    EXPECT_EQ(FONTS::getSubSteps(-100).back(), -100);
}

} // namespace
