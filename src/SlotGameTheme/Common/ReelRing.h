#pragma once

#include <cstddef>
#include <vector>

/// The ring of a reel's cells: where each of them lies, and which one shows which row. What leaves it at one
/// end comes back at the other. Heights are those of the cells' middles above the window's lower edge.
class ReelRing {
public:
    ReelRing(int rows, double cellHeight);

    int rows() const { return rows_; }
    double cellHeight() const { return cellHeight_; }
    int number() const { return static_cast<int>(heights_.size()); }
    double height(int cell) const { return heights_[static_cast<size_t>(cell)]; }
    int next(int cell) const { return cell + 1 == number() ? 0 : cell + 1; }
    int before(int cell) const { return cell == 0 ? number() - 1 : cell - 1; }

    /// The cell that others are counted from. At rest it shows the top row, on a ring that turns upwards the
    /// bottom one; on the way it lies one further, just outside of the window.
    int currentIndex() const { return currentIndex_; }
    int lastIndex() const { return lastIndex_; } // the lowest
    int firstIndex() const { return before(lastIndex_); }
    bool isInverse() const { return isInverse_; }
    /// The neighbour of the current cell on the side that new cells come from.
    int incoming() const { return isInverse_ ? before(currentIndex_) : next(currentIndex_); }
    /// The cell of a row, counted from the current cell at rest, and from its neighbour while moving.
    int cellOfRow(int row, bool isOnTheWay) const;

    void shift(double distance);
    /// Whether the current cell has moved into the window, so that the ring has to turn.
    bool isDue() const;
    /// One cell goes round to the incoming side, and its neighbour becomes the current one.
    void turn() { isInverse_ ? decreaseIndex() : increaseIndex(); }
    /// After a motion, moves the current index to its resting cell.
    void settle();
    /// At rest: keeps more cells on the side that the strip leaves to.
    void setInverse(bool isInverse);
    /// Puts all cells in their initial places, turning downwards.
    void reset();
    /// Takes effect at the next start or reset.
    void resize(int rows, double cellHeight);

private:
    void increaseIndex();
    void decreaseIndex();
    void lowestToTop();
    void topToLowest();
    double& at(int cell) { return heights_[static_cast<size_t>(cell)]; }

    std::vector<double> heights_;
    int rows_, addBelow_;
    double cellHeight_, limit_ = 0;
    int currentIndex_ = 0, lastIndex_ = 0;
    bool isInverse_ = false;
};
