/*
 * Recycles a fixed set of cells: shift() moves all heights, and a turn moves one end cell to the
 * other end and steps the indices. Going up from lastIndex_ by next(), each cell lies one cell
 * height higher. limit_ is the window edge on the incoming side, which isDue() checks.
 */
#include "src/SlotGameTheme/Common/ReelRing.h"

namespace {

constexpr int kAddBelow = 3, kAddTop = 1;

} // namespace

ReelRing::ReelRing(int rows, double cellHeight)
    : heights_(static_cast<size_t>(kAddBelow + rows + kAddTop)), rows_(rows), addBelow_(kAddBelow),
      cellHeight_(cellHeight)
{
    reset();
}

void ReelRing::reset()
{
    // With 3 rows of 100, cells 0 to 6 lie at -250 to 350, and cell 5, the current one, is the top
    // row at 250.
    for (int i = 0; i < number(); ++i) at(i) = (i - addBelow_ + 0.5) * cellHeight_;
    lastIndex_ = 0;
    currentIndex_ = rows_ + addBelow_ - 1;
    isInverse_ = false;
    limit_ = rows_ * cellHeight_;
}

void ReelRing::resize(int rows, double cellHeight)
{
    rows_ = rows;
    cellHeight_ = cellHeight;
    // The number of cells is fixed, so a change of rows is made up by the spare cells below.
    addBelow_ = number() - rows - kAddTop;
}

int ReelRing::cellOfRow(int row, bool isOnTheWay) const
{
    if (isOnTheWay) row += isInverse_ ? -1 : 1;
    int cell = isInverse_ ? currentIndex_ + rows_ - row : currentIndex_ - row + 1;
    // Added twice over because % keeps the sign of a negative number.
    return (cell % number() + number()) % number();
}

void ReelRing::shift(double distance)
{
    for (double& height : heights_) height += distance;
}

bool ReelRing::isDue() const
{
    return isInverse_ ? height(currentIndex_) > limit_ : height(currentIndex_) < limit_;
}

void ReelRing::lowestToTop()
{
    at(lastIndex_) = height(firstIndex()) + cellHeight_;
    lastIndex_ = next(lastIndex_);
}

void ReelRing::topToLowest()
{
    int top = firstIndex();
    at(top) = height(lastIndex_) - cellHeight_;
    lastIndex_ = top;
}

void ReelRing::increaseIndex()
{
    lowestToTop();
    currentIndex_ = next(currentIndex_);
}

void ReelRing::decreaseIndex()
{
    topToLowest();
    currentIndex_ = before(currentIndex_);
}

void ReelRing::settle()
{
    double low = isInverse_ ? 0 : (rows_ - 1) * cellHeight_;
    while (height(currentIndex_) < low) increaseIndex();
    while (height(currentIndex_) > low + cellHeight_) decreaseIndex();
}

void ReelRing::setInverse(bool isInverse)
{
    limit_ = isInverse ? 0 : rows_ * cellHeight_;
    if (isInverse == isInverse_) return;
    isInverse_ = isInverse;
    int way = isInverse ? 1 - rows_ : rows_ - 1; // between the cells of the top and the bottom row
    currentIndex_ = (currentIndex_ + way + number()) % number();
    // Moves the two surplus cells across, so that 3 below and 1 above become 1 below and 3 above,
    // or back.
    for (int i = 0; i < kAddBelow - kAddTop; ++i) isInverse ? lowestToTop() : topToLowest();
}
