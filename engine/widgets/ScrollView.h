#pragma once

#include "engine/draw/ClipNode.h"

#include <optional>

/// A window onto something larger, which a finger moves along one axis. What lies inside stays tappable: the
/// view takes a touch over once it has moved 10 points along the axis.
///
/// Offsets count from the beginning, which is the content's top or left end: 0 to range().
class ScrollView : public ClipNode {
public:
    enum class Axis { Vertical, Horizontal };

    explicit ScrollView(Axis axis = Axis::Vertical);

    /// What is scrolled. Children are placed from its lower left corner.
    Node& content() const { return *content_; }
    /// The content fills at least the view. What was seen stays in place, measured from the beginning.
    void setContentSize(Size size);
    void setSize(Size size) override;

    /// Whether the ends stretch and spring back, and whether the content keeps moving after release. Both are
    /// on by default.
    void setElastic(bool elastic) { elastic_ = elastic; }
    void setInertia(bool inertia) { inertia_ = inertia; }
    /// A disabled view does not follow fingers. Code can still scroll it.
    void setEnabled(bool enabled);
    bool isEnabled() const { return enabled_; }
    /// Whether touches are kept from the nodes below the view. On by default.
    void setSwallows(bool swallows) { touch()->swallows = swallows; }

    Axis axis() const { return axis_; }
    float offset() const;
    float range() const;
    /// 0 to 100 of the range; 0 when there is nothing to scroll.
    float percent() const;
    void jumpTo(float offset);
    void jumpToPercent(float percent) { jumpTo(percent / 100 * range()); }
    /// Scrolls to the offset; a drag cancels the animation.
    void scrollTo(float offset, double seconds, ease::Curve curve = ease::quadOut);
    void scrollToPercent(float percent, double seconds, ease::Curve curve = ease::quadOut)
    {
        scrollTo(percent / 100 * range(), seconds, std::move(curve));
    }
    /// Scrolls by notches of the mouse wheel (see MouseWheel.h).
    virtual void turnWheel(int notches);
    /// Adds a listener, called whenever the content has moved, by a finger or by code.
    void onMoved(std::function<void()> moved) { listeners_.push_back(std::move(moved)); }

protected:
    /// Called when the finger lifts; `speed` is the content's, in points a second.
    virtual void release(float speed);
    /// Runs to the offset like a spring.
    void springTo(float offset, float speed);
    void update(double seconds) override;
    void onExit() override;

    /// The view's length along the axis, and across it.
    float length() const { return axis_ == Axis::Vertical ? height() : width(); }
    float breadth() const { return axis_ == Axis::Vertical ? width() : height(); }

private:
    struct Drag {
        int finger;
        bool caughtRun;                  // the touch stopped moving content, so it is not a tap
        std::optional<float> spring;     // the spring target that the touch suspends
        bool taken = false;              // the view follows the finger, and nothing inside does
        float grip = 0;                  // what to add to the finger's way to get the offset
        float wanted = 0, lastFrame = 0; // offset, had the ends not given way
        float speed = 0;
    };

    bool began(const Touch& touch);
    void moved(const Touch& touch);
    void ended(const Touch& touch, bool lifted);
    /// The finger's way in the direction in which offsets grow, and across it.
    float along(Vec2 way) const { return axis_ == Axis::Vertical ? way.y : -way.x; }
    float across(Vec2 way) const { return axis_ == Axis::Vertical ? way.x : way.y; }
    bool takesOver(const Touch& touch) const;
    void letGo(float speed);
    void place(float offset);
    void arrange(float offset);
    void glide(float seconds);
    void tell();

    Axis axis_;
    std::shared_ptr<Node> content_;
    Size asked_;
    bool elastic_ = true, inertia_ = true, enabled_ = true;
    std::optional<Drag> drag_;
    float speed_ = 0;
    std::optional<float> spring_; // the offset that the spring pulls to
    float told_ = 0;
    std::vector<std::function<void()>> listeners_;
};
