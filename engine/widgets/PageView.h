#pragma once

#include "engine/widgets/ScrollView.h"

/// Pages side by side, each as large as the view, of which one is shown. Pages are counted from 1.
class PageView : public ScrollView {
public:
    PageView() : ScrollView(Axis::Horizontal) {}

    /// Adds as the last page, its anchor in the page's middle.
    void addPage(std::shared_ptr<Node> page);
    int pageCount() const { return static_cast<int>(content().children().size()); }

    /// The page that is shown, or on its way; 0 when there is none.
    int page() const { return std::min(page_, pageCount()); }
    void setPage(int page, bool animated = true);
    /// Called when another page was chosen, by a finger or by code.
    void onPage(std::function<void(int)> turned) { turned_ = std::move(turned); }
    void setSize(Size size) override;
    void turnWheel(int notches) override { setPage(page_ + std::clamp(notches, -1, 1)); }

protected:
    void release(float speed) override;

private:
    float offsetOf(int page) const { return static_cast<float>(page - 1) * width(); }
    void arrangePages();
    void choose(int page, bool animated, float speed);

    int page_ = 1;
    std::function<void(int)> turned_;
};
