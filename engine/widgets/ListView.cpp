/*
 * Turns the scroll offset into a range of rows and keeps cells for these. measure() notes in
 * lines_ where each line begins, rowsBetween() searches it, and fill() recycles far cells into
 * spare_ and builds missing or stale ones within a budget. update() repeats this each frame, so a
 * big change is spread over several. lines_ has to match the count and the columns before cells
 * are placed.
 */
#include "engine/widgets/ListView.h"

namespace {
constexpr float kAhead = 150; // cells are made this far before they are seen, and kept twice as far
}

void ListView::setRows(int count, float length, Maker maker)
{
    setRows(
        count, [length](int) { return length; }, std::move(maker));
}

void ListView::setRows(int count, std::function<float(int row)> lengthOf, Maker maker)
{
    lengthOf_ = std::move(lengthOf);
    maker_ = std::move(maker);
    // An empty range, so no cell is kept.
    recycle({1, 0});
    spare_.clear(); // another maker may not know them
    jumpTo(0);
    setRowCount(count);
}

void ListView::setRowCount(int count)
{
    count_ = std::max(0, count);
    // Stale cells stay on show until build() gets to them.
    for (auto& [row, cell] : cells_) cell.isStale = true;
    measure();
    fill(atOnce_);
}

void ListView::setColumns(int columns, float width)
{
    columns_ = std::max(1, columns);
    columnWidth_ = width;
    reload();
}

void ListView::setSpacing(float before, float after, float between)
{
    before_ = before;
    after_ = after;
    between_ = between;
    measure();
}

void ListView::setBuildRate(int aFrame, int atOnce)
{
    aFrame_ = std::max(1, aFrame);
    atOnce_ = atOnce;
}

void ListView::setSize(Size size)
{
    ScrollView::setSize(size);
    measure();
}

// --- Places ---

void ListView::measure()
{
    if (!maker_) return; // without rows it shows what code puts into it, like any scroll view
    lines_.clear();
    // With 10 before, 5 between and two rows of 40, lines_ becomes 10, 55, 100, and the content is
    // 95 long plus the room after.
    float at = before_;
    for (int row = 1; row <= count_; row += columns_) {
        lines_.push_back(at);
        float longest = 0;
        for (int i = row; i < row + columns_ && i <= count_; ++i) longest = std::max(longest, lengthOf_(i));
        at += longest + between_;
    }
    lines_.push_back(at);
    float whole = at - (count_ ? between_ : 0) + after_;
    setContentSize(axis() == Axis::Vertical ? Size{width(), whole} : Size{whole, height()});
    // Rows past the count may have no line, so placeOf() must not be asked for them.
    for (auto& [row, cell] : cells_)
        if (cell.node && row <= count_) cell.node->setPosition(placeOf(row));
}

Vec2 ListView::placeOf(int row) const
{
    auto line = static_cast<size_t>(lineOf(row));
    float along = (lines_[line] + lines_[line + 1] - between_) / 2;
    float column = static_cast<float>((row - 1) % columns_), columns = static_cast<float>(columns_);
    float width = columnWidth_ > 0 ? columnWidth_ : breadth() / columns;
    // Centres the columns: three of width 100 in a breadth of 400 lie at 100, 200 and 300.
    float across = breadth() / 2 + (column - (columns - 1) / 2) * width;
    if (axis() == Axis::Vertical) return {across, content().height() - along};
    return {along, breadth() - across};
}

ListView::Range ListView::rowsBetween(float from, float to) const
{
    auto line = [this](float offset) {
        auto next = std::upper_bound(lines_.begin(), lines_.end() - 1, offset);
        return std::max(0, static_cast<int>(next - lines_.begin()) - 1);
    };
    return {line(from) * columns_ + 1, std::min(count_, (line(to) + 1) * columns_)};
}

void ListView::scrollToRow(int row, double seconds, ease::Curve curve)
{
    if (row < 1 || row > count_) return;
    scrollTo(lines_[static_cast<size_t>(lineOf(row))] - before_, seconds, std::move(curve));
}

// --- Cells ---

Node* ListView::cellAt(int row) const
{
    auto found = cells_.find(row);
    return found == cells_.end() ? nullptr : found->second.node.get();
}

void ListView::update(double seconds)
{
    ScrollView::update(seconds);
    fill(aFrame_);
}

void ListView::fill(int budget)
{
    if (!maker_ || length() <= 0) return;
    float from = offset(), to = from + length();
    // Recycled first, so that build() can use the nodes. As cells are kept further out than they
    // are made, small scrolls back and forth do not rebuild them.
    recycle(rowsBetween(from - 2 * kAhead, to + 2 * kAhead));
    // Rows in sight use up the budget before those ahead.
    for (float ahead : {0.0f, kAhead}) {
        Range wanted = rowsBetween(from - ahead, to + ahead);
        for (int row = wanted.first; row <= wanted.last; ++row) {
            auto found = cells_.find(row);
            if (found != cells_.end() && !found->second.isStale) continue;
            if (budget-- <= 0) return;
            build(row);
        }
    }
}

void ListView::recycle(Range kept)
{
    std::erase_if(cells_, [&](auto& entry) {
        auto& [row, cell] = entry;
        if (row >= kept.first && row <= kept.last) return false;
        if (cell.node) {
            cell.node->removeFromParent();
            spare_.push_back(std::move(cell.node));
        }
        return true;
    });
}

void ListView::build(int row)
{
    // A stale row refills its own node, and only a row without one takes a spare.
    std::shared_ptr<Node> before = std::move(cells_[row].node);
    cells_[row].isStale = false; // also when the maker fails, or it would fail in every frame
    if (!before && !spare_.empty()) {
        before = std::move(spare_.back());
        spare_.pop_back();
    }
    // A copy, since the maker may call setRows() and so replace maker_ while it runs.
    auto maker = maker_;
    std::shared_ptr<Node> node = maker(row, before);
    if (before && before != node) before->removeFromParent();
    if (!node) return;
    node->setPosition(placeOf(row));
    // A spare node was removed from the content and has to be added again, while a refilled one is
    // still there.
    if (node->parent() != &content()) content().add(node);
    cells_[row].node = std::move(node);
}
