/*
 * Turns UTF-8 text into placed letters and draws them. Setters that affect the layout end in
 * arrange, which runs breakLines and then placeLines; draw, place and characterAt work on the
 * letters, lines and extent these leave behind. After breakLines, pens count from the start of
 * their line at full size; after placeLines they are in the node's space, shrunk and aligned. Each
 * decoded character keeps exactly one entry in letters_, even if it shows nothing, so indexes into
 * the text and into letters_ agree.
 */
#include "engine/text/Label.h"

#include "engine/core/Text.h"

#include <algorithm>
#include <cmath>
#include <limits>

namespace {

/// Stands for a letter that no font has.
constexpr char32_t kReplacementMark = 0x25A1; // an empty box

/// Controls, joiners, direction marks and variation selectors, which have no picture in any font.
bool isInvisible(char32_t c)
{
    return (c >= 0x7F && c <= 0x9F) || (c >= 0x200B && c <= 0x200F) || (c >= 0x2028 && c <= 0x202E) ||
           (c >= 0x2060 && c <= 0x206F) || (c >= 0xFE00 && c <= 0xFE0F) || c == 0xFEFF;
}

/// Scripts written without blanks, whose lines may end after any letter.
bool breaksAnywhere(char32_t c)
{
    return (c >= 0x2e80 && c < 0xa980) || (c >= 0xac00 && c < 0xd7b0) || (c >= 0xf900 && c < 0xfb00) ||
           (c >= 0xff00 && c < 0xffa0) || (c >= 0x20000 && c < 0x40000);
}

} // namespace

Label::Label(std::string_view font, float size)
{
    setFont(font, size);
}

void Label::setText(std::string_view text)
{
    // An unchanged text costs no new layout, so callers may set it as often as they like.
    if (text == text_) return;
    text_ = text;
    arrange();
}

void Label::setFont(std::string_view font, float size)
{
    fontName_ = font;
    font_ = Fonts::load(font);
    size_ = size > 0 ? size : font_->usualSize();
    arrange();
}

void Label::setFontSize(float size)
{
    size_ = size > 0 ? size : font_->usualSize();
    arrange();
}

void Label::setLineHeight(float points)
{
    lineHeight_ = points;
    arrange();
}

void Label::setOutline(Color color, float width)
{
    outlineColor_ = color;
    outline_ = width;
    arrange();
}

void Label::setAlign(HAlign horizontal, VAlign vertical)
{
    horizontal_ = horizontal;
    vertical_ = vertical;
    arrange();
}

void Label::setBox(Size box)
{
    box_ = box;
    arrange();
}

void Label::setOverflow(Overflow overflow)
{
    overflow_ = overflow;
    arrange();
}

void Label::shrinkToWidth(float width)
{
    widest_ = width;
    arrange();
}

bool Label::wraps() const
{
    // With Overflow::Free, a box of 200 x 50 only aligns the text, while one of 200 x 0 wraps it.
    return box_.width > 0 && (box_.height <= 0 || overflow_ != Overflow::Free);
}

void Label::arrange()
{
    breakLines();
    const bool isCentred = horizontal_ == HAlign::Center || vertical_ == VAlign::Center;
    if (isCentred && wraps() && lines_.size() > 1) {
        // No word stands alone on the last line: the text takes the least width for as many lines.
        // Running text, which begins at its box's upper left, uses all of the width.
        constexpr float kNearEnough = 4;
        // Two counts describe a layout: its lines, and those that do not end in a blank. A width
        // that splits a word raises the second count even if the first stays the same, and so is
        // turned down.
        auto shape = [this] {
            auto endsInWord = [this](const Line& line) {
                return line.end > line.first && letters_[line.end - 1].character != ' ';
            };
            return std::pair(lines_.size(), std::ranges::count_if(lines_, endsInWord));
        };
        const auto wanted = shape();
        const float room = box_.width;
        float most = room;
        // Halves the range between a width that may be too narrow and one known to give the wanted
        // shape. With room for 200 it tries 150 first, then 125 or 175, and stops within 4 points.
        // breakLines reads its width from box_, which therefore changes during the search.
        for (float least = room / 2; most - least > kNearEnough;) {
            box_.width = (least + most) / 2;
            breakLines();
            (shape() == wanted ? most : least) = box_.width;
        }
        // The last width tried may have failed, so the lines are broken once more at the narrowest
        // one that passed. After that the true width returns, because placeLines aligns within it.
        box_.width = most;
        breakLines();
        box_.width = room;
    }
    placeLines();
}

