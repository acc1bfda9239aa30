#pragma once

#include "src/UI/CreatorUI/MRControllerBase.h"

/// Arranges the visible children of its node in a row, a column or a grid. Code that adds children or changes
/// their size asks for a new arrangement with updateLayout(). Named in a layout without settings, it
/// makes a row that takes its children's width, unless the node has such a controller already.
class CreatorLayout : public MRControllerBase {
public:
    enum Type { Row = 1, Column = 2, Grid = 3 };

    void initUI() override;
    void reload() override { updateLayout(); }

    /// Attaches the controller to a node whose layout does not name it. It has no type yet.
    static CreatorLayout& on(Node& node);

    void setType(int type) { type_ = type; }
    /// 1: the node takes the size of its children; 0: it keeps its own.
    void setResize(int mode) { resizes_ = mode == 1; }
    void setSpacingX(float points) { spacing_.x = points; }
    void setSpacingY(float points) { spacing_.y = points; }
    void setPaddingLeft(float points) { left_ = points; }
    void setPaddingRight(float points) { right_ = points; }
    void setPaddingTop(float points) { top_ = points; }
    void setPaddingBottom(float points) { bottom_ = points; }
    void setCellSize(Size size) { cell_ = size; }
    /// Whether a child counts as large as it is drawn or as its box is.
    void setAffectedByScale(bool affected) { scaled_ = affected; }
    void updateLayout();

private:
    Size measure(const Node& child) const;
    void put(Node& child, float left, float bottom) const;
    void arrangeLine(const std::vector<Node*>& children, bool isRow);
    void arrangeGrid(const std::vector<Node*>& children);

    int type_ = 0;
    bool resizes_ = false, scaled_ = true;
    Vec2 spacing_;
    float left_ = 0, right_ = 0, top_ = 0, bottom_ = 0;
    Size cell_;
};
