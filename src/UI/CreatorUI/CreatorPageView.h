#pragma once

#include "engine/widgets/PageView.h"
#include "src/UI/CreatorUI/MRControllerBase.h"

/// Runs the page view below its node together with the arrows and the page dots beside it:
/// `left_btn_node.btn_left`, `right_btn_node.btn_right`, and `page_number`, whose child `sample` is the
/// pattern of one dot with a `point` that only the dot of the open page shows.
class CreatorPageView : public MRControllerBase {
public:
    void initUI() override;
    /// Builds the dots again and goes to the default page.
    void reload() override;

    /// {`spacing`: between the dots' centres}
    void setPageNumberStyle(const Value& style)
    {
        spacing_ = static_cast<float>(style["spacing"].number(spacing_));
    }
    /// Counted from 0.
    void setDefaultPageIndex(int index) { first_ = index; }
    PageView& pages() const;

private:
    void turn(int by);
    void showPage();

    float spacing_ = 40;
    int first_ = 0; // counted from 0, as layouts do
    std::vector<Handle<Node>> dots_;
};
