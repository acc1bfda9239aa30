/*
 * Formats amounts for display: with commas, shortened with a unit letter, or limited to a number
 * of characters. Most of the functions build on a few helpers: fixed() prints, commas() picks the
 * unit, int2String() and group() write whole amounts. A second set works on finished texts or
 * rounds numbers. Amounts are doubles, so several steps guard against binary fractions that fall
 * just short of the decimal value.
 */
#include "src/Common/FONTS.h"

#include "engine/core/Text.h"

#include <algorithm>
#include <cmath>
#include <cstdlib>

namespace {

constexpr const char* kDigits = "0123456789";
constexpr std::string_view kUnits[] = {"", "K", "M", "B", "T", "Q"};

double power10(int exponent)
{
    return std::pow(10.0, exponent);
}

std::string fixed(double value, int decimals)
{
    return ::format("%.*f", decimals, value);
}

double read(const std::string& text)
{
    return std::strtod(text.c_str(), nullptr);
}

/// How many commas a whole number has.
int commas(double whole)
{
    // Counted on the rounded text: 1250000 has 7 digits, so (7 - 1) / 3 = 2, which is also the
    // index of "M" in kUnits.
    return (static_cast<int>(fixed(std::fabs(whole), 0).size()) - 1) / 3;
}

std::string shortForm(double n, bool decimal, int digits, bool cuts)
{
    n = std::nearbyint(n) + 0.0; // no "-0"
    // Q is the last unit; larger amounts just get more digits in front of it.
    int unit = std::min(5, commas(n));
    double value = n / power10(3 * unit);
    std::string letter(kUnits[unit]);
    if (decimal) return fixed(value, 2) + letter;

    double whole = std::floor(value);
    if (digits == 1) return FONTS::int2String(whole) + letter;
    int wholeDigits = whole < 10 ? 1 : whole < 100 ? 2 : 3;
    // `digits` counts those before the point too: 12345 with 3 digits is 12.345, leaves one
    // decimal and gives "12.3K". With 0 there are up to two decimals.
    int decimals = digits ? std::max(0, digits - wholeDigits) : 2;
    double scale = power10(decimals);
    // 1.15 * 100 is slightly below 115 as a double; the small addition keeps floor from turning it
    // into 1.14.
    if (cuts) value = std::floor(value * scale + 1e-9) / scale;
    return FONTS::formatNumber(value, decimals) + letter;
}

template <class Write>
std::string firstThatFits(double n, size_t count, Write write)
{
    // The limit includes commas and the unit. For 1234567 and 5 characters, "1,234,567" and
    // "1,234K" are too long and "1M" fits. If nothing fits, the text with the last unit is
    // returned.
    std::string text = write(n);
    for (size_t unit = 1; text.size() > count && unit < std::size(kUnits); ++unit) {
        n /= 1000;
        text = write(n) + std::string(kUnits[unit]);
    }
    return text;
}

std::string withoutTrailingZeros(std::string text)
{
    // Without a point the zeros belong to the whole number, so "100" must stay as it is.
    if (text.find('.') == text.npos) return text;
    text.erase(text.find_last_not_of('0') + 1);
    if (text.back() == '.') text.pop_back();
    return text;
}

} // namespace

std::string FONTS::format(double n, bool all, bool decimal, int digits, std::optional<bool> isRoundDown)
{
    bool cuts = isRoundDown.value_or(true);
    if (!all) return shortForm(n, decimal, digits, cuts);
    // Rounding down tolerates a tiny shortfall, so 28.9999999 still gives 29. Otherwise a fraction
    // counts as a whole one more.
    return group(int2String(cuts ? std::floor(n + 0.000001) : std::ceil(n)));
}

std::string FONTS::formatNumber(double num, int decimal)
{
    return withoutTrailingZeros(fixed(num, decimal));
}

std::string FONTS::format_decimal(double n)
{
    return fixed(n, 2);
}

std::pair<std::string, std::string> FONTS::format2(double n)
{
    // Stops at B, so 5 trillion gives "5000" and "B".
    int unit = std::min(3, commas(std::trunc(n)));
    return {formatNumber(n / power10(3 * unit)), std::string(kUnits[unit])};
}

std::string FONTS::dealValueToRetString(double value, double abbrMinValue, bool deZero)
{
    // An `abbrMinValue` of -1 turns shortening off.
    if (abbrMinValue == -1 || value < abbrMinValue) return format(value, true);
    std::string text = format(value, false, true);
    return deZero ? withoutTrailingZeros(text) : text;
}

