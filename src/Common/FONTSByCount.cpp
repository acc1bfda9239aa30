/*
 * Estimates from the digit count how long a number would be in full, with a unit letter or in the
 * short form, takes the longest estimate within the limit and then writes the text. The formats by
 * count share that path: each fills a list of choices, longest() picks one, and inUnit() or
 * format() writes it. The order of a list matters, since the first of equal lengths wins.
 * formatByExactLength goes the other way round: it writes out its candidates and compares their
 * real sizes.
 */
#include "src/Common/FONTS.h"

#include "engine/core/Text.h"
#include "src/Model/DataCenter.h"
#include "src/Ports/HeaderFooter.h"

#include <algorithm>
#include <cmath>
#include <cstdlib>

// The formats that choose among several forms of a number the longest one that fits.

namespace {

// The index is the power of 1000; the blank holds place 0, a number without a unit.
constexpr std::string_view kUnitLetters = " KMBTQSNZ";

// Forms by their numbers, which callers know.
enum Form { kFull = 1, kThousands = 2, kOneDecimal = 5, kTwoDecimals = 6 };
// The place in the list plus one is the unit: form 7 stands fourth and is "T". 5 and 6 belong to
// the short forms.
constexpr int kUnitForms[] = {2, 3, 4, 7, 8, 9, 10, 11}; // thousands, millions, ...

struct Choice {
    int form;
    double length; // as estimated from the number of digits
};

/// The form with the greatest length that fits, the first of equal ones; in full when none does.
int longest(const std::vector<Choice>& choices, int maxLen)
{
    Choice best{kFull, 0};
    for (const Choice& choice : choices)
        if (choice.length <= maxLen && choice.length > best.length) best = choice;
    return best.form;
}

int unitOf(int form)
{
    auto found = std::find(std::begin(kUnitForms), std::end(kUnitForms), form);
    return static_cast<int>(found - std::begin(kUnitForms)) + 1;
}

std::string inUnit(double num, int form, std::optional<bool> isRoundDown)
{
    int unit = form == kFull ? 0 : unitOf(form);
    std::string text = FONTS::format(num / std::pow(1000.0, unit), true, false, 0, isRoundDown);
    return unit ? text + kUnitLetters[unit] : text;
}

double fullLength(int digits)
{
    return digits + (digits - 1) / 3;
}

void addUnits(std::vector<Choice>& choices, int digits, double fullLength, int mostUnit)
{
    // Each unit takes away three digits and a comma, and the letter adds one: 7 digits are 9
    // characters in full, 6 as "1,234K" and 2 as "1M". The test leaves at least one digit before
    // the letter.
    for (int unit = 1; unit <= mostUnit; ++unit)
        if (digits > 3 * unit) choices.push_back({kUnitForms[unit - 1], fullLength + 1 - 4 * unit});
}

double shortLength(int digits, int decimals)
{
    // Above three digits, the 3 stands for the first digit, the point and the letter: 7 digits
    // with two decimals give 0 + 3 + 2 = 5, as in "1.23M".
    return digits <= 3 ? digits : (digits - 1) % 3 + 3 + decimals;
}

int digitsOf(double whole)
{
    return static_cast<int>(FONTS::int2String(whole).size());
}

/// "12.34K" with one decimal less when it is too long.
std::string withOneDecimal(const std::string& text, int maxLen, bool cuts)
{
    if (static_cast<int>(text.size()) <= maxLen) return text;
    char* unit = nullptr;
    double number = std::strtod(text.c_str(), &unit);
    // The small addend keeps a product just below a whole number from losing a step. "12.36K" is
    // cut to "12.3K"; without `cuts`, formatNumber rounds it to "12.4K".
    if (cuts) number = std::floor(number * 10 + 1e-6) / 10;
    return FONTS::formatNumber(number, 1) + unit;
}

/// "12K" as "12.00K", up to the length.
std::string filled(const std::string& text, int length)
{
    char* unit = nullptr;
    double number = std::strtod(text.c_str(), &unit);
    // The 2 is for the point and the letter: "12K" at length 6 has room for two decimals. A number
    // without a unit stays as it is, and so does "1,234K", where strtod stops at the comma.
    int decimals = length - digitsOf(std::trunc(number)) - 2;
    bool isShort = static_cast<int>(text.size()) < length && *unit && *unit != ',';
    return isShort && decimals > 0 ? format("%.*f%s", decimals, number, unit) : text;
}

// --- formatByExactLength ---

double rounded(double value, int decimals, std::optional<bool> isRoundDown)
{
    double scale = std::pow(10.0, decimals);
    if (isRoundDown) {
        value *= scale;
        // The tolerance absorbs floating-point error, so that a value meant to be exact does not
        // move a whole step down or up.
        return (*isRoundDown ? std::floor(value + 1e-9) : std::ceil(value - 1e-9)) / scale;
    }
    return decimals ? FONTS::decimalNumFunc(value, decimals) : std::round(value);
}

struct Exact {
    double num;
    int targetLen;
    std::optional<int> decimalPlaces;
    std::optional<bool> isRoundDown;
    bool addZero;

