#pragma once

#include <algorithm>
#include <string>
#include <string_view>

/// A text that somebody writes in: what lies between its cursor and its mark is selected. Places count
/// characters.
class EditedText {
public:
    /// Sets the text, cut to the most characters, with the cursor at its end.
    void setText(std::string_view text);
    const std::string& text() const { return text_; }
    size_t length() const { return characters_.size(); }
    void setMost(size_t characters);

    size_t cursor() const { return cursor_; }
    bool hasSelection() const { return cursor_ != mark_; }
    size_t selectionStart() const { return std::min(cursor_, mark_); }
    size_t selectionEnd() const { return std::max(cursor_, mark_); }
    std::string selected() const;

    void moveTo(size_t place, bool selects);
    /// Writes in place of the selection, as far as there is room.
    void write(std::string_view text);
    /// Erases the selection, or without one all between the cursor and this place.
    void eraseTo(size_t place);

    /// One character further; the text's ends hold.
    size_t before() const { return cursor_ - std::min<size_t>(cursor_, 1); }
    size_t after() const { return std::min(cursor_ + 1, length()); }
    /// Where the word before the cursor begins, and the one after it ends.
    size_t wordBefore() const;
    size_t wordAfter() const;

private:
    void replace(size_t first, size_t end, std::u32string_view by);

    std::u32string characters_;
    std::string text_; // the same
    size_t cursor_ = 0, mark_ = 0, most_ = 1000;
};
