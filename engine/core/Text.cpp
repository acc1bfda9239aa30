/*
 * Formats, parses, splits and encodes texts, with no state kept between calls. UTF-8 is taken
 * apart by the high bits of its bytes, and a broken sequence is replaced rather than refused.
 */
#include "engine/core/Text.h"

#include <charconv>
#include <cmath>
#include <cstdarg>
#include <cstdint>
#include <cstdio>
#include <cstring>

std::string format(const char* pattern, ...)
{
    va_list args, again;
    va_start(args, pattern);
    va_copy(again, args);
    // Measuring uses up `args`, so the writing below needs its own copy. A failed measurement is
    // negative and ends as an empty text.
    std::string text(static_cast<size_t>(std::max(0, vsnprintf(nullptr, 0, pattern, args))), '\0');
    vsnprintf(text.data(), text.size() + 1, pattern, again);
    va_end(args);
    va_end(again);
    return text;
}

bool parseNumber(std::string_view text, double& number)
{
    // Refuses "inf", "nan" and "5.", which from_chars would take. `number` may be written even
    // when the result is false: "1x2" leaves 1 in it.
    if (text.empty() || !(text.back() >= '0' && text.back() <= '9')) return false;
    const char* end = text.data() + text.size();
    auto [stop, error] = std::from_chars(text.data(), end, number);
    return error == std::errc() && stop == end;
}

std::string numberText(double number)
{
    char buffer[32];
    // Whole numbers below 1e15 fit an int64_t, which also turns -0 into "0".
    if (std::fabs(number) < 1e15 && number == std::floor(number)) {
        auto result = std::to_chars(buffer, buffer + sizeof buffer, static_cast<int64_t>(number));
        return {buffer, result.ptr};
    }
    if (std::fabs(number) < 1e300 && number == std::floor(number)) return format("%.0f", number);
    auto result = std::to_chars(buffer, buffer + sizeof buffer, number);
    return {buffer, result.ptr};
}

// Gives at least one part: "a,,b" becomes "a", "" and "b", and an empty text one empty part.
std::vector<std::string> split(std::string_view text, char separator)
{
    std::vector<std::string> parts;
    for (size_t end; (end = text.find(separator)) != std::string_view::npos; text.remove_prefix(end + 1))
        parts.emplace_back(text.substr(0, end));
    parts.emplace_back(text);
    return parts;
}

std::string join(const std::vector<std::string>& parts, std::string_view separator)
{
    std::string text;
    for (const std::string& part : parts) {
        if (&part != &parts.front()) text += separator;
        text += part;
    }
    return text;
}

std::string trim(std::string_view text)
{
    size_t first = text.find_first_not_of(" \t\r\n");
    if (first == std::string_view::npos) return {};
    return std::string(text.substr(first, text.find_last_not_of(" \t\r\n") - first + 1));
}

std::string toUpper(std::string_view text)
{
    std::string upper(text);
    for (char& letter : upper) letter = static_cast<char>(std::toupper(static_cast<unsigned char>(letter)));
    return upper;
}

std::string toLower(std::string_view text)
{
    std::string lower(text);
    for (char& c : lower)
        if (c >= 'A' && c <= 'Z') c = static_cast<char>(c + 32);
    return lower;
}

std::string replaceAll(std::string text, std::string_view what, std::string_view by)
{
    // An empty `what` would match without end. For the same reason the loop steps over `by`:
    // replacing "a" by "aa" must not find its own output.
    if (what.empty()) return text;
    for (size_t at = 0; (at = text.find(what, at)) != std::string::npos; at += by.size())
        text.replace(at, what.size(), by);
    return text;
}

std::u32string decodeUtf8(std::string_view text)
{
    std::u32string characters;
    for (size_t i = 0; i < text.size();) {
        auto lead = static_cast<unsigned char>(text[i]);
        size_t length = lead < 0x80 ? 1 : lead >> 5 == 6 ? 2 : lead >> 4 == 14 ? 3 : lead >> 3 == 30 ? 4 : 0;
        // The mask keeps the lead byte's payload, 0x0f for three bytes. E2 82 AC gives 2, then
        // 0x82, then 0x20AC.
        char32_t character = length == 1 ? lead : length ? lead & (0x7fu >> length) : 0xfffd;
        bool whole = length > 0 && i + length <= text.size();
        for (size_t k = 1; whole && k < length; ++k) {
            auto next = static_cast<unsigned char>(text[i + k]);
            whole = next >> 6 == 2;
            character = character << 6 | (next & 0x3f);
        }
        characters += whole ? character : 0xfffd;
        // After a broken sequence only one byte is skipped, so a whole character right behind it
        // is still found.
        i += whole ? length : 1;
    }
    return characters;
}

std::string encodeUtf8(char32_t c)
{
    auto tail = [c](int shift) { return static_cast<char>(0x80 | (c >> shift & 0x3f)); };
    if (c < 0x80) return {static_cast<char>(c)};
    if (c < 0x800) return {static_cast<char>(0xc0 | c >> 6), tail(0)};
    if (c < 0x10000) return {static_cast<char>(0xe0 | c >> 12), tail(6), tail(0)};
    return {static_cast<char>(0xf0 | c >> 18), tail(12), tail(6), tail(0)};
}

std::string_view cutUtf8(std::string_view text, size_t bytes)
{
    // text[bytes] is the first byte left out. While it continues a character, the cut moves back:
    // 61 C3 A9 cut to 2 bytes leaves 61.
    if (text.size() <= bytes) return text;
    while (bytes > 0 && static_cast<unsigned char>(text[bytes]) >> 6 == 2) --bytes;
    return text.substr(0, bytes);
}

std::string encodeUrl(std::string_view text)
{
    std::string encoded;
    for (unsigned char byte : text) {
        // strchr also finds the closing zero of its list, so a zero byte needs the second test
        // below and becomes %00.
        bool isPlain = isalnum(byte) || strchr("-._~", byte);
        encoded += isPlain && byte ? std::string(1, static_cast<char>(byte)) : format("%%%02X", byte);
    }
    return encoded;
}
