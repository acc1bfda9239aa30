#include "engine/widgets/EditBox.h"

#include "engine/core/Text.h"
#include "engine/draw/ColorLayer.h"
#include "engine/scene/Keyboard.h"
#include "engine/scene/Stage.h"

namespace {

constexpr float kCaretWidth = 3;
constexpr float kMargin = 18;   // between the frame and the text
constexpr float kTapReach = 10; // a finger that moved further wants to scroll

/// The first characters of a text.
std::string_view firstCharacters(std::string_view text, size_t count)
{
    size_t end = 0;
    for (; end < text.size(); ++end)
        if (static_cast<unsigned char>(text[end]) >> 6 != 2 && count-- == 0) break;
    return text.substr(0, end);
}

} // namespace

EditBox::EditBox(std::string_view font, float size)
{
    placeholder_ = &add(std::make_shared<Label>(font, size), 1);
    label_ = &add(std::make_shared<Label>(font, size), 1);
    caret_ = &add(std::make_shared<ColorLayer>(Color{}), 1);
    caret_->setAnchor(0, 0.2f);
    caret_->setVisible(false);
    setTouch({[](const Touch&) { return true; }, nullptr,
              [this](const Touch& touch) {
                  if (touch.moved().length() < kTapReach && containsWorld(touch.position)) open();
              },
              nullptr});
    refresh();
}

void EditBox::setText(std::string_view text)
{
    text_ = firstCharacters(text, most_);
    refresh();
}

void EditBox::setMostCharacters(size_t most)
{
    most_ = most;
    setText(std::string(text_));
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
    Handle<EditBox> self(*this);
    auto tell = [self](auto what) {
        return [self, what](auto... text) {
            if (auto box = self.lock()) ((*box).*what)(text...);
        };
    };
    Keyboard::shared().open(
        {tell(&EditBox::type), tell(&EditBox::erase), tell(&EditBox::enter), tell(&EditBox::onLost)});
    isOpen_ = true;
    touched_ = Handle<Node>();
    if (Node* taker = Stage::shared().touches().lastTaker()) touched_ = *taker;
    setUpdating(true);
    refresh();
    if (began) began();
}

void EditBox::close()
{
    if (isOpen_) Keyboard::shared().close();
}

void EditBox::onLost()
{
    isOpen_ = false;
    setUpdating(false);
    refresh();
    if (ended) ended();
}

void EditBox::update(double)
{
    Node* taker = Stage::shared().touches().lastTaker();
    if (taker != touched_.get() && taker != this) close();
}

void EditBox::type(std::string_view text)
{
    std::string before = text_;
    setText(text_ + std::string(text));
    if (text_ != before && changed) changed();
}

void EditBox::erase()
{
    if (text_.empty()) return;
    setText(cutUtf8(text_, text_.size() - 1));
    if (changed) changed();
}

void EditBox::enter()
{
    if (manyLines_) return type("\n");
    if (returned) returned();
    close();
}

/// Keeps the end of the text in sight while it is typed, its start otherwise.
void EditBox::refresh()
{
    const float room = width() - 2 * kMargin - kCaretWidth;
    label_->setText(text_);
    placeholder_->setVisible(text_.empty());
    for (Label* label : {label_, placeholder_}) {
        label->setBox({manyLines_ ? room : 0, 0});
        label->setAnchor(0, manyLines_ ? 1 : 0.5f);
        label->setPosition(kMargin, manyLines_ ? height() - kMargin : height() / 2);
    }
    caret_->stopAll();
    caret_->setVisible(isOpen_);
    if (!isOpen_) return;
    if (manyLines_)
        label_->setPosition(kMargin, std::max(height() - kMargin, label_->height() + kMargin));
    else
        label_->setPosition(kMargin + std::min(0.0f, room - label_->width()), height() / 2);
    Vec2 end = label_->local() * label_->end();
    caret_->setPosition(std::min(end.x, kMargin + room), end.y);
    caret_->setSize({kCaretWidth, label_->fontSize()});
    caret_->setColor(label_->color());
    caret_->run(forever(sequence(show(), delay(0.5), hide(), delay(0.5))));
}

void EditBox::visit(Canvas& canvas, const Transform& parent, const Paint& inherited)
{
    canvas.pushClip((parent * local()).bounds({0, 0, width(), height()}));
    Node::visit(canvas, parent, inherited);
    canvas.popClip();
}
