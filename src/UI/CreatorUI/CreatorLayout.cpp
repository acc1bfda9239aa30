/*
 * Lines up the visible children of a node in a row, a column or a wrapping grid, and can fit the
 * node's size to them. initUI() reads the settings and ends in updateLayout(), which picks
 * arrangeLine() or arrangeGrid(); both size children with measure() and place them with put(). The
 * setters only store their values, so a call of updateLayout() must follow them.
 */
#include "src/UI/CreatorUI/CreatorLayout.h"

#include "src/Common/ClassRegistry.h"
#include "src/Common/DataFile.h"

#include <cmath>

static const auto creatorLayoutEntry = ClassRegistry::entryOf<CreatorLayout>("UI/CreatorUI/CreatorLayout");

// The entry for `type` keeps the config from being empty, which initUI() would take as a wish for
// a row. With type 0, updateLayout() moves nothing until setType() has been called.
CreatorLayout& CreatorLayout::on(Node& node)
{
    auto* known = node.component<CreatorLayout>();
    return known ? *known
                 : static_cast<CreatorLayout&>(
                       addController(node, "UI/CreatorUI/CreatorLayout", {{"type", 0}}));
}

void CreatorLayout::initUI()
{
    const Value& config = getConfig();
    bool isDefault = config.empty() && node().component<CreatorLayout>() == this;
    type_ = isDefault ? Row : static_cast<int>(config["type"].integer());
    resizes_ = isDefault || config["resizeMode"].integer() == 1;
    spacing_ = {dataFile::length(config["spacingX"]), dataFile::length(config["spacingY"])};
    left_ = dataFile::length(config["paddingLeft"]);
    right_ = dataFile::length(config["paddingRight"]);
    top_ = dataFile::length(config["paddingTop"]);
    bottom_ = dataFile::length(config["paddingBottom"]);
    cell_ = dataFile::size(config["cellSize"]);
    updateLayout();
}

Size CreatorLayout::measure(const Node& child) const
{
    // A cell size counts only when both sides are above zero; otherwise grid children keep their
    // own sizes.
    if (type_ == Grid && cell_.width > 0 && cell_.height > 0) return cell_;
    Vec2 scale = scaled_ ? child.scale() : Vec2{1, 1};
    // A mirrored child has a negative scale but still takes up room, hence the absolute value.
    return {child.width() * std::fabs(scale.x), child.height() * std::fabs(scale.y)};
}

void CreatorLayout::put(Node& child, float left, float bottom) const
{
    Size size = measure(child);
    child.setPosition(std::isnan(left) ? child.x() : left + child.anchor().x * size.width,
                      std::isnan(bottom) ? child.y() : bottom + child.anchor().y * size.height);
}

void CreatorLayout::updateLayout()
{
    std::vector<Node*> children;
    for (const auto& child : node().children())
        if (child->isVisible()) children.push_back(child.get());
    if (type_ == Grid) return arrangeGrid(children);
    if (type_ == Row || type_ == Column) arrangeLine(children, type_ == Row);
}

// Paddings of 10, a gap of 5 and children 50 and 100 wide make a row of 175, with left edges at 10
// and 65. Without children, the paddings alone remain.
void CreatorLayout::arrangeLine(const std::vector<Node*>& children, bool isRow)
{
    float gap = isRow ? spacing_.x : spacing_.y;
    float whole = isRow ? left_ + right_ : top_ + bottom_;
    for (Node* child : children) whole += isRow ? measure(*child).width : measure(*child).height;
    if (children.size() > 1) whole += gap * static_cast<float>(children.size() - 1);
    // Must come before the placing, since a column starts from the node's height.
    if (resizes_) node().setSize(isRow ? Size{whole, node().height()} : Size{node().width(), whole});
    // Across the line, every child keeps its place.
    float place = isRow ? left_ : node().height() - top_;
    for (Node* child : children) {
        Size size = measure(*child);
        if (isRow) {
            put(*child, place, NAN);
            place += size.width + gap;
        } else {
            // y grows upwards, so `place` is the child's top edge and moves down.
            put(*child, NAN, place - size.height);
            place -= size.height + gap;
        }
    }
}

// Works in two passes: places are first counted down from the top, because the height that turns
// them into y positions may only be known after the last row.
void CreatorLayout::arrangeGrid(const std::vector<Node*>& children)
{
    struct Place {
        float left, top;
    };
    std::vector<Place> places;
    float x = left_, y = top_, rowHeight = 0;
    for (Node* child : children) {
        Size size = measure(*child);
        // The first child of a row never wraps, so one that is too wide still gets a place. The
        // half point absorbs rounding: in a width of 300 without padding or spacing, a third child
        // of 100 stays and a fourth wraps.
        if (x > left_ && x + size.width > node().width() - right_ + 0.5f) {
            x = left_;
            y += rowHeight + spacing_.y;
            rowHeight = 0;
        }
        places.push_back({x, y});
        x += size.width + spacing_.x;
        rowHeight = std::max(rowHeight, size.height);
    }
    // Only the height follows the children, as the width decides where rows break.
    if (resizes_) node().setSize({node().width(), y + rowHeight + bottom_});
    for (size_t i = 0; i < children.size(); ++i)
        put(*children[i], places[i].left, node().height() - places[i].top - measure(*children[i]).height);
}
