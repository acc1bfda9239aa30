#pragma once

#include "engine/scene/Keyboard.h"
#include "engine/text/EditedText.h"
#include "engine/text/Label.h"

class ColorLayer;

/// A box that the player types a text into. A tap opens the keyboard; a touch elsewhere ends the typing.
/// While it is open, the keys, the clipboard and the mouse do what they do in the desktop's own text fields.
/// A single line opens with all of its text selected, so that a new one replaces it.
/// Its background is a child that others add; the text lies above it, and nothing shows outside the box.
class EditBox : public Node {
public:
    EditBox(std::string_view font, float size);

    /// Sets the text, cut to the maximum length, without calling `changed`.
    void setText(std::string_view text);
    const std::string& text() const { return text_.text(); }
    void setPlaceholder(std::string_view text) { placeholder_->setText(text); }
    /// What the typed text and the placeholder look like: font, size and colour are theirs.
    Label& label() { return *label_; }
    Label& placeholder() { return *placeholder_; }

    void setMostCharacters(size_t most);
    /// Several lines: words wrap, and the return key begins a new line.
    void setManyLines(bool many);
    void setSize(Size size) override;

    void open();
    void close();
    bool isOpen() const { return isOpen_; }

    bool clipsTouches() const override { return true; }
    void visit(Canvas& canvas, const Transform& parent, const Paint& inherited) override;

    /// Callbacks: typing began, changed the text, ended; return was pressed in a single-line box, which also
    /// ends typing.
    std::function<void()> began, changed, ended, returned;

protected:
    void onExit() override { close(); }
    void update(double seconds) override;

private:
    void type(std::string_view text);
    void press(const Keyboard::Key& key);
    void edit(const std::function<void()>& change);
    void enter();
    void onLost();
    size_t placeUnder(const Touch& touch) const;
    void moveCursor(size_t place, bool selects);
    void refresh();
    void showSelection();

    EditedText text_;
    // Children of this node.
    Label* label_;
    Label* placeholder_;
    // Children of the text.
    Node* selection_;
    ColorLayer* caret_;
    float scrolled_ = 0; // how much of the text's beginning has moved out of sight
    bool manyLines_ = false, isOpen_ = false;
    Handle<Node> touched_; // what took the last touch when the typing began
};
