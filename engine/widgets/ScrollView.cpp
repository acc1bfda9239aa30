#include "engine/widgets/ScrollView.h"

#include "engine/scene/Stage.h"

#include <cmath>

namespace {

constexpr float kTakeOver = 10;     // points a finger moves before it scrolls
constexpr float kSpeedTime = 0.03f; // seconds over which a finger's speed is measured
constexpr float kFriction = 2;
constexpr float kSlowest = 20; // points a second
constexpr float kNoTap = 100;  // a touch on content faster than this only stops it
constexpr float kFastest = 7000;
constexpr float kStiffness = 13;
constexpr float kNotch = 140;     // points that one notch of the mouse wheel scrolls
constexpr int kScrolling = -7301; // tag of scrollTo()

/// How far an end gives way to a finger that pulls it, and back.
float stretched(float way, float length)
{
    return way / (2 + way / (length * 0.4f));
}
float unstretched(float shown, float length)
{
    float share = std::min(0.99f, shown / (length * 0.4f));
    return 2 * shown / (1 - share);
}

} // namespace

ScrollView::ScrollView(Axis axis) : axis_(axis), content_(std::make_shared<Node>())
{
    content_->setName("content");
    content_->setAnchor(0, 0);
    add(content_);
    setUpdating(true);
    TouchHandler handler;
    handler.began = [this](const Touch& touch) { return began(touch); };
    handler.moved = [this](const Touch& touch) { moved(touch); };
    handler.ended = [this](const Touch& touch) { ended(touch, true); };
    handler.cancelled = [this](const Touch& touch) { ended(touch, false); };
    handler.watchesInside = true;
    setTouch(std::move(handler));
}

// --- Place ---

float ScrollView::offset() const
{
    if (axis_ == Axis::Horizontal) return -content_->x();
    return content_->y() - (height() - content_->height());
}

float ScrollView::range() const
{
    return axis_ == Axis::Horizontal ? content_->width() - width() : content_->height() - height();
}

float ScrollView::percent() const
{
    return range() > 0 ? offset() / range() * 100 : 0;
}

void ScrollView::place(float offset)
{
    if (!elastic_) offset = std::clamp(offset, 0.0f, range());
    if (axis_ == Axis::Horizontal)
        content_->setPosition(-offset, content_->y());
    else
        content_->setPosition(content_->x(), height() - content_->height() + offset);
    tell();
}

void ScrollView::arrange(float offset)
{
    content_->setSize({std::max(asked_.width, width()), std::max(asked_.height, height())});
    if (offset < 0 || offset > range()) return jumpTo(offset);
    place(offset);
}

void ScrollView::setContentSize(Size size)
{
    float before = offset();
    asked_ = size;
    arrange(before);
}

void ScrollView::setSize(Size size)
{
    float before = offset();
    Node::setSize(size);
    arrange(before);
}

void ScrollView::tell()
{
    if (offset() == told_) return;
    told_ = offset();
    for (auto& listener : std::vector(listeners_)) listener();
}

// --- Movement ---

void ScrollView::jumpTo(float offset)
{
    stop(kScrolling);
    speed_ = 0;
    spring_.reset();
    offset = std::clamp(offset, 0.0f, range());
    if (drag_) { // the finger goes on from there
        drag_->grip += offset - drag_->wanted;
        drag_->wanted = drag_->lastFrame = offset;
        drag_->spring.reset();
    }
    place(offset);
}

void ScrollView::scrollTo(float offset, double seconds, ease::Curve curve)
{
    if (seconds <= 0) return jumpTo(offset);
    jumpTo(this->offset());
    Node::run(eased(std::move(curve), progress(seconds, this->offset(), std::clamp(offset, 0.0f, range()),
                                               [this](double at) { place(static_cast<float>(at)); })),
              kScrolling);
}

void ScrollView::turnWheel(int notches)
{
    if (drag_) return;
    stop(kScrolling);
    float target = spring_.value_or(offset()) + kNotch * static_cast<float>(notches);
    springTo(std::clamp(target, 0.0f, range()), speed_);
}

void ScrollView::springTo(float offset, float speed)
{
    spring_ = offset;
    speed_ = speed;
}

void ScrollView::release(float speed)
{
    float at = offset(), end = std::clamp(at, 0.0f, range());
    if (at != end)
        springTo(end, speed);
    else if (inertia_)
        speed_ = speed;
}

