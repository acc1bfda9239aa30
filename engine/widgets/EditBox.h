#pragma once

#include "engine/text/Label.h"

class ColorLayer;

/// A box that the player types a text into. A tap opens the keyboard; a touch elsewhere ends the typing.
/// Its background is a child that others add; the text lies above it, and nothing shows outside the box.
class EditBox : public Node {
public:
    EditBox(std::string_view font, float size);

    /// Sets the text, cut to the maximum length, without calling `changed`.
    void setText(std::string_view text);
    const std::string& text() const { return text_; }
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
    void erase();
    void enter();
    void onLost();
    void refresh();

    std::string text_;
    // Children of this node.
    Label* label_;
    Label* placeholder_;
    ColorLayer* caret_;
    size_t most_ = 1000;
    bool manyLines_ = false, isOpen_ = false;
    Handle<Node> touched_; // what took the last touch when the typing began
};