std::string FONTS::parseValueWithKB(double value, int count)
{
    // Tries the largest unit first. With a count of 3, K begins above 1,000,000: 1,500,000 becomes
    // "1,500K", while exactly 1,000,000 is written out.
    for (int unit = 3; unit > 0; --unit)
        if (value > power10(count + 3 * unit))
            return format(std::floor(value / power10(3 * unit)), true) + std::string(kUnits[unit]);
    return format(value, true);
}

std::string FONTS::parseValueWithoutKB(double value)
{
    return format(value, true);
}

std::string FONTS::formatByCount(double n, size_t count)
{
    return firstThatFits(n, count, [](double value) { return format(value, true); });
}

std::string FONTS::formatByCount3(double n, size_t count)
{
    return firstThatFits(n, count, [](double value) { return int2String(std::floor(value)); });
}

std::string FONTS::minusOneZero(std::string_view text)
{
    size_t unit = text.find_first_not_of("0123456789,");
    // Digits after the unit mean a decimal point or something else that cannot simply be divided,
    // so "1.25K" comes back unchanged, as does a number without a unit. "1,250K" becomes "125K".
    if (unit == text.npos || text.find_first_of(kDigits, unit) != text.npos) return std::string(text);
    std::string digits = replaceAll(std::string(text.substr(0, unit)), ",", "");
    if (digits.empty()) return std::string(text);
    return group(fixed(read(digits) / 10, 0)) + std::string(text.substr(unit));
}

std::string FONTS::subLastNum(std::string_view text)
{
    auto isLetter = [](char c) { return (c >= 'A' && c <= 'Z') || (c >= 'a' && c <= 'z'); };
    if (text.empty() || !isLetter(text.back())) return std::string(text);
    std::string number(text);
    std::erase_if(number, [&](char c) { return c == ',' || c == '|' || isLetter(c); });
    size_t point = number.find('.');
    int decimals = point == number.npos ? 0 : static_cast<int>(number.size() - point - 1);
    // Lowers the last digit shown by one: "1.25M" has two decimals, loses 0.01 and becomes
    // "1.24M".
    return group(int2String(read(number) - power10(-decimals))) + text.back();
}

std::string FONTS::int2String(double number)
{
    // Adding 0.0 turns -0 into 0. For fractions, 14 significant digits hide binary noise.
    return number == std::floor(number) ? fixed(number + 0.0, 0) : ::format("%.14g", number);
}

std::string FONTS::group(std::string_view number)
{
    std::string text(number);
    // Takes the first run of digits, so a sign before it and decimals after it stay untouched.
    size_t first = text.find_first_of(kDigits), end = text.find_first_not_of(kDigits, first);
    if (first == text.npos) return text;
    // Goes from right to left, so an inserted comma does not shift the places still to come:
    // "-1234567.89" becomes "-1234,567.89" and then "-1,234,567.89".
    for (size_t at = std::min(end, text.size()); at > first + 3;) text.insert(at -= 3, ",");
    return text;
}

double FONTS::formatDecimal(double value, int count)
{
    double scale = power10(std::max(0, count));
    return std::floor(read(::format("%.14g", value * scale))) / scale; // 0.29 x 100 is a little less than 29
}

double FONTS::decimalNumFunc(double number, int digit)
{
    // Rounds, unlike formatDecimal(), which cuts. Infinity and NaN become 0.
    return std::isfinite(number) ? read(fixed(number, digit)) : 0;
}

double FONTS::getRoundInt(double theValue)
{
    double below = std::floor(theValue);
    // Halves go up below zero too: -2.5 gives -2, where std::round would give -3.
    return theValue - below >= 0.5 ? below + 1 : below;
}

std::vector<double> FONTS::getSubSteps(double changeValue, int changeCount)
{
    // Only drops are split, and only those of at least 10 for each step and 10 more: 4 steps need
    // 50. Otherwise the list is empty.
    if (changeValue >= 0 || -changeValue < (changeCount + 1) * 10) return {};
    double step = std::floor(changeValue / changeCount);
    std::vector<double> steps;
    for (int i = 1; i < changeCount; ++i) steps.push_back(i * step);
    // The steps are running totals, and the last is the exact change, whatever floor did to the
    // others: -110 in 4 steps gives -28, -56, -84 and -110.
    steps.push_back(changeValue);
    return steps;
}
