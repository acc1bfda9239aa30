#pragma once

#include <string>
#include <string_view>
#include <vector>

/// Small text tools that the standard library lacks.

/// printf into a string.
std::string format(const char* pattern, ...) __attribute__((format(printf, 1, 2)));

/// "12.5" -> 12.5. False unless the whole text is a plain decimal number.
bool parseNumber(std::string_view text, double& number);
/// The shortest text that reads back as the number: whole ones without point or exponent.
std::string numberText(double number);

std::vector<std::string> split(std::string_view text, char separator);
std::string join(const std::vector<std::string>& parts, std::string_view separator);
std::string trim(std::string_view text);
std::string toLower(std::string_view text);
std::string toUpper(std::string_view text);
std::string replaceAll(std::string text, std::string_view what, std::string_view by);

/// The code points of UTF-8 text; a broken byte becomes U+FFFD.
std::u32string decodeUtf8(std::string_view text);
std::string encodeUtf8(char32_t character);
/// At most `bytes` bytes of the text, cut between characters.
std::string_view cutUtf8(std::string_view text, size_t bytes);

/// As a part of a web address: all but letters, digits and "-._~" becomes %XX.
std::string encodeUrl(std::string_view text);