    /// The number in this unit, or "" when it has no such form.
    std::string in(int unit, int decimals) const
    {
        double value = rounded(num / std::pow(1000.0, unit), decimals, isRoundDown);
        // Rounding can reach 1000, which belongs to the next unit: 999,999 in thousands without
        // decimals becomes 1000 and then "1M".
        for (; unit < 8 && std::fabs(value) >= 1000; ++unit) value /= 1000;
        if (unit > 0 && value != 0 && std::fabs(value) < 1) return "";
        // Adding 0.0 turns minus zero into zero, which would otherwise print as "-0".
        std::string text = decimalPlaces || addZero ? format("%.*f", decimals, value + 0.0)
                                                    : FONTS::formatNumber(value + 0.0, decimals);
        std::string letter = unit ? std::string(1, kUnitLetters[unit]) : "";
        text = FONTS::group(text);
        size_t length = text.size() + letter.size(), target = static_cast<size_t>(targetLen);
        // Only behind a decimal point do more zeros leave the value unchanged, hence the test on
        // `decimals`.
        if (addZero && decimals > 0 && length < target) text.append(target - length, '0');
        return text + letter;
    }

    std::vector<int> units() const
    {
        int base = 0;
        while (base < 8 && std::fabs(num) >= std::pow(1000.0, base + 1)) ++base;
        std::vector<int> units{base};
        if (base > 0) units.push_back(base - 1);
        // When rounding to the nearest, a number just short of the next unit may be written in it:
        // 999,600 is 0.9996 million, which three decimals round to "1M". With four it stays below
        // 1, and in() rejects it.
        bool isNearlyNext = std::fabs(num) / std::pow(1000.0, base + 1) >= 0.9995;
        if (!isRoundDown && base < 8 && isNearlyNext) units.push_back(base + 1);
        return units;
    }

    std::vector<std::string> candidates() const
    {
        std::vector<std::string> texts;
        for (int unit : units()) {
            // Leaves room for one digit, the point and the letter, if any: length 6 with a unit
            // gives three decimals, as in "1.235M".
            int most = decimalPlaces.value_or(std::clamp(targetLen - (unit > 0) - 2, 0, 12));
            for (int decimals = most; decimals >= 0; --decimals) texts.push_back(in(unit, decimals));
        }
        std::erase(texts, "");
        return texts;
    }
};

} // namespace

std::string FONTS::formatByCount4(double num, int maxLen, bool decimal, std::optional<bool> isRoundDown,
                                  bool addZero, int fixedType)
{
    num = std::nearbyint(num) + 0.0;
    int digits = digitsOf(num);
    double full = fullLength(digits);
    std::vector<Choice> choices;
    // The short forms stand before the full one and so win a tie: 1,234 has 5 characters either
    // way and becomes "1.23K" at length 5.
    if (decimal) choices = {{kTwoDecimals, shortLength(digits, 2)}, {kOneDecimal, shortLength(digits, 1)}};
    choices.push_back({kFull, full});
    addUnits(choices, digits, full, 8);

    int form = fixedType ? fixedType : longest(choices, maxLen);
    std::string text;
    if (form == kOneDecimal || form == kTwoDecimals)
        text = format(num, false, false, 0, isRoundDown);
    else
        text = inUnit(num, form, isRoundDown);
    if (form == kOneDecimal) text = withOneDecimal(text, maxLen, isRoundDown.value_or(false));
    return decimal && addZero ? filled(text, maxLen) : text;
}

