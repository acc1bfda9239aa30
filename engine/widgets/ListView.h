#pragma once

#include "engine/widgets/ScrollView.h"

#include <map>

/// A long list or grid that keeps cells only for the rows near the view, and hands them on as it scrolls.
/// Rows are counted from 1, and in a grid each of its cells is a row.
class ListView : public ScrollView {
public:
    /// Makes the cell of a row, or fills the one it is given, which showed another row before. The list puts
    /// the cell's anchor in the middle of its place.
    using Maker = std::function<std::shared_ptr<Node>(int row, std::shared_ptr<Node> reuse)>;

    explicit ListView(Axis axis = Axis::Vertical) : ScrollView(axis) {}

    /// Lengths are heights in a vertical list and widths in a horizontal one. Shows the beginning.
    void setRows(int count, float length, Maker maker);
    void setRows(int count, std::function<float(int row)> lengthOf, Maker maker);
    /// Changes the number of rows; refills all cells and keeps the scroll position.
    void setRowCount(int count);
    int rowCount() const { return count_; }
    /// So many cells side by side. Without a width of their own they share the view's.
    void setColumns(int columns, float width = 0);
    /// Room before the first line, after the last and between two.
    void setSpacing(float before, float after, float between);
    /// How many cells are made in a frame, and at once when the list is filled.
    void setBuildRate(int aFrame, int atOnce);

    /// Fills all cells anew, with their lengths.
    void reload() { setRowCount(count_); }
    /// Brings the row to the view's beginning.
    void scrollToRow(int row, double seconds = 0, ease::Curve curve = ease::quadOut);
    /// Null while the row has no cell.
    Node* cellAt(int row) const;
    void setSize(Size size) override;

protected:
    void update(double seconds) override;

private:
    struct Cell {
        std::shared_ptr<Node> node;
        bool isStale = false;
    };
    struct Range {
        int first, last;
    };

    int lineOf(int row) const { return (row - 1) / columns_; }
    Vec2 placeOf(int row) const;
    /// The rows that lie between two offsets.
    Range rowsBetween(float from, float to) const;
    void measure();
    void fill(int budget);
    void build(int row);
    void recycle(Range kept);

    int count_ = 0, columns_ = 1;
    float columnWidth_ = 0;
    float before_ = 0, after_ = 0, between_ = 0;
    int aFrame_ = 3, atOnce_ = 8;
    std::function<float(int)> lengthOf_;
    Maker maker_;
    std::vector<float> lines_; // where each begins, and where the next one would
    std::map<int, Cell> cells_;
    std::vector<std::shared_ptr<Node>> spare_;
};
