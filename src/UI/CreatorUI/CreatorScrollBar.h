#pragma once

#include "engine/widgets/ScrollView.h"
#include "src/UI/CreatorUI/MRControllerBase.h"

/// Shows how far a scroll view has moved, and moves it when the thumb is dragged: its node is the track, the
/// child `bar` the thumb.
class CreatorScrollBar : public MRControllerBase {
public:
    /// Follows the view from now on. With `sizesBar`, the thumb is as long as the visible share.
    void setScrollView(ScrollView& view, bool sizesBar = false);
    /// On by default.
    void setDraggable(bool isDraggable) { isDraggable_ = isDraggable; }
    void refreshPercent();
    Node& bar() const { return node().need("bar"); }

private:
    bool isVertical() const { return view_->axis() == ScrollView::Axis::Vertical; }
    /// How far the thumb can move, in points of the track.
    float way() const;
    void letDrag();
    void drag(const Touch& touch);

    Handle<ScrollView> view_;
    bool isDraggable_ = true;
    float gripOffset_ = 0; // of the view, when the finger took the thumb
};
