#pragma once

#include "engine/draw/Canvas.h"
#include "engine/scene/Node.h"
#include "engine/text/Font.h"

enum class HAlign { Left, Center, Right };
enum class VAlign { Top, Center, Bottom };

/// How a text meets its box.
enum class Overflow {
    Free, // the box aligns the text, which may be larger
    Cut,  // words wrap in its width, and what lies outside is not drawn
    Grow  // words wrap in its width, and its height follows the text
};

/// A text in a TrueType or bitmap font, in the node's colour. "\n" breaks the line.
/// The node's size is that of the box; a side of 0 follows the text.
class Label : public Node {
public:
    /// Size 0 takes the font's usual one: what a bitmap font was drawn for.
    explicit Label(std::string_view font, float size = 0);

    void setText(std::string_view text);
    const std::string& text() const { return text_; }
    void setFont(std::string_view font) { setFont(font, size_); }
    void setFont(std::string_view font, float size);
    const std::string& font() const { return fontName_; }
    void setFontSize(float size);
    float fontSize() const { return size_; }
    /// From line to line; 0 takes the font's own.
    void setLineHeight(float points);
    /// A rim of this many points around the letters. Bitmap fonts have theirs in the picture.
    void setOutline(Color color, float width);
    void setUnderline(bool underline) { underline_ = underline; }
    void setStrikeThrough(bool strike) { strike_ = strike; }

    void setAlign(HAlign horizontal, VAlign vertical);
    /// Without a height, words wrap in the width whatever the overflow.
    void setBox(Size box);
    void setSize(Size size) override { setBox(size); }
    void setOverflow(Overflow overflow);
    /// A text wider than this is drawn smaller, never larger, also the texts that are set later; 0 ends it.
    void shrinkToWidth(float width);

    /// What the text takes as it is drawn, with its outline, before the node's own scale.
    Size textSize() const { return extent_; }
    int lineCount() const { return static_cast<int>(lines_.size()); }
    /// Where this character of the text begins on its line, in the node's space; past the last one, where the
    /// next would.
    Vec2 place(size_t character) const;
    /// The character whose beginning is nearest to a point in the node's space: 0 to the number of them.
    size_t characterAt(Vec2 point) const;

protected:
    void draw(Canvas& canvas, const Transform& world, const Paint& paint) override;

private:
    struct Letter {         // one for each character of the text
        char32_t character; // 0 when it shows nothing, as the end of a line
        bool foreign;       // drawn in the fallback font
        Vec2 pen;
    };
    struct Line {
        size_t first, end; // letters
        float width;
        Vec2 start;
    };

    void arrange();
    void breakLines();
    void placeLines();
    bool wraps() const;
    void drawLetters(Canvas& canvas, const Transform& world, const Paint& paint, float outline);
    void drawLines(Canvas& canvas, const Transform& world, const Paint& paint, float height);

    std::string text_, fontName_;
    std::shared_ptr<Font> font_, fallback_;
    float size_ = 0, lineHeight_ = 0, outline_ = 0, widest_ = 0;
    Color outlineColor_;
    HAlign horizontal_ = HAlign::Left;
    VAlign vertical_ = VAlign::Top;
    Overflow overflow_ = Overflow::Free;
    bool underline_ = false, strike_ = false;
    Size box_;

    std::vector<Letter> letters_;
    std::vector<Line> lines_;
    Size extent_;
    Vec2 end_;
    float shrink_ = 1;
};
