/*
 * Turns a column of slot heights into window sizes, visible slots and scroll targets. Positions
 * rest on topY(), which adds up the heights above a slot, and on windowTop(), which puts the
 * window's upper edge into the same space. Nothing is cached, so changed heights count from the
 * next call. The examples below take ten slots of 106, max_count 8 and no set window: top_y() is
 * 968, bottom_y() 1208.
 */
#include "src/Systems/ActivitySidebar/SidebarGeometry.h"

#include <algorithm>
#include <cmath>

int SidebarGeometry::countThatFits(float room) const
{
    int fitting = count();
    // A stretch that is too tall caps the answer at one slot fewer, which is last - first. Four
    // slots need 488 and five need 608, so a room of 500 gives 4.
    for (int first = 1; first <= count(); ++first)
        for (int last = first; last <= count(); ++last)
            if (heightOf(first, last) > room) fitting = std::min(fitting, last - first);
    return std::max(1, fitting);
}

float SidebarGeometry::windowFor(float room) const
{
    // The first slot's window is the least result, even where it exceeds the room; the list must
    // not be empty.
    float tallest = heightOf(1, 1);
    for (int first = 1; first <= count(); ++first)
        for (int last = first; last <= count(); ++last)
            if (float height = heightOf(first, last); height <= room) tallest = std::max(tallest, height);
    return tallest;
}

float SidebarGeometry::topY(int slot) const
{
    float top = -kPadding;
    for (int above = 0; above < slot - 1; ++above) top -= heights[above] + kSpacing;
    return top;
}

float SidebarGeometry::top_y() const
{
    int shown = std::min(count(), max_count);
    if (shown < 1) return 0;
    float usual = 2 * kPadding - kSpacing + static_cast<float>(shown) * (kIconWidth + kSpacing);
    return std::min(kTallestWindow, window > 0 ? window : inTheme ? usual : heightOf(1, shown));
}

bool SidebarGeometry::scrolls() const
{
    if (hasMoreThanFit()) return true;
    float excess = 0;
    return inTheme &&
           std::ranges::any_of(heights, [&](float height) { return (excess += height - kIconWidth) > 0; });
}

float SidebarGeometry::windowTop(float y) const
{
    return std::floor(top_y() - y);
}

int SidebarGeometry::getTopIndex(float y) const
{
    // At y = 1088 the window's top is at -120: slot 1 begins above it at -11, slot 2 at -131 does
    // not, so the answer is 2.
    for (int slot = 1; hasMoreThanFit() && slot <= count(); ++slot)
        if (!isAboveWindow(topY(slot), y)) return slot;
    return 1;
}

int SidebarGeometry::getBottomIndex(float y) const
{
    int slot = count();
    while (hasMoreThanFit() && slot > 1 && isBelowWindow(bottomY(slot), y)) --slot;
    return slot; // the first one when it is taller than the window
}

bool SidebarGeometry::isCut(int slot, float y) const
{
    constexpr float kMargin = 12; // of the pictures in their slots
    // Slot 1 counts as cut once the list has scrolled by more than 23, its padding of 11 and this
    // margin.
    return hasMoreThanFit() &&
           (isAboveWindow(topY(slot) - kMargin, y) || isBelowWindow(bottomY(slot) + kMargin, y));
}

float SidebarGeometry::restNear(float y) const
{
    float nearest = bottom_y();
    for (int slot = 1; slot <= count(); ++slot) {
        // Capped, because the last slots cannot reach the window's top: from slot 3 on, each rests
        // at 1208.
        float rest = std::min(top_y() - topY(slot) - kPadding, bottom_y());
        if (std::abs(rest - y) < std::abs(nearest - y)) nearest = rest;
    }
    return nearest;
}

std::optional<float> SidebarGeometry::targetOf(int slot) const
{
    if (slot > count() - max_count + 1) return bottom_y();
    if (slot < 1) return {};
    return top_y() - topY(slot) - kPadding;
}

float SidebarGeometry::targetOfTopArrow(float y) const
{
    int top = getTopIndex(y);
    return top <= 2 ? top_y() : top_y() - topY(top - 1) - kPadding;
}

float SidebarGeometry::targetOfBottomArrow(float y) const
{
    constexpr float kBelowSlot = 5;
    int bottom = getBottomIndex(y);
    // From y = 968 slot 8 is the last in view, so slot 9 is brought in with 5 to spare, at y =
    // 1082.
    return bottom >= count() - 1 ? bottom_y() : kBelowSlot - bottomY(bottom + 1);
}
