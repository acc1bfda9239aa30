/*
 * Applies typed text and keys from the shared keyboard to text_ and derives what is seen from it.
 * Changes of the text, the cursor or the size end in refresh(), which lays out the label, scrolls
 * the cursor into sight and rebuilds the caret and the selection bars. Typing and erasing go
 * through edit(), which tells `changed` only when the text differs. open() hands the keyboard its
 * callbacks, and close() merely closes the keyboard: the box's own state is reset in onLost().
 */
#include "engine/widgets/EditBox.h"

#include "engine/draw/ColorLayer.h"
#include "engine/scene/Stage.h"

namespace {

constexpr float kCaretWidth = 3;
constexpr float kMargin = 18;   // between the frame and the text
constexpr float kTapReach = 10; // a finger that moved further wants to scroll
constexpr float kDepth = 0.2f;  // the share of a letter's size that lies below its line
constexpr float kFar = 1e6f;    // beyond both ends of any line

/// Moves as little as needed to have the stretch in sight, and leaves no gap behind the text's end.
float follow(float scrolled, float first, float end, float length, float room)
{
    // The minimum comes last, so a stretch longer than the room shows its beginning. With a room
    // of 100 and a stretch from 150 to 170, a scroll of 0 becomes 70. If the text then shrinks to
    // 120, the clamp below brings it back to 20.
    scrolled = std::min(std::max(scrolled, end - room), first);
    return std::clamp(scrolled, 0.0f, std::max(0.0f, length - room));
}

} // namespace

EditBox::EditBox(std::string_view font, float size)
{
    placeholder_ = &add(std::make_shared<Label>(font, size), 1);
    label_ = &add(std::make_shared<Label>(font, size), 1);
    // The bars and the caret are children of the label, so they move along when refresh() scrolls
    // it.
    selection_ = &label_->add(std::make_shared<Node>(), -1);
    caret_ = &label_->add(std::make_shared<ColorLayer>(Color{}));
    caret_->setAnchor(0, kDepth);
    setTouch({[this](const Touch& touch) {
                  if (isOpen_) moveCursor(placeUnder(touch), false);
                  return true;
              },
              [this](const Touch& touch) {
                  if (isOpen_) moveCursor(placeUnder(touch), true);
              },
              [this](const Touch& touch) {
                  if (isOpen_ || touch.moved().length() >= kTapReach || !containsWorld(touch.position))
                      return;
                  // Found before open(), which moves the cursor to the text's end and may scroll,
                  // so that another letter would lie under the finger.
                  size_t place = placeUnder(touch);
                  open();
                  // A single line keeps the selection that open() made.
                  if (manyLines_) moveCursor(place, false);
              },
              nullptr});
    refresh();
}

void EditBox::setText(std::string_view text)
{
    text_.setText(text);
    refresh();
}

void EditBox::setMostCharacters(size_t most)
{
    text_.setMost(most);
    refresh();
}

void EditBox::setManyLines(bool many)
{
    manyLines_ = many;
    refresh();
}

void EditBox::setSize(Size size)
{
    Node::setSize(size);
    refresh();
}

void EditBox::open()
{
    if (isOpen_) return;
    // The keyboard may hold its callbacks longer than the box lives. They go through this handle
    // and do nothing once it yields no box.
    Handle<EditBox> self(*this);
    auto tell = [self](auto what) {
        return [self, what](const auto&... told) {
            if (auto box = self.lock()) ((*box).*what)(told...);
        };
    };
    Keyboard::shared().open({tell(&EditBox::type), tell(&EditBox::press), tell(&EditBox::onLost)});
    isOpen_ = true;
    touched_ = Handle<Node>();
    Touches& touches = Stage::shared().touches();
    if (Node* taker = touches.lastTaker()) touched_ = *taker;
    touches.onChange(); // the second click of a double click leaves the selection
    setUpdating(true);
    // Sets the fixed end of the selection at the start, so that the next call can select from
    // there to the end. With many lines, the cursor just goes to the end.
    if (!manyLines_) moveCursor(0, false);
    moveCursor(text_.length(), !manyLines_);
    if (began) began();
}

void EditBox::close()
{
    if (isOpen_) Keyboard::shared().close();
}

void EditBox::onLost()
{
    // Cleared before refresh(), which then hides the caret, leaves out the bars and scrolls back
    // to the start.
    isOpen_ = false;
    setUpdating(false);
    refresh();
    if (ended) ended();
}

void EditBox::update(double)
{
    Node* taker = Stage::shared().touches().lastTaker();
    // What took the last touch at the opening, such as a button that called open(), does not count
    // as a touch elsewhere.
    if (taker != touched_.get() && taker != this) close();
}

void EditBox::edit(const std::function<void()>& change)
{
    // A copy, since text() returns a reference and would otherwise be compared with itself.
    std::string before = text();
    change();
    refresh();
    if (text() != before && changed) changed();
}

/// Of what the font has no letters for, only ends of lines are text: as such, or as blanks.
void EditBox::type(std::string_view text)
{
    // Other control characters are dropped. In a single line, "a\tb\r\n" becomes "a b " with a
    // blank at the end. The cast keeps bytes above 127, which a signed char would make negative.
    std::string written;
    for (char c : text)
        if (static_cast<unsigned char>(c) >= ' ')
            written += c;
        else if (c == '\n' || c == '\t')
            written += manyLines_ && c == '\n' ? '\n' : ' ';
    edit([&] { text_.write(written); });
}