/// Finds the lines, with letters placed from the start of theirs.
void Label::breakLines()
{
    letters_.clear();
    lines_.clear();
    fallback_ = nullptr;
    // The outline takes its width on both sides: a box of 200 with an outline of 2 leaves 196.
    // Without wrapping the limit is infinite, and no line is broken for its width.
    const float limit = wraps() ? box_.width - 2 * outline_ : std::numeric_limits<float>::infinity();
    Line line{},
        atBreak{}; // the line so far, and as it would be if it ended at the last place that allows it
    float pen = 0;
    char32_t previous = 0;
    // The next line begins where this one ends. Its atBreak starts empty, with end equal to first,
    // which means that no place to break has been found yet.
    auto finish = [&](Line done) {
        lines_.push_back(done);
        line = atBreak = {done.end, done.end, 0, {}};
    };
    auto add = [&](char32_t shown, bool foreign = false) { letters_.push_back({shown, foreign, {pen, 0}}); };
    for (char32_t c : decodeUtf8(text_)) {
        // Control characters get an entry without a picture or width. Only "\n" also ends the
        // line, and its entry belongs to the line it ends.
        if (c < ' ') {
            add(0);
            if (c != '\n') continue;
            finish({line.first, letters_.size(), std::max(line.width, std::min(pen, limit)), {}});
            pen = 0;
            previous = 0;
            continue;
        }
        Font* font = font_.get();
        float advance = font->advance(c);
        bool foreign = advance < 0;
        if (foreign) {
            // Looked up at the first foreign letter of a layout and kept, so that drawLetters
            // takes the pictures from the same font that was measured here.
            if (!fallback_) fallback_ = Fonts::fallback();
            // A visible letter that the fallback lacks too becomes the empty box, or '?' if there
            // is no box. An invisible one keeps its code, and with an advance below 0 it gets an
            // entry without width.
            if (fallback_->advance(c) < 0 && !isInvisible(c))
                c = fallback_->advance(kReplacementMark) < 0 ? U'?' : kReplacementMark;
            advance = fallback_->advance(c);
            if (advance < 0) {
                add(0);
                continue;
            }
        } else if (previous) {
            // Only neighbours that are both in the label's own font are kerned; previous is 0
            // after a foreign letter and after "\n".
            pen += font->kerning(previous, c) * size_;
        }
        bool blank = c == ' ';
        // The line may end before this letter if a blank precedes it or either neighbour is of a
        // script without blanks. line.width leaves out the blanks passed since the last visible
        // letter, so they do not count in the alignment.
        if (!blank && !letters_.empty() && letters_.size() > line.first) {
            char32_t last = letters_.back().character;
            if (last == ' ' || breaksAnywhere(c) || breaksAnywhere(last))
                atBreak = {line.first, letters_.size(), line.width, {}};
        }
        // Blanks hang over the end of a line; a word too long for any line breaks where it must.
        while (!blank && pen + advance * size_ > limit && letters_.size() > line.first) {
            Line ended = atBreak.end > line.first ? atBreak : Line{line.first, letters_.size(), pen, {}};
            float start = ended.end < letters_.size() ? letters_[ended.end].pen.x : pen;
            finish(ended);
            for (size_t i = ended.end; i < letters_.size(); ++i) letters_[i].pen.x -= start;
            pen -= start;
            line.width = pen;
        }
        add(c, foreign);
        pen += advance * size_;
        if (!blank) line.width = pen;
        previous = foreign ? 0 : c;
    }
    // The last line is added even for an empty text. placeLines and characterAt need lines_ to
    // hold at least one.
    lines_.push_back({line.first, letters_.size(), std::max(line.width, std::min(pen, limit)), {}});
    end_ = {pen, 0};
}

/// Puts the lines where the alignment wants them, and finds the sizes.
void Label::placeLines()
{
    float widest = 0;
    for (const Line& line : lines_) widest = std::max(widest, line.width);
    if (widest > 0) widest += 2 * outline_;
    // A text 300 wide with 200 allowed gets 2/3, which applies to its height, outline and line
    // step as well.
    shrink_ = widest_ > 0 && widest > widest_ ? widest_ / widest : 1;
    float own = (font_->ascent() + font_->descent()) * size_;
    float step = lineHeight_ > 0 ? lineHeight_ : own;
    // Three lines with a step of 30, an own height of 24 and an outline of 1 take 2 * 30 + 24 + 2
    // = 86.
    float height = step * static_cast<float>(lines_.size() - 1) + own + 2 * outline_;
    extent_ = {widest * shrink_, height * shrink_};
    Size size{box_.width > 0 ? box_.width : extent_.width,
              box_.height > 0 && overflow_ != Overflow::Grow ? box_.height : extent_.height};
    // Label's own setSize leads to setBox and back into arrange, so calling it here would never
    // end.
    Node::setSize(size);

    // Relies on the order of the enumerators: 0, 1 and 2 become 0, 0.5 and 1 of the free room.
    auto share = [](auto align) { return static_cast<float>(align) / 2; };
    // y grows upwards. A text 40 high, centred in a box of 100, has its top at 100 - 60 * 0.5 =
    // 70.
    float top = size.height - (size.height - extent_.height) * share(vertical_);
    float y = top - (outline_ + font_->ascent() * size_) * shrink_;
    for (Line& line : lines_) {
        float room = size.width - (line.width + 2 * outline_) * shrink_;
        line.start = {room * share(horizontal_) + outline_ * shrink_, y};
        for (size_t i = line.first; i < line.end; ++i)
            letters_[i].pen = line.start + Vec2{letters_[i].pen.x * shrink_, 0};
        y -= step * shrink_;
    }
    end_ = lines_.back().start + Vec2{end_.x * shrink_, 0};
}

