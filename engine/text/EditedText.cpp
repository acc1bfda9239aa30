/*
 * Holds a text being edited, as characters for counting places and as UTF-8 for reading out. Each
 * change of the text goes through replace(), which keeps both forms alike and leaves the cursor
 * behind the new part with nothing selected.
 */
#include "engine/text/EditedText.h"

#include "engine/core/Text.h"

void EditedText::setText(std::string_view text)
{
    replace(0, length(), decodeUtf8(text));
}

void EditedText::setMost(size_t characters)
{
    most_ = characters;
    // Setting the same text again cuts it to the new limit.
    setText(std::string(text_));
}

std::string EditedText::selected() const
{
    std::string text;
    for (size_t i = selectionStart(); i < selectionEnd(); ++i) text += encodeUtf8(characters_[i]);
    return text;
}

void EditedText::moveTo(size_t place, bool selects)
{
    cursor_ = std::min(place, length());
    if (!selects) mark_ = cursor_;
}

void EditedText::write(std::string_view text)
{
    replace(selectionStart(), selectionEnd(), decodeUtf8(text));
}

void EditedText::eraseTo(size_t place)
{
    if (!hasSelection()) moveTo(place, true);
    write("");
}

size_t EditedText::wordBefore() const
{
    // Control characters such as line breaks count as spaces here.
    size_t place = cursor_;
    while (place > 0 && characters_[place - 1] <= ' ') --place;
    while (place > 0 && characters_[place - 1] > ' ') --place;
    return place;
}

size_t EditedText::wordAfter() const
{
    size_t place = cursor_;
    while (place < length() && characters_[place] <= ' ') ++place;
    while (place < length() && characters_[place] > ' ') ++place;
    return place;
}

// What is replaced makes room first: with a limit of 10, a length of 8 and 3 characters replaced,
// 5 fit.
void EditedText::replace(size_t first, size_t end, std::u32string_view by)
{
    by = by.substr(0, most_ - std::min(most_, length() - (end - first)));
    characters_.replace(first, end - first, by);
    text_.clear();
    for (char32_t character : characters_) text_ += encodeUtf8(character);
    moveTo(first + by.size(), false);
}
