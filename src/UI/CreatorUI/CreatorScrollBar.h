#pragma once

#include "engine/widgets/ScrollView.h"
#include "src/UI/CreatorUI/MRControllerBase.h"

/// Shows how far a scroll view has moved: its node is the track, the child `bar` the thumb.
class CreatorScrollBar : public MRControllerBase {
public:
    /// Follows the view from now on. With `sizesBar`, the thumb is as long as the visible share.
    void setScrollView(ScrollView& view, bool sizesBar = false);
    void refreshPercent();
    Node& bar() const { return node().need("bar"); }

private:
    Handle<ScrollView> view_;
};
