#pragma once

#include <optional>
#include <string>
#include <string_view>
#include <utility>
#include <vector>

/// How numbers are written on the screen: coins, chips, tokens, bets, progress.
///
/// `isRoundDown` is true to cut, false to round up; without it each format does what its comment says.
namespace FONTS {

/// With `all` in full, "1,234,567", cut. Without it short, "1.23M", cut to two decimals; `decimal` keeps both
/// of them always, rounded; `digits` limits the short form to that many digits, 1 to the whole part.
std::string format(double n, bool all = false, bool decimal = false, int digits = 0,
                   std::optional<bool> isRoundDown = {});
/// At most `decimal` decimals, rounded, without zeros at the end.
std::string formatNumber(double num, int decimal = 2);
/// Exactly two decimals, without commas.
std::string format_decimal(double n);
/// The short form's number, rounded, and its unit up to "B".
std::pair<std::string, std::string> format2(double n);

// --- For rolling numbers ---

/// In full, and short with two decimals from `abbrMinValue` on (-1: never). `deZero` drops the trailing zeros
/// of a short form that has no unit.
std::string dealValueToRetString(double value, double abbrMinValue = 1e8, bool deZero = true);
/// In the largest of the units "K", "M" and "B" that leaves a number above 10 to the power `count`, cut.
std::string parseValueWithKB(double value, int count);
/// In full; can be passed as a label's parser.
std::string parseValueWithoutKB(double value);

// --- At most so many characters, as far as possible ---

/// In full, else in the first unit that fits: "1,234K".
std::string formatByCount(double n, size_t count);
/// The same without commas.
std::string formatByCount3(double n, size_t count);
/// The longest form that fits: in full, in a unit, or with `decimal` in the short form. `addZero` fills
/// decimals up to the limit; `fixedType` forces a form: 2 "K", 3 "M", 4 "B", 7 "T", 8 "Q", 9 "S", 10 "N", 11
/// "Z", 5 and 6 short with one and two decimals.
std::string formatByCount4(double num, int maxLen = 5, bool decimal = false,
                           std::optional<bool> isRoundDown = {}, bool addZero = false, int fixedType = 0);
/// The achievement store's variant.
std::string formatByCount2(double num, int maxLen, bool decimal = false);
/// For coins: where they are worth little, thousands or millions are the smallest unit. Rounds up.
std::string formatCoinsByCount(double num, int maxLen = 18, bool decimal = false,
                               std::optional<bool> isRoundDown = {}, bool addZero = false);
/// For bets: as close to the length as a form comes. Rounds to the nearest.
std::string formatByExactLength(double num, int targetLen, std::optional<int> decimalPlaces = {},
                                std::optional<bool> isRoundDown = {}, bool addZero = false);
/// Formats in the unit of the bet that the theme's footer shows.
std::string formatCoinsInTheme(double num);
/// The player's coins for a millionth of a dollar, with the VIP multiplier.
double coinInflation();

// --- Formatted amounts ---

/// A tenth of an amount with a unit: "1,250K" gives "125K".
std::string minusOneZero(std::string_view text);
/// An amount with a unit, lowered by one of its last digit: what is not full yet never looks full.
std::string subLastNum(std::string_view text);

// --- Parts of the formats ---

/// All digits of a whole number; others with at most 14 digits.
std::string int2String(double number);
/// Commas between the thousands of a written number.
std::string group(std::string_view number);
/// Cut to so many decimals.
double formatDecimal(double value, int count = 0);
/// Rounded to so many decimals.
double decimalNumFunc(double number, int digit = 2);
/// The nearest whole number. Halves go up: -2.5 gives -2, where std::round gives -3.
double getRoundInt(double theValue);
/// What a decrease has taken away after each step of its count; none for less than ten a step.
std::vector<double> getSubSteps(double changeValue, int changeCount = 9);

} // namespace FONTS