std::string FONTS::formatByCount2(double num, int maxLen, bool decimal)
{
    int digits = digitsOf(num);
    // Keeps the fraction of the commas' share: 7 digits count as 9.33, so the full form is taken
    // only from a limit of 10 on.
    double full = digits + digits / 3.0 - (digits % 3 == 0);
    std::vector<Choice> choices{{kFull, full}};
    if (decimal) {
        choices.push_back({kOneDecimal, shortLength(digits, 1)});
        choices.push_back({kTwoDecimals, shortLength(digits, 2)});
    }
    addUnits(choices, digits, full, 5);

    int form = longest(choices, maxLen);
    if (form == kOneDecimal) return format(num, false, false, 2);
    if (form == kTwoDecimals) return format(num);
    return inUnit(num, form, {});
}

std::string FONTS::formatCoinsByCount(double num, int maxLen, bool decimal, std::optional<bool> isRoundDown,
                                      bool addZero)
{
    double inflation = coinInflation();
    // Below this value of a coin the amount is written in full, whatever `maxLen` says.
    if (inflation < 1000) return format(num, true);
    int digits = digitsOf(std::trunc(num));
    std::vector<Choice> choices;
    if (decimal) choices = {{kOneDecimal, shortLength(digits, 1)}, {kTwoDecimals, shortLength(digits, 2)}};
    addUnits(choices, digits, fullLength(digits), 5);
    if (inflation >= 1e6)
        std::erase_if(choices, [](const Choice& choice) { return choice.form == kThousands; });

    // The full form is not among the choices here; it comes back only when none of them fits.
    int form = longest(choices, maxLen);
    if (form == kFull) return format(num, true);
    std::string text;
    if (form == kOneDecimal || form == kTwoDecimals) {
        text = format(num);
        if (form == kOneDecimal) text = withOneDecimal(text, maxLen, isRoundDown.value_or(false));
    } else {
        double value = num / std::pow(1000.0, unitOf(form)); // up to a tenth of a unit counts as nothing
        // Rounding up, 12,050 is 12.05 thousand and stays "12K", while 12,300 becomes "13K".
        // Rounding down, 12,950 already counts as "13K".
        value = isRoundDown.value_or(false) ? std::floor(value + 0.1) : std::ceil(value - 0.1);
        text = format(value, true) + kUnitLetters[unitOf(form)];
    }
    return decimal && addZero ? filled(text, maxLen) : text;
}

std::string FONTS::formatByExactLength(double num, int targetLen, std::optional<int> decimalPlaces,
                                       std::optional<bool> isRoundDown, bool addZero)
{
    if (targetLen <= 0) return int2String(num);
    num = std::nearbyint(num) + 0.0;
    size_t target = static_cast<size_t>(targetLen);
    std::string full = group(int2String(num)), fitting = full.size() <= target ? full : "", overlong = full;
    // One character too many is accepted, to keep all digits: 1,234,567 at length 8 stays in full.
    if (full.size() == target + 1) return full;
    // Keeps the longest text that fits and the shortest that does not, the latter for when nothing
    // fits. 1,234,567 at length 6 becomes "1.235M". Of equal lengths the first stays, so the order
    // of candidates() decides.
    for (const auto& text : Exact{num, targetLen, decimalPlaces, isRoundDown, addZero}.candidates()) {
        if (text.size() > target && text.size() < overlong.size()) overlong = text;
        if (text.size() <= target && text.size() > fitting.size()) fitting = text;
    }
    return fitting.empty() ? overlong : fitting;
}

std::string FONTS::formatCoinsInTheme(double num)
{
    std::string bet = Ports::HeaderFooter::betText();
    size_t unit = bet.empty() ? 0 : std::string_view(" KMBTQ").find(bet.back());
    // An empty bet text, or one that ends in a digit, names no unit, and the amount is written in
    // full.
    if (unit == 0 || unit == std::string_view::npos) return format(num, true);
    return formatByCount4(num, 15, false, false, false, static_cast<int>(unit) + 1);
}

double FONTS::coinInflation()
{
    // 150,000 coins for a dollar with a multiplier of 1 give 0.15.
    double coins = DataCenter::get("user.one_dollar_coins").toNumber(150000);
    return coins * DataCenter::get("user.vip.vip_mul").toNumber(1) / 1000000;
}