Vec2 Label::place(size_t character) const
{
    return character < letters_.size() ? letters_[character].pen : end_;
}

size_t Label::characterAt(Vec2 point) const
{
    // Half of ascent less descent is the middle of a capital, as setLine centres it in the line.
    const float middle = (font_->ascent() - font_->descent()) / 2 * size_ * shrink_; // above a line's foot
    auto line = std::ranges::min_element(
        lines_, {}, [&](const Line& each) { return std::abs(each.start.y + middle - point.y); });
    // The index after a line's last letter is the start of the next line, so only the last line
    // offers it, as the place behind the whole text.
    size_t end = line->end + (line + 1 == lines_.end()); // after the text's last letter, too
    auto distance = [&](size_t character) { return std::abs(place(character).x - point.x); };
    size_t nearest = line->first;
    for (size_t i = nearest; i < end; ++i)
        if (distance(i) < distance(nearest)) nearest = i;
    return nearest;
}

void Label::draw(Canvas& canvas, const Transform& world, const Paint& paint)
{
    Vec2 corner{(width() - extent_.width) * static_cast<float>(horizontal_) / 2,
                (height() - extent_.height) * (1 - static_cast<float>(vertical_) / 2)};
    // Slanted letters reach a little over the text's own box.
    Rect reach{corner.x - size_, corner.y - size_, extent_.width + 2 * size_, extent_.height + 2 * size_};
    // Skips a text that lies outside the visible part of the canvas, allowing a margin of one font
    // size on each side.
    if (letters_.empty() || !canvas.visible().intersects(world.bounds(reach))) return;

    bool cuts = overflow_ == Overflow::Cut && (extent_.width > width() || extent_.height > height());
    if (cuts) canvas.pushClip(world.bounds({0, 0, width(), height()}));
    Paint rim = paint;
    rim.r = static_cast<float>(outlineColor_.r) / 255;
    rim.g = static_cast<float>(outlineColor_.g) / 255;
    rim.b = static_cast<float>(outlineColor_.b) / 255;
    // The rim goes first, so that the letters cover its inner part. Its width is passed for a size
    // of 1 and thus shrinks along with the text.
    if (outline_ > 0) drawLetters(canvas, world, rim, outline_ / size_);
    drawLetters(canvas, world, paint, 0);
    if (underline_) drawLines(canvas, world, paint, -0.12f);
    if (strike_) drawLines(canvas, world, paint, (font_->ascent() - font_->descent()) / 2);
    if (cuts) canvas.popClip();
}

void Label::drawLetters(Canvas& canvas, const Transform& world, const Paint& paint, float outline)
{
    // One buffer serves all labels, so two of them must not draw at the same time.
    static std::vector<Patch> patches; // kept for its memory
    const float size = size_ * shrink_;
    const float pixels = size * canvas.density() * std::hypot(world.c, world.d);
    const uint32_t look = font_->look(pixels, outline);
    Texture* texture = nullptr;
    patches.clear();
    for (const Letter& letter : letters_) {
        if (!letter.character) continue;
        Glyph glyph = letter.foreign ? fallback_->glyph(letter.character, fallback_->look(pixels, outline))
                                     : font_->glyph(letter.character, look);
        if (!glyph.texture) continue;
        // Letters are gathered while they share a texture. A change of texture sends those
        // gathered so far, which keeps the order of the text.
        if (texture && texture != glyph.texture) {
            canvas.patches(*texture, patches, world, paint);
            patches.clear();
        }
        texture = glyph.texture;
        patches.push_back({{letter.pen.x + glyph.box.x * size, letter.pen.y + glyph.box.y * size,
                            glyph.box.width * size, glyph.box.height * size},
                           glyph.uv});
    }
    if (texture) canvas.patches(*texture, patches, world, paint);
}

/// A thin line along each line of text, this far above the letters' foot for a size of 1.
void Label::drawLines(Canvas& canvas, const Transform& world, const Paint& paint, float height)
{
    // At size 22 the line is 2 thick; an underline at -0.12 then has its middle 2.64 below the
    // letters' foot.
    const float size = size_ * shrink_, thick = size / 11;
    for (const Line& line : lines_)
        canvas.fill(world,
                    {line.start.x, line.start.y + height * size - thick / 2, line.width * shrink_, thick},
                    paint);
}
