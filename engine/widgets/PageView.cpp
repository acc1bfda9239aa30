/*
 * Lays pages side by side and brings each scroll to rest on one. Fingers, the wheel and setPage()
 * all end in choose(), which clamps the page, moves there and reports a change.
 */
#include "engine/widgets/PageView.h"

#include <cmath>

namespace {
constexpr float kFlick = 300; // points a second that turn a page however short the way was
}

void PageView::addPage(std::shared_ptr<Node> page)
{
    content().add(std::move(page));
    arrangePages();
}

void PageView::setSize(Size size)
{
    ScrollView::setSize(size);
    arrangePages();
}

void PageView::arrangePages()
{
    setContentSize({static_cast<float>(pageCount()) * width(), height()});
    float middle = width() / 2;
    for (auto& page : content().children()) {
        page->setPosition(middle, height() / 2);
        middle += width();
    }
    // Page offsets depend on the width, so a new size needs a new offset for the same page.
    jumpTo(offsetOf(page_));
}

void PageView::setPage(int page, bool animated)
{
    choose(page, animated, 0);
}

void PageView::choose(int page, bool animated, float speed)
{
    page = std::clamp(page, 1, std::max(1, pageCount()));
    bool isOther = page != page_;
    page_ = page;
    if (animated)
        springTo(offsetOf(page), speed);
    else
        jumpTo(offsetOf(page));
    auto turned = turned_;
    if (isOther && turned) turned(page);
}

void PageView::release(float speed)
{
    // With a width of 400, an offset of 250 rounds to page 2. A flick counts from page_ instead,
    // and one release turns at most one page.
    int nearest = static_cast<int>(std::lround(offset() / std::max(1.0f, width()))) + 1;
    if (std::fabs(speed) > kFlick) nearest = page_ + (speed > 0 ? 1 : -1);
    choose(std::clamp(nearest, page_ - 1, page_ + 1), true, speed);
}
