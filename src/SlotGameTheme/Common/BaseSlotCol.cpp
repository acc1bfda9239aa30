/*
 * Shows the arithmetic of ReelCore as a ring of symbol cells. The core reports movement, and each
 * report first puts the cells at their ring heights and then runs their own callbacks. Landing,
 * bottom and rest are passed on to the spin layer or to its board manager, if there is one. The
 * cells must be made after the column has been added to its reel node and before anything moves.
 */
#include "src/SlotGameTheme/Common/BaseSlotCol.h"

#include "src/SlotGameTheme/Common/BaseSlotReel.h"

namespace {

constexpr int kSpinZ = 500, kColumnZ = 70;
constexpr double kSmearedFrom = 13; // cells a second

} // namespace

BaseSlotCol::BaseSlotCol(int colid, BaseSlotReel& spinLayer, const Value& column)
    : ReelCore(colid, static_cast<int>(column["rowCount"].integer()), column["cellHeight"].number()),
      spinLayer_(spinLayer), cellWidth_(column["cellWidth"].number())
{
}

void BaseSlotCol::makeCells(const std::shared_ptr<const ThemeArt>& art)
{
    // The grandparent is the window that clips the cells, so the column must already hang in its
    // reel node.
    Node& window = *parent()->parent();
    for (int i = 0; i < ring().number(); ++i)
        cells_.push_back(window.add(std::make_shared<BaseSlotSymbol>(art, colid(), i)));
    place();
}

BaseSlotSymbol& BaseSlotCol::cell(int index) const
{
    return *cells_[static_cast<size_t>(index)];
}

// --- Motion ---

void BaseSlotCol::place()
{
    bool isFast = speed() > kSmearedFrom * ring().cellHeight();
    for (int i = 0; i < ring().number(); ++i) {
        cell(i).setPosition(static_cast<float>(cellWidth_ / 2), static_cast<float>(ring().height(i)));
        cell(i).setSmeared(isFast);
    }
}

void BaseSlotCol::cellsMoved(double distance)
{
    place();
    for (const auto& cell : cells_)
        if (cell->moveFun) cell->moveFun(distance);
}

void BaseSlotCol::cellsJumped(double distance)
{
    place();
    for (const auto& cell : cells_)
        if (cell->quickStopMoveFun) cell->quickStopMoveFun(distance);
}

void BaseSlotCol::moveReel(int count, double time, std::function<void()> moveEndFunc)
{
    // Down is negative: 2 cells of height 100 give -200. Each step shifts only by the share gained
    // since the last one, so at half time -100 has been covered.
    double way = -count * ring().cellHeight();
    auto moved = std::make_shared<double>(0);
    auto move = [this, way, moved, resets = resets_](double share) {
        // After a reset the count differs from the captured one, and the remaining steps shift
        // nothing.
        if (resets == resets_) shift(way * (share - *moved));
        *moved = share;
    };
    run(sequence(progress(time, 0, 1, move), call([this, done = std::move(moveEndFunc)] {
                     // A column that is no longer at rest is not fixed, but the caller is told in
                     // either case.
                     if (getCurStatus() == ReelStatus::stop) fixResult();
                     if (done) done();
                 })));
}

void BaseSlotCol::resetCol()
{
    ++resets_; // a movement that still runs has no place to go to
    ReelCore::resetCol();
}

// --- Cells ---

void BaseSlotCol::showSymbol(int index, int key)
{
    cell(index).updateSymbolView(key, colid());
}

BaseSlotSymbol* BaseSlotCol::getRetCell(int row, bool on_normal_damp) const
{
    if (row < 1 || row > rows()) return nullptr;
    bool isOnTheWay = on_normal_damp && getCurStatus() != ReelStatus::stop;
    return &cell(ring().cellOfRow(row, isOnTheWay));
}

Vec2 BaseSlotCol::getCellPos(int row) const
{
    // Rows count from 1 at the top: with 3 rows of height 100, row 1 lies at 250 and row 3 at 50.
    return {cellWidth_ / 2, (rows() - row + 0.5) * ring().cellHeight()};
}

BaseSlotSymbol& BaseSlotCol::getIconAtIndex(int index) const
{
    // Skips the other rows of the window: with 3 rows, -1 becomes -3, the first cell below it.
    if (index < 0) index += 1 - rows();
    int number = ring().number();
    // The remainder of a negative number is negative, hence the second step: in a ring of 5, -2
    // becomes 3.
    return cell(((ring().currentIndex() + index) % number + number) % number);
}

void BaseSlotCol::stopChildActions()
{
    for (const auto& cell : cells_)
        if (cell) cell->stopAllAnimations();
}

void BaseSlotCol::setSymbolStatus(bool visible)
{
    stopChildActions();
    for (const auto& cell : cells_)
        if (cell) cell->setVisible(visible);
}

// --- Order ---

void BaseSlotCol::refreshCellZOrder(int index)
{
    // The counter falls with each call and returns to 500 only when a spin starts, so a cell
    // refreshed later gets a lower order. Column 1 then passes 570, 569 and so on.
    cell(index).refreshZOrder(localZorder_ + kColumnZ * colid());
    --localZorder_;
}

void BaseSlotCol::refreshCellsZOrder()
{
    for (int i = 0; i < ring().number(); ++i) refreshCellZOrder(i);
}

void BaseSlotCol::refreshCellsZOrderFromBottom()
{
    for (int i = 0, cell = ring().lastIndex(); i < ring().number(); ++i, cell = ring().next(cell))
        refreshCellZOrder(cell);
}

// --- Reports ---

void BaseSlotCol::onSpinStarted()
{
    localZorder_ = kSpinZ;
}

void BaseSlotCol::onSymbolRolled(int key)
{
    if (ReelOwner* owner = spinLayer_->slotBoardManager()) owner->onSymbolRollingUpdate(key, colid());
}

void BaseSlotCol::onLanding()
{
    spinLayer_->onBegStop(colid());
}

void BaseSlotCol::onFallBottom(bool isFast)
{
    if (ReelOwner* owner = spinLayer_->slotBoardManager()) owner->onReelFallBottom(colid(), isFast);
}

void BaseSlotCol::onRest()
{
    // The board manager hears of the stop before the spin layer does.
    if (ReelOwner* owner = spinLayer_->slotBoardManager()) owner->onReelStop(colid());
    spinLayer_->onEndStop(colid());
}
