#include "src/UI/CreatorUI/CreatorScrollBar.h"

#include "src/Common/ClassRegistry.h"

static const auto creatorScrollBarEntry =
    ClassRegistry::entryOf<CreatorScrollBar>("UI/CreatorUI/CreatorScrollBar");

void CreatorScrollBar::setScrollView(ScrollView& view, bool sizesBar)
{
    view_ = Handle<ScrollView>(view);
    if (sizesBar) {
        bool isVertical = view.axis() == ScrollView::Axis::Vertical;
        Size content = view.content().size(), track = node().size(), thumb = bar().size();
        float share = isVertical ? view.height() / std::max(1.0f, content.height)
                                 : view.width() / std::max(1.0f, content.width);
        (isVertical ? thumb.height : thumb.width) =
            std::max(30.0f, std::min(1.0f, share) * (isVertical ? track.height : track.width));
        bar().setSize(thumb);
    }
    view.onMoved([self = Handle<CreatorScrollBar>(*this)] {
        if (self) self->refreshPercent();
    });
    refreshPercent();
}

void CreatorScrollBar::refreshPercent()
{
    if (!view_) return;
    bool isVertical = view_->axis() == ScrollView::Axis::Vertical;
    float share = std::clamp(view_->percent() / 100, 0.0f, 1.0f);
    Node& thumb = bar();
    if (isVertical) { // the start is at the top
        float way = node().height() - thumb.height();
        thumb.setPosition(thumb.x(), (1 - share) * way + thumb.anchor().y * thumb.height());
    } else {
        float way = node().width() - thumb.width();
        thumb.setPosition(share * way + thumb.anchor().x * thumb.width(), thumb.y());
    }
}
