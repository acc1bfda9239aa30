/*
 * Turns a level into experience, by power curves through the rows of two tables and by a cubic
 * formula beyond them.
 */
#include "rules/LevelTable.h"

#include <cmath>
#include <iterator>

namespace {

struct Row {
    double level, experience;
};

// Between two rows the experience grows with a power of the level.
constexpr Row LEVEL_EXP[] = {{2, 2000},    {5, 20000},   {10, 150000},  {20, 1.2e6},    {50, 2.5e7},
                             {100, 3.2e8}, {200, 4.5e9}, {500, 1.6e11}, {1000, 3.2e12}, {2001, 7.15e13}};
constexpr Row LEVEL_EXP_NEW[] = {{2, 1000}, {5, 12000}, {10, 100000}, {28, 4e6}};
constexpr double kFirstBeyondTable = 2002;

template <size_t count>
double fromTable(const Row (&rows)[count], double level)
{
    const Row* next = rows + 1;
    while (next != std::end(rows) - 1 && next->level < level) ++next;
    const Row& last = next[-1];
    // Level 3 lies between {2, 2000} and {5, 20000}: the power is about 2.51, the result about
    // 5540.
    double power = std::log(next->experience / last.experience) / std::log(next->level / last.level);
    return std::floor(last.experience * std::pow(level / last.level, power) + 0.5);
}

} // namespace

double LevelTable::getDiamondLevel(double level, bool isNewTable)
{
    double l = level;
    if (l <= 1) return 0;
    if (isNewTable && l < 28) return fromTable(LEVEL_EXP_NEW, l);
    if (l < kFirstBeyondTable) return fromTable(LEVEL_EXP, l);
    // At 2001 this would give about 7.155e13, next to the table's last row, so the curve goes on
    // without a jump.
    return std::floor(47938 * (l * (l + 1) * (2 * l + 1) / 6) + 100000000 * (l * (l + 1) / 2) -
                      100000000000 * l - 56770831229600);
}
