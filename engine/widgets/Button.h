#pragma once

#include "engine/draw/Texture.h"
#include "engine/scene/Node.h"

#include <optional>

/// Something to tap: a picture for each of its states, or an invisible area when it has none.
class Button : public Node {
public:
    enum class Phase {
        Began,
        Moved,
        Ended,    // lifted inside
        Cancelled // lifted outside, or taken over by something that scrolls
    };
    enum class Feedback { None, Zoom, Grey, ZoomAndGrey };

    Button();

    /// An empty name leaves the state to the normal picture. A button without a size takes its picture's.
    void setPictures(std::string_view normal, std::string_view down = "", std::string_view disabled = "");
    /// Makes the pictures nine-slice ones (NineSlice.h).
    void setInsets(Rect insets) { insets_ = insets; }
    /// Sets the look while pressed. The default is Zoom.
    void setFeedback(Feedback feedback) { feedback_ = feedback; }
    void setPressedScale(float scale) { pressedScale_ = scale; }
    /// This node looks pressed in the button's place, for invisible areas over a picture.
    void setPressedNode(Node& node) { pressedNode_ = Handle<Node>(node); }

    /// A disabled button looks disabled and ignores touches and click(). An untouchable one looks normal.
    void setEnabled(bool enabled) { enabled_ = enabled; }
    bool isEnabled() const { return enabled_; }
    void setTouchable(bool touchable) { touchable_ = touchable; }
    bool isTouchable() const { return touchable_; }
    /// Whether nodes below stay untouched. When they are touched too, a finger that moves does not click.
    void setSwallows(bool swallows) { touch()->swallows = swallows; }
    /// A finger that moved further than this does not click. 0 means no limit, or 10 when touches are not
    /// swallowed.
    void setClickRange(float range) { clickRange_ = range; }
    /// A finger that moved more often than this does not click. Above 0, it replaces the click range.
    void setClickMoves(int moves) { clickMoves_ = moves; }

    void onClick(std::function<void()> clicked) { clicked_ = std::move(clicked); }
    void onTouch(std::function<void(Phase, const Touch&)> touched) { touched_ = std::move(touched); }
    /// As if the player had tapped it.
    void click();

    void visit(Canvas& canvas, const Transform& parent, const Paint& inherited) override;

    /// Called after each click of any button.
    static inline std::function<void(Button&)> clickSound;

protected:
    void draw(Canvas& canvas, const Transform& world, const Paint& paint) override;
    void update(double seconds) override;
    void onExit() override;

private:
    bool began(const Touch& touch);
    void moved(const Touch& touch);
    void ended(const Touch& touch, bool lifted);
    void tell(Phase phase, const Touch& touch);
    void press(bool pressed);
    void showPressed(double share);

    Frame normal_, down_, disabled_;
    std::optional<Rect> insets_;
    Feedback feedback_ = Feedback::Zoom;
    float pressedScale_ = 1.1f, clickRange_ = 0;
    int clickMoves_ = 0;
    Handle<Node> pressedNode_;
    bool enabled_ = true, touchable_ = true;
    std::function<void()> clicked_;
    std::function<void(Phase, const Touch&)> touched_;

    std::optional<int> finger_;
    int moves_ = 0;
    bool pressed_ = false, dragged_ = false;
    double sinceRelease_ = 0;
};
