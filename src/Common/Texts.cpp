/*
 * Text helpers that walk their input once from left to right and keep no state between calls.
 * Names are shortened by display width rather than by bytes, dates are folded into one comparable
 * number, and strings are cut at a small pattern in which a dot matches anything. Nothing here
 * reports an error: unusual input only gives a shorter or empty result.
 */
#include "src/Common/Texts.h"

#include <algorithm>
#include <optional>

namespace {

struct Character {
    size_t bytes;
    int width;
};

// Reads the length of a UTF-8 character from its first byte. `place` must lie inside the text; the
// length may reach past its end, where `substr` cuts it off.
Character characterAt(std::string_view text, size_t place)
{
    auto first = static_cast<unsigned char>(text[place]);
    if (first >= 'A' && first <= 'Z') return {1, 2};
    if (first >= 1 && first <= 127) return {1, 1};
    if (first >= 193 && first <= 223) return {2, 2};
    if (first >= 224 && first <= 239) return {3, 3};
    if (first >= 240 && first <= 247) return {4, 2};
    return {1, 0}; // starts no character
}

} // namespace

std::string Texts::getShortName(std::string_view sName, int nMaxCount, int nShowCount)
{
    if (nShowCount <= 0) nShowCount = nMaxCount - 3;
    std::string shortName;
    int width = 0;
    for (size_t place = 0; place < sName.size();) {
        auto [bytes, wide] = characterAt(sName, place);
        // The width before the character decides, so the last one may overshoot. With `nMaxCount`
        // 10 the limit is 7: of four characters of three bytes (width 12), those starting at 0, 3
        // and 6 are taken, then "..." follows.
        if (width < nShowCount && wide > 0) shortName += sName.substr(place, bytes);
        width += wide;
        place += bytes;
    }
    return width <= nMaxCount ? std::string(sName) : shortName + "...";
}

std::string Texts::table2string(const Value& table)
{
    std::string text;
    for (const auto& [key, value] : table.fields()) {
        if (!text.empty()) text += ",";
        text += value.toText();
    }
    return text;
}

double Texts::serverTimetoNum(std::string_view time)
{
    double number = 0, part = 0;
    bool isInPart = false;
    for (char c : time) {
        bool isDigit = c >= '0' && c <= '9';
        if (isDigit) part = part * 10 + (c - '0');
        // A part is closed by the first character after its digits, so ", " separates as "-" does.
        // Two places for each part make 5 count as 05. Numbers compare well only when their texts
        // have the same parts.
        if (isInPart && !isDigit) {
            number = number * 100 + part;
            part = 0;
        }
        isInPart = isDigit;
    }
    return isInPart ? number * 100 + part : number;
}

std::vector<std::string> Texts::splitStr_2(std::string_view str, std::string_view delimiter,
                                           std::string_view addStr)
{
    std::vector<std::optional<char>> pattern; // an empty entry matches any character
    for (size_t i = 0; i < delimiter.size(); ++i) {
        bool isLiteral = delimiter[i] == '%' && i + 1 < delimiter.size();
        char c = delimiter[i += isLiteral];
        pattern.push_back(c == '.' && !isLiteral ? std::nullopt : std::optional(c));
    }
    // An empty pattern would be found at every place without moving `from`, and the loop below
    // would not end.
    if (str.empty() || pattern.empty()) return {};

    std::string text = std::string(str).append(addStr);
    auto matches = [](char c, std::optional<char> wanted) { return wanted.value_or(c) == c; };
    std::vector<std::string> pieces;
    for (auto from = text.begin();;) {
        auto found = std::search(from, text.end(), pattern.begin(), pattern.end(), matches);
        // What follows the last delimiter is dropped: "a,b" cut at "," gives only "a". With "," as
        // `addStr` it gives "a" and "b".
        if (found == text.end()) return pieces;
        pieces.emplace_back(from, found);
        from = found + std::ssize(pattern);
    }
}
