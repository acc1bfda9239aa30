/*
 * Replaces the first name in braces with its title from the game's own ActivityLook, in capitals.
 */
#include "art/pictures/EventTitles.h"
#include "src/Systems/Activity/Generic/ActivityLook.h"

#include <algorithm>
#include <cctype>

std::string withEventTitle(std::string words)
{
    // Without an opening brace the second search starts at npos and finds nothing, so one test
    // covers both.
    size_t open = words.find('{'), close = words.find('}', open);
    if (close == std::string::npos) return words;
    std::string title = ActivityLook::of(words.substr(open + 1, close - open - 1)).title;
    std::ranges::transform(title, title.begin(), [](unsigned char c) { return std::toupper(c); });
    return words.replace(open, close - open + 1, title);
}
