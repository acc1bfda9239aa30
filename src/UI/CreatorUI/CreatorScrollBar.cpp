/*
 * Ties a thumb to a scroll view in both directions. When the view moves, its callback runs
 * refreshPercent() to place the thumb; drag() moves only the view and leaves the thumb to that
 * callback. setScrollView() must come first, because isVertical(), and way() with it, reads the
 * view.
 */
#include "src/UI/CreatorUI/CreatorScrollBar.h"

#include "src/Common/ClassRegistry.h"

static const auto creatorScrollBarEntry =
    ClassRegistry::entryOf<CreatorScrollBar>("UI/CreatorUI/CreatorScrollBar");

void CreatorScrollBar::setScrollView(ScrollView& view, bool sizesBar)
{
    view_ = Handle<ScrollView>(view);
    if (sizesBar) {
        // A view 400 high over content of 1600 on a track of 200 gives a thumb of 50. Shorter
        // content fills the track, and 30 is the least length.
        Size content = view.content().size(), track = node().size(), thumb = bar().size();
        float share = isVertical() ? view.height() / std::max(1.0f, content.height)
                                   : view.width() / std::max(1.0f, content.width);
        (isVertical() ? thumb.height : thumb.width) =
            std::max(30.0f, std::min(1.0f, share) * (isVertical() ? track.height : track.width));
        bar().setSize(thumb);
    }
    view.onMoved([self = Handle<CreatorScrollBar>(*this)] {
        if (self) self->refreshPercent();
    });
    refreshPercent();
    letDrag();
}

void CreatorScrollBar::refreshPercent()
{
    if (!view_) return;
    float share = std::clamp(view_->percent() / 100, 0.0f, 1.0f);
    Node& thumb = bar();
    // At 25 percent with a way of 150, the thumb's lower edge is at 112.5; the anchor's share is
    // added to that.
    if (isVertical()) // the start is at the top
        thumb.setPosition(thumb.x(), (1 - share) * way() + thumb.anchor().y * thumb.height());
    else
        thumb.setPosition(share * way() + thumb.anchor().x * thumb.width(), thumb.y());
}

float CreatorScrollBar::way() const
{
    return isVertical() ? node().height() - bar().height() : node().width() - bar().width();
}

void CreatorScrollBar::letDrag()
{
    TouchHandler finger;
    finger.began = [this](const Touch& touch) {
        constexpr float kAround = 12; // thumbs are thin
        Vec2 place = bar().fromWorld(touch.position);
        // Kept from the start of the touch, as drag() adds the whole movement to it.
        gripOffset_ = view_ ? view_->offset() : 0;
        return isDraggable_ && view_ && view_->range() > 0 && place.x > -kAround && place.y > -kAround &&
               place.x < bar().width() + kAround && place.y < bar().height() + kAround;
    };
    finger.moved = [this](const Touch& touch) { drag(touch); };
    bar().setTouch(std::move(finger));
}

void CreatorScrollBar::drag(const Touch& touch)
{
    // A thumb as long as its track has no way to go, and the division below needs one.
    if (!view_ || way() <= 0) return;
    Vec2 moved = node().fromWorld(touch.position) - node().fromWorld(touch.start);
    // Dragging down lowers y but raises the offset, hence the minus. With a way of 150 and a range
    // of 1200, 15 points down scroll by 120.
    float offset = gripOffset_ + (isVertical() ? -moved.y : moved.x) / way() * view_->range();
    view_->jumpTo(std::clamp(offset, 0.0f, view_->range()));
}
