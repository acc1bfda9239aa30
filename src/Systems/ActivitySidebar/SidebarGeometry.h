#pragma once

#include <optional>
#include <vector>

/// Where the sidebar's slots lie, and which of them its window shows.
///
/// Slots count from 1, top down. Their edges are in the space of the container, whose origin is the list's
/// top, so they are negative. The container's own `y` runs from top_y(), where the list stands at its top, to
/// bottom_y().
struct SidebarGeometry {
    static constexpr float kIconWidth = 106, kSpacing = 14, kPadding = 11, kTallestWindow = 1052;

    std::vector<float> heights;
    int max_count = 8;    // the slots that the window is sized for
    bool inTheme = false; // the window is sized as if all slots had the usual height
    float window = 0;     // its height where not all slots have room, so that cut ones are not shown

    bool operator==(const SidebarGeometry&) const = default;

    /// How many slots fit into a window of this height, wherever the column rests; at least one.
    int countThatFits(float room) const;
    /// The tallest window that whole slots fill, and that fits there.
    float windowFor(float room) const;

    int count() const { return static_cast<int>(heights.size()); }
    float topY(int slot) const;
    float bottomY(int slot) const { return topY(slot) - heights[slot - 1]; }
    /// The window's height.
    float top_y() const;
    /// The whole list's height.
    float bottom_y() const { return heights.empty() ? 0 : kPadding - bottomY(count()); }
    bool hasMoreThanFit() const { return count() > max_count; }
    bool scrolls() const;

    /// The first and the last slot that are wholly in the window.
    int getTopIndex(float y) const;
    int getBottomIndex(float y) const;
    bool isAboveWindow(float edge, float y) const { return edge > windowTop(y); }
    bool isBelowWindow(float edge, float y) const { return edge < windowTop(y) - top_y(); }

    /// Whether a slot is too little in the window to be shown there. A longer list shows it after a tap.
    bool isCut(int slot, float y) const;
    /// The nearest `y` at which a slot lies at the window's top, or the list's end in view.
    float restNear(float y) const;

    /// The `y` that brings a slot to the window's top, or the list's end into view. Empty for no slot.
    std::optional<float> targetOf(int slot) const;
    /// The `y` that an arrow scrolls to: one more slot comes into view.
    float targetOfTopArrow(float y) const;
    float targetOfBottomArrow(float y) const;

private:
    /// The height of a window for this stretch of slots.
    float heightOf(int first, int last) const { return 2 * kPadding + topY(first) - bottomY(last); }
    float windowTop(float y) const;
};