void EditBox::press(const Keyboard::Key& key)
{
    const std::string& name = key.name;
    const Vec2 here = label_->place(text_.cursor());
    const float line = label_->textSize().height / static_cast<float>(label_->lineCount());
    // Finds the character at a distance from the cursor. Up and Down look one line height away,
    // with y growing upwards, and Home and End look far to the side on the same line.
    auto near = [&](float x, float y) { return label_->characterAt(here + Vec2{x, y}); };
    auto move = [&](size_t place) { moveCursor(place, key.hasShift); };
    // With places 2 to 5 selected, Left goes to 2 and Right to 5, wherever the cursor is.
    auto leave = [&](size_t sideOfSelection, size_t place) { // without Shift, a selection is left at its side
        move(text_.hasSelection() && !key.hasShift ? sideOfSelection : place);
    };
    auto eraseTo = [&](size_t place) { edit([&] { text_.eraseTo(place); }); };
    Keyboard& keyboard = Keyboard::shared();

    if (name == "Left") leave(text_.selectionStart(), key.hasControl ? text_.wordBefore() : text_.before());
    if (name == "Right") leave(text_.selectionEnd(), key.hasControl ? text_.wordAfter() : text_.after());
    if (name == "Up") move(near(0, line));
    if (name == "Down") move(near(0, -line));
    if (name == "Home") move(key.hasControl ? 0 : near(-kFar, 0));
    if (name == "End") move(key.hasControl ? text_.length() : near(kFar, 0));
    if (name == "Backspace") eraseTo(key.hasControl ? text_.wordBefore() : text_.before());
    if (name == "Delete") eraseTo(key.hasControl ? text_.wordAfter() : text_.after());
    if (name == "Return") enter();
    if (!key.hasControl) return;
    if (name == "A") {
        moveCursor(0, false);
        moveCursor(text_.length(), true);
    }
    if ((name == "C" || name == "X") && text_.hasSelection()) keyboard.copy(text_.selected());
    // Replaces the selection with an empty text, after the line above has copied it.
    if (name == "X" && text_.hasSelection()) type("");
    if (name == "V") type(keyboard.copied());
}

void EditBox::enter()
{
    if (manyLines_) return type("\n");
    // Told while the box is still open, before the keyboard is closed.
    if (returned) returned();
    close();
}

size_t EditBox::placeUnder(const Touch& touch) const
{
    return label_->characterAt(label_->fromWorld(touch.position));
}

void EditBox::moveCursor(size_t place, bool selects)
{
    text_.moveTo(place, selects);
    refresh();
}

/// Keeps the cursor in sight, and the text's start while nobody writes.
void EditBox::refresh()
{
    // Leaves room for the caret behind the last letter.
    const float roomWide = width() - 2 * kMargin - kCaretWidth, roomHigh = height() - 2 * kMargin;
    label_->setText(text());
    placeholder_->setVisible(text().empty());
    for (Label* label : {label_, placeholder_}) {
        label->setBox({manyLines_ ? roomWide : 0, 0});
        label->setAnchor(0, manyLines_ ? 1 : 0.5f);
        // Set anew each time, since the scroll is added to this position further down and would
        // otherwise add up.
        label->setPosition(kMargin, manyLines_ ? height() - kMargin : height() / 2);
    }
    selection_->removeAllChildren();
    // Ends the old blinking. The new one starts with show(), so the caret is visible right after
    // each move.
    caret_->stopAll();
    caret_->setVisible(isOpen_);
    if (!isOpen_) {
        scrolled_ = 0;
        return;
    }
    const float size = label_->fontSize();
    const Vec2 cursor = label_->place(text_.cursor());
    // In a label 100 high, with the cursor at 70 and a size of 20, the foot is 34, and the line to
    // keep in sight reaches from 14 to 34.
    const float foot = label_->height() - cursor.y + kDepth * size; // of its line, from the text's top
    scrolled_ = manyLines_ ? follow(scrolled_, foot - size, foot, label_->height(), roomHigh)
                           : follow(scrolled_, cursor.x, cursor.x, label_->width(), roomWide);
    label_->setPosition(label_->position() + (manyLines_ ? Vec2{0, scrolled_} : Vec2{-scrolled_, 0}));
    // With many lines, the caret stays inside the box even if the cursor's place lies beyond the
    // wrapping width.
    caret_->setPosition(manyLines_ ? std::min(cursor.x, roomWide) : cursor.x, cursor.y);
    caret_->setSize({kCaretWidth, size});
    caret_->setColor(label_->color());
    caret_->run(forever(sequence(show(), delay(0.5), hide(), delay(0.5))));
    showSelection();
}

/// Puts a bar behind the selected part of each line.
void EditBox::showSelection()
{
    constexpr int kOpacity = 90;
    size_t first = text_.selectionStart();
    // Walks on until a place lies lower than the bar's beginning or the selection ends, then adds
    // a bar. For "ab\ncd", all selected, the first bar spans 0 to 2 and the second 3 to 5. Without
    // a selection the loop does not run.
    for (size_t i = first + 1; i <= text_.selectionEnd(); ++i) {
        Vec2 from = label_->place(first);
        bool isNextLine = label_->place(i).y < from.y;
        if (!isNextLine && i < text_.selectionEnd()) continue;
        Size size{label_->place(isNextLine ? i - 1 : i).x - from.x, label_->fontSize()};
        auto& bar = selection_->add(std::make_shared<ColorLayer>(label_->color(), size, kOpacity));
        bar.setAnchor(0, kDepth);
        bar.setPosition(from);
        first = i;
    }
}

void EditBox::visit(Canvas& canvas, const Transform& parent, const Paint& inherited)
{
    canvas.pushClip((parent * local()).bounds({0, 0, width(), height()}));
    Node::visit(canvas, parent, inherited);
    canvas.popClip();
}
