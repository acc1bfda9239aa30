/*
 * Follows one finger from began() through moved() to ended(), decides whether the touch is a click
 * or a drag, and drives the pressed look. The handlers built in the constructor feed these steps,
 * which keep their state in finger_, moves_ and dragged_ and report each phase through tell(). A
 * press shows at once, while a release plays out over several frames in update().
 */
#include "engine/widgets/Button.h"

#include "engine/draw/NineSlice.h"

#include <cmath>
#include <numbers>

namespace {
constexpr float kDragRange = 10;
constexpr double kReleaseTime = 0.2;
constexpr float kPressedLight = 0.7f;
} // namespace

Button::Button()
{
    TouchHandler handler;
    handler.began = [this](const Touch& touch) { return began(touch); };
    handler.moved = [this](const Touch& touch) { moved(touch); };
    handler.ended = [this](const Touch& touch) { ended(touch, true); };
    handler.cancelled = [this](const Touch& touch) { ended(touch, false); };
    setTouch(std::move(handler));
}

void Button::setPictures(std::string_view normal, std::string_view down, std::string_view disabled)
{
    normal_ = Sheets::picture(normal);
    down_ = Sheets::picture(down);
    // A disabled picture equal to the normal one counts as none, so visit() greys the button
    // instead.
    disabled_ = disabled == normal ? Frame{} : Sheets::picture(disabled);
    if (size() == Size{}) setSize(normal_.size);
}

void Button::click()
{
    if (!enabled_) return;
    // Keeps the button alive to the end of the function, in case a callback drops its last owner.
    auto keep = shared_from_this();
    if (clickSound) clickSound(*this); // first, since a screen may take a while to open
    auto clicked = clicked_;           // it may set another
    if (clicked) clicked();
}

// --- Touch ---

bool Button::began(const Touch& touch)
{
    if (!enabled_ || !touchable_ || !containsWorld(touch.position)) return false;
    if (finger_) return true; // a second finger changes nothing, and reaches nothing below
    finger_ = touch.id;
    moves_ = 0;
    dragged_ = false;
    press(true);
    tell(Phase::Began, touch);
    return true;
}

void Button::moved(const Touch& touch)
{
    if (finger_ != touch.id) return;
    float range = clickRange_ > 0 || this->touch()->swallows ? clickRange_ : kDragRange;
    ++moves_;
    // Stays set until the next touch begins, so a finger that strays and returns does not click.
    // With clickMoves_ at 2, the third move sets it.
    dragged_ |= clickMoves_ > 0 ? moves_ > clickMoves_ : range > 0 && touch.moved().length() > range;
    press(!dragged_ && containsWorld(touch.position));
    tell(Phase::Moved, touch);
}

void Button::ended(const Touch& touch, bool lifted)
{
    if (finger_ != touch.id) return;
    finger_.reset();
    press(false);
    // Checked again at the end, since the button may have been disabled during the touch. A
    // dragged finger lifted inside still reports Ended, but does not click.
    bool counts = lifted && enabled_ && touchable_ && containsWorld(touch.position);
    tell(counts ? Phase::Ended : Phase::Cancelled, touch);
    if (counts && !dragged_) click();
}

void Button::tell(Phase phase, const Touch& touch)
{
    auto touched = touched_; // it may set another
    if (touched) touched(phase, touch);
}

// --- Looks ---

void Button::press(bool pressed)
{
    // Without this, lifting a finger that had already slid out would start the release again.
    if (pressed == pressed_) return;
    pressed_ = pressed;
    sinceRelease_ = 0;
    setUpdating(!pressed);
    showPressed(1);
}

void Button::update(double seconds)
{
    sinceRelease_ += seconds;
    double left = std::max(0.0, 1 - sinceRelease_ / kReleaseTime);
    // After 0.1 seconds, left is 0.5 and the share about -0.35, so a pressed scale of 1.1 gives
    // 0.965.
    showPressed(left * std::cos((1 - left) * 1.5 * std::numbers::pi)); // springs a little past its size
    if (left == 0) setUpdating(false);
}

void Button::onExit()
{
    pressed_ = false;
    setUpdating(false);
    showPressed(0);
}

void Button::showPressed(double share)
{
    bool zooms = feedback_ == Feedback::Zoom || feedback_ == Feedback::ZoomAndGrey;
    bool darkens = feedback_ == Feedback::Grey || feedback_ == Feedback::ZoomAndGrey;
    auto other = pressedNode_.lock();
    Node& node = other ? *other : *this;
    // The spring's negative share is cut to 0 for the light, which would otherwise rise above 1.
    node.setPressLook(zooms ? 1 + (pressedScale_ - 1) * static_cast<float>(share) : 1,
                      darkens ? 1 - (1 - kPressedLight) * static_cast<float>(std::max(0.0, share)) : 1);
}

void Button::visit(Canvas& canvas, const Transform& parent, const Paint& inherited)
{
    Paint paint = inherited;
    paint.grey |= !enabled_ && !disabled_;
    Node::visit(canvas, parent, paint);
}

void Button::draw(Canvas& canvas, const Transform& world, const Paint& paint)
{
    const Frame& frame = !enabled_ && disabled_ ? disabled_ : pressed_ && down_ ? down_ : normal_;
    drawSliced(canvas, frame, insets_.value_or(Rect{0, 0, frame.size.width, frame.size.height}), size(),
               world, paint);
}