void ScrollView::update(double seconds)
{
    float time = static_cast<float>(seconds);
    if (drag_ && time > 0) {
        float now = (drag_->wanted - drag_->lastFrame) / time;
        drag_->speed += (now - drag_->speed) * std::min(1.0f, time / kSpeedTime);
        drag_->lastFrame = drag_->wanted;
    }
    if (!drag_) glide(time);
    tell(); // an action may have moved the content
}

void ScrollView::glide(float seconds)
{
    float at = offset();
    if (spring_) {
        float away = at - *spring_, pull = speed_ + kStiffness * away, fade = std::exp(-kStiffness * seconds);
        away = (away + pull * seconds) * fade;
        speed_ = (speed_ - kStiffness * pull * seconds) * fade;
        bool isThere = std::fabs(away) < 0.5f && std::fabs(speed_) < kSlowest;
        float next = isThere ? *spring_ : *spring_ + away;
        if (isThere) {
            spring_.reset();
            speed_ = 0;
        }
        place(next);
    } else if (speed_ != 0) {
        float kept = std::exp(-kFriction * seconds), next = at + speed_ * (1 - kept) / kFriction;
        speed_ *= kept;
        float end = std::clamp(next, 0.0f, range());
        if (next != end)
            springTo(end, speed_);
        else if (std::fabs(speed_) < kSlowest)
            speed_ = 0;
        place(next);
    }
}

// --- Touch ---

void ScrollView::setEnabled(bool enabled)
{
    enabled_ = enabled;
    if (!enabled) letGo(0);
}

void ScrollView::onExit()
{
    letGo(0);
    jumpTo(spring_.value_or(offset()));
}

bool ScrollView::began(const Touch& touch)
{
    if (!enabled_ || !containsWorld(touch.position)) return false;
    if (drag_) return true; // a second finger changes nothing
    drag_ = Drag{touch.id, std::fabs(speed_) > kNoTap, spring_};
    speed_ = 0;
    spring_.reset();
    return true;
}

bool ScrollView::takesOver(const Touch& touch) const
{
    if (std::fabs(along(touch.moved())) <= kTakeOver) return false;
    // A view of the other axis may want a movement that is more across than along. Had there been one, it
    // would have taken the touch by the last movement.
    bool isFree = std::fabs(across(touch.previous - touch.start)) > kTakeOver;
    return isFree || std::fabs(along(touch.moved())) >= std::fabs(across(touch.moved()));
}

void ScrollView::moved(const Touch& touch)
{
    if (!drag_ || drag_->finger != touch.id) return;
    float way = along(touch.moved());
    if (!drag_->taken) {
        if (!takesOver(touch)) return;
        // Content that fits does not scroll. All the same, a swipe is no tap on it.
        if (range() <= 0) return Stage::shared().touches().cancelInside(touch.id, *this);
        drag_->taken = true;
        Stage::shared().touches().capture(touch.id, *this);
        stop(kScrolling);
        float at = offset(), end = std::clamp(at, 0.0f, range());
        drag_->wanted = end + std::copysign(unstretched(std::fabs(at - end), length()), at - end);
        drag_->lastFrame = drag_->wanted;
        drag_->grip = drag_->wanted - std::copysign(kTakeOver, way);
    }
    float wanted = drag_->grip + way, end = std::clamp(wanted, 0.0f, range());
    if (!elastic_) drag_->grip += end - wanted; // a finger that turns back moves the content at once
    drag_->wanted = elastic_ ? wanted : end;
    place(end + std::copysign(stretched(std::fabs(wanted - end), length()), wanted - end));
}

void ScrollView::ended(const Touch& touch, bool lifted)
{
    if (!drag_ || drag_->finger != touch.id) return;
    bool onlyStopped = !drag_->taken && drag_->caughtRun;
    letGo(lifted ? std::clamp(drag_->speed, -kFastest, kFastest) : 0);
    if (onlyStopped) Stage::shared().touches().capture(touch.id, *this);
}

void ScrollView::letGo(float speed)
{
    if (!drag_) return;
    Drag drag = *drag_;
    drag_.reset();
    if (drag.taken)
        release(speed);
    else if (drag.spring)
        springTo(*drag.spring, 0);
}
