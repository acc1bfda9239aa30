#pragma once

#include "engine/widgets/Button.h"

/// Lays pages out side by side, the current one in the middle and its neighbours smaller, and lets a finger
/// move on by one page. Pages count from 0. It is attached to the pages' parent, which has no other children.
class FinishPager : public Component {
public:
    explicit FinishPager(Button& swipeArea);

    int getCurrentPage() const { return currentPageIndex_; }
    /// An index outside the pages does nothing. `onSwitched` hears of the others.
    void switchToPage(int index, bool noAnimation = false);
    void nextPage() { switchToPage(currentPageIndex_ + 1); }
    void prevPage() { switchToPage(currentPageIndex_ - 1); }
    /// At once and unheard; an index outside the pages is the first.
    void setCurrentPage(int index);

    bool isSwipeOn = false;
    std::function<void()> onSwitched, onReleased;

private:
    int totalPages() const { return static_cast<int>(node().children().size()); }
    void onSwipe(Button::Phase phase, const Touch& touch);
    void drag(float distance);
    void updatePagePositions(float offset);

    Button& swipeArea_;
    int currentPageIndex_ = 0;
    float currentOffset_ = 0, lastDrag_ = 0;
    bool isDragging_ = false;
};
