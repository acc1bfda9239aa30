/*
 * Keeps a byte for each point of the card, row after row, and tells how many are uncovered.
 * Marking goes through cell(), which skips what lies off the card. The numbers that marking
 * returns are for a running estimate, while countErased() walks through the window and reads the
 * marks themselves.
 */
#include "src/MirtPlugins/EraserMap.h"

#include <cmath>

EraserMap::EraserMap(int width, int height, Rect window)
    : width_(width), height_(height), window_(window), erased_(static_cast<size_t>(width) * height)
{
}

uint8_t* EraserMap::cell(int column, int row)
{
    if (column < 1 || row < 1 || column > width_ || row > height_) return nullptr;
    // With a width of 100, column 3 of row 2 is at index 102.
    return &erased_[static_cast<size_t>(row - 1) * width_ + column - 1];
}

bool EraserMap::isInWindow(int column, int row) const
{
    auto x = static_cast<float>(column), y = static_cast<float>(row);
    return x > window_.x && x < window_.right() && y > window_.y && y < window_.top();
}

int EraserMap::eraseSquare(Vec2 point, int side)
{
    int left = static_cast<int>(std::floor(point.x)), bottom = static_cast<int>(std::floor(point.y)),
        count = 0;
    for (int row = bottom; row <= bottom + side; ++row)
        for (int column = left; column <= left + side; ++column)
            if (uint8_t* erased = cell(column, row)) {
                *erased = 1;
                ++count;
            }
    return count;
}

int EraserMap::eraseDisc(Vec2 point, int radius)
{
    int x = static_cast<int>(std::floor(point.x)), y = static_cast<int>(std::floor(point.y)), count = 0;
    for (int across = -radius; across <= radius; ++across) {
        // Half the height of the disc in this column: for radius 5, three columns from the middle,
        // it is 4, which makes 9 rows.
        int reach = static_cast<int>(std::sqrt(radius * radius - across * across));
        for (int row = y - reach; row <= y + reach; ++row) {
            uint8_t* erased = cell(x + across, row);
            if (!erased) continue;
            // The old mark is read before it is overwritten, so a cell counts once however often
            // it is rubbed. Cells outside the window are marked but not counted.
            count += !*erased && isInWindow(x + across, row);
            *erased = 1;
        }
    }
    return count;
}

int EraserMap::countErased() const
{
    // Both ends belong to the window; what lies off the card counts as its edge.
    auto range = [](float from, float length, int most) {
        int first = static_cast<int>(from), last = static_cast<int>(from + length);
        // A window from 0 with length 100 on a card of 100 gives 1 to 100, which keeps the index
        // below within the bytes.
        return std::pair{first < 1 || first > most ? 1 : first, last < 0 || last > most ? most : last};
    };
    auto [left, right] = range(window_.x, window_.width, width_);
    auto [bottom, top] = range(window_.y, window_.height, height_);
    int count = 0;
    for (int row = bottom; row <= top; ++row)
        for (int column = left; column <= right; ++column)
            count += erased_[static_cast<size_t>(row - 1) * width_ + column - 1];
    return count;
}
